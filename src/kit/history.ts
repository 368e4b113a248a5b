/**
 * The browser's history mirrors the page stack, one entry for each page, so that the back key and a reload work as in a
 * native app. Two extra entries give the back key somewhere to go: one for the home tab, below a stack that doesn't
 * begin with a top-level page, and a second one for a top-level page while a layer (a sheet or dialog) is open.
 */
interface Entry {
  at: number
  /** The addresses from the bottom of the stack up to this entry. */
  pages: string[]
}

interface HistoryEvents {
  /** The user went back by this many entries; negative means forward. */
  onMove: (steps: number) => void
  /** The user typed an address or followed a link. */
  onAddress: (url: string) => void
}

let at = 0
let onArrival = () => {}

const entryOf = (state: unknown): Entry | undefined =>
  typeof state === 'object' && state !== null && 'at' in state && 'pages' in state ? (state as Entry) : undefined

const addressInBar = () => location.hash.slice(1)

/** The pages that were open before a reload, or else the address that the app was opened with. */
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
      // Mark the entry now, so that the back key works while the page is still loading.
      history.replaceState({ at, pages: [] }, '')
      return onAddress(addressInBar())
    }
    const steps = at - entry.at
    at = entry.at
    if (steps === 0) onArrival()
    else onMove(steps)
  }
  addEventListener('popstate', onPop)
  return () => removeEventListener('popstate', onPop)
}

/** Moves through the history and waits for `popstate`, at most two seconds. */
export function moveInHistory(steps: number): Promise<void> {
  if (steps === 0) return Promise.resolve()
  at += steps
  return new Promise(resolve => {
    const timer = setTimeout(resolve, 2000)
    onArrival = () => {
      clearTimeout(timer)
      resolve()
    }
    history.go(steps)
  })
}

/** Makes the history contain exactly these addresses, the last one current, plus the extra entries described above. */
export async function syncHistory(addresses: string[], homeAddress: string | undefined, hasLayerEntry: boolean) {
  const under = homeAddress === undefined ? [] : [homeAddress]
  const places = [...under, ...addresses, ...(hasLayerEntry ? addresses.slice(-1) : [])]
  const writeEntry = (how: 'pushState' | 'replaceState') =>
    write(how, { at, pages: addresses.slice(0, at + 1 - under.length) }, `#${places[at]}`)

  await moveInHistory(Math.min(0, places.length - 1 - at))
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
