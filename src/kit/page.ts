import { inject, onScopeDispose, type InjectionKey } from 'vue'
import { inOrder, topPage, type OpenPage, type PageHooks } from './runtime'

export const pageKey: InjectionKey<OpenPage> = Symbol('page')

/** The page that the calling component belongs to. Its title can be changed. */
export function usePage(): OpenPage {
  const page = inject(pageKey)
  if (!page) throw new Error('Only a page and its parts can ask for their page, while they are set up.')
  return page
}

const hook =
  <K extends keyof PageHooks>(name: K) =>
  (work: PageHooks[K]) => {
    const hooks: { [name in K]?: PageHooks[K][] } = usePage().hooks
    const works = (hooks[name] ??= [])
    works.push(work)
    // A part that has left the page hears no more of it, but for its end: timers may still run until then.
    if (name !== 'unload') onScopeDispose(() => works.splice(works.indexOf(work), 1))
  }

// First opening: load, show, ready. Coming back to the page, and the app returning to the foreground: show.
// The parts of a page are set up between its first show and ready.
export const onLoad = hook('load')
export const onShow = hook('show')
export const onReady = hook('ready')
export const onHide = hook('hide')
export const onUnload = hook('unload')
/** The mark stays until the returned promise has settled. */
export const onPullDownRefresh = hook('pullDownRefresh')
export const onReachBottom = hook('reachBottom')
export const onPageScroll = hook('pageScroll')
/** Answer true to stay on the page. */
export const onBackPress = hook('backPress')
export const onShareAppMessage = hook('shareAppMessage')
export const onShareTimeline = hook('shareTimeline')

/** Timers that end with their page. Each call gives a function that stops it early. */
export function useTimers() {
  const page = usePage()
  const stops = new Set<() => void>()
  let ended = false
  onUnload(() => {
    ended = true
    stops.forEach(stop => stop())
  })

  function started(clear: () => void): () => void {
    // A late reply starts nothing on a page that is gone.
    if (ended) clear()
    const stop = () => {
      clear()
      stops.delete(stop)
    }
    stops.add(stop)
    return stop
  }

  function later(ms: number, work: () => void): () => void {
    const timer = setTimeout(() => {
      stop()
      work()
    }, ms)
    const stop = started(() => clearTimeout(timer))
    return stop
  }

  function every(ms: number, work: () => void): () => void {
    const timer = setInterval(work, ms)
    return started(() => clearInterval(timer))
  }

  const wait = (ms: number) => new Promise<void>(resolve => void later(ms, resolve))

  /** For a delayed "go back" or "open the next page": nothing happens once the person has moved on by themself. */
  async function leaveAfter(ms: number, navigate: () => Promise<unknown>): Promise<void> {
    await wait(ms)
    let leaving: Promise<unknown> | undefined
    await inOrder(() => {
      if (topPage() === page) leaving = navigate()
    })
    await leaving?.catch((error: unknown) => console.warn('[page] could not be left', error))
  }

  /** Waits for the work, but no longer than that. The work goes on. */
  const atMost = (ms: number, work: Promise<unknown>) => Promise.race([work, wait(ms)])

  return { later, every, leaveAfter, atMost }
}
