/**
 * The browser's history follows the page stack: one entry a page, so that its back key and a reload do what a phone
 * does. Under a lone page that isn't top-level lies one more entry, the home tab's, for the back key to land on. A
 * top-level page has a second entry while something lies over it, which the back key closes.
 */
interface Entry {
  at: number
  /** The addresses from the bottom of the stack up to this entry. */
  pages: string[]
}

interface HistoryEvents {
  /** The person went back by so many entries, or forward where it is less than none. */
  onMove: (steps: number) => void
  /** The person typed an address or followed a link to one. */
  onAddress: (url: string) => void
}

let at = 0
let arrived = () => {}

const entryOf = (state: unknown): Entry | undefined =>
  typeof state === 'object' && state !== null && 'at' in state && 'pages' in state ? (state as Entry) : undefined

const addressInBar = () => location.hash.slice(1)

/** The pages that were open before a reload, else the one address that the app was opened at. */
export function openedAt(): string[] {
  const entry = entryOf(history.state)
  at = entry?.at ?? 0
  const pages = entry?.pages.filter((page, index, all) => page !== all[index - 1])
  return pages?.length ? pages : [addressInBar()].filter(Boolean)
}

export function watchHistory({ onMove, onAddress }: HistoryEvents): () => void {
  const onPop = (event: PopStateEvent) => {
    const entry = entryOf(event.state)
    if (!entry) {
      at += 1
      // A back press must find its way from here too, while the page is still on its way.
      history.replaceState({ at, pages: [] }, '')
      return onAddress(addressInBar())
    }
    const steps = at - entry.at
    at = entry.at
    if (steps === 0) arrived()
    else onMove(steps)
  }
  addEventListener('popstate', onPop)
  return () => removeEventListener('popstate', onPop)
}

/** Moves by so many entries. The browser tells when it has arrived; one that says nothing holds nobody up for long. */
export function travel(steps: number): Promise<void> {
  if (steps === 0) return Promise.resolve()
  at += steps
  return new Promise(resolve => {
    const late = setTimeout(resolve, 2000)
    arrived = () => {
      clearTimeout(late)
      resolve()
    }
    history.go(steps)
  })
}

/** Makes the history hold just these addresses, the last one current. */
export async function followStack(addresses: string[], lone: string | undefined) {
  const pages = lone === undefined ? addresses : [lone, ...addresses]
  await travel(Math.min(0, pages.length - 1 - at))
  write('replaceState', pages, lone)
  while (at < pages.length - 1) {
    at += 1
    write('pushState', pages, lone)
  }
}

function write(how: 'pushState' | 'replaceState', pages: string[], lone: string | undefined) {
  const entry: Entry = { at, pages: pages.slice(lone === undefined ? 0 : 1, at + 1) }
  const current = entryOf(history.state)
  if (how === 'replaceState' && current?.at === at && String(current.pages) === String(entry.pages)) return
  history[how](entry, '', `#${pages[at]}`)
}
