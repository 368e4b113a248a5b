/** The screen as a user sees it: texts that can be read, buttons that can be tapped, fields that can be filled. */

const isHidden = (element: Element) =>
  Boolean(element.closest('[inert], [hidden], script, style')) || isHiddenByStyle(element)

function isHiddenByStyle(element: Element | null): boolean {
  if (!element) return false
  const { display, visibility } = getComputedStyle(element)
  return display === 'none' || visibility === 'hidden' || isHiddenByStyle(element.parentElement)
}

const tidy = (text: string | null) => (text ?? '').replace(/\s+/g, ' ').trim()

const named = ['aria-label', 'alt', 'placeholder', 'title'] as const

const namesOf = (element: Element) => [
  tidy(element.textContent),
  ...named.map(name => tidy(element.getAttribute(name))),
]

/** The innermost elements that match, topmost layer last. */
function find(matches: (element: Element) => boolean): Element[] {
  const all = [...document.body.querySelectorAll('*')].filter(matches)
  return all.filter(element => !all.some(other => other !== element && element.contains(other)) && !isHidden(element))
}

export const findText = (text: string) => find(element => namesOf(element).some(name => name.includes(text))).at(-1)

/** The button, link or other element with this name, or else one whose name starts with it. */
export function findControl(name: string): HTMLElement | undefined {
  const named =
    find(element => namesOf(element).includes(name)).at(-1) ??
    find(element => namesOf(element).some(other => other.startsWith(name))).at(-1)
  return named?.closest<HTMLElement>('button, a, label') ?? (named as HTMLElement | undefined)
}

export function findField(name: string): HTMLInputElement | HTMLTextAreaElement | undefined {
  const isField = (element: Element | null | undefined): element is HTMLInputElement | HTMLTextAreaElement =>
    element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement
  const direct = find(element => isField(element) && namesOf(element).includes(name)).at(-1)
  if (isField(direct)) return direct
  const labels = [...document.querySelectorAll('label')].filter(label => !isHidden(label))
  const labelled = labels.findLast(label => tidy(label.textContent).includes(name))?.control
  return isField(labelled) ? labelled : undefined
}

/** All visible text on the screen, or inside one element. */
export function readScreen(within: Element = document.body): string {
  const shown = [within, ...within.querySelectorAll('*')].filter(element => !isHidden(element))
  const texts = shown.flatMap(element => [...element.childNodes]).filter(node => node.nodeType === Node.TEXT_NODE)
  return texts
    .map(node => tidy(node.textContent))
    .filter(Boolean)
    .join(' | ')
}
