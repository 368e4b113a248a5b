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
  return entry?.pages.length ? entry.pages : [addressInBar()].filter(Boolean)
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

/**
 * Makes the history hold just these addresses, the last one current: with the home tab's entry under a lone page, and
 * with one more of its own for a page that is covered.
 */
export async function followStack(addresses: string[], lone: string | undefined, isCovered: boolean) {
  const under = lone === undefined ? [] : [lone]
  const places = [...under, ...addresses, ...(isCovered ? addresses.slice(-1) : [])]
  const writeEntry = (how: 'pushState' | 'replaceState') =>
    write(how, { at, pages: addresses.slice(0, at + 1 - under.length) }, `#${places[at]}`)

  await travel(Math.min(0, places.length - 1 - at))
  writeEntry('replaceState')
  while (at < places.length - 1) {
    at += 1
    writeEntry('pushState')
  }
}

function write(how: 'pushState' | 'replaceState', entry: Entry, address: string) {
  const current = entryOf(history.state)
  if (how === 'replaceState' && current?.at === entry.at && String(current.pages) === String(entry.pages)) return
  history[how](entry, '', address)
}
