import { inject, onScopeDispose, type InjectionKey } from 'vue'
import { enqueue, topPage, type OpenPage, type PageHooks } from './runtime'

export const pageKey: InjectionKey<OpenPage> = Symbol('page')

/** Returns the page that the calling component belongs to. Its title can be changed. */
export function usePage(): OpenPage {
  const page = inject(pageKey)
  if (!page) throw new Error('usePage() must be called in the setup of a page or of one of its components.')
  return page
}

const hook =
  <K extends keyof PageHooks>(name: K) =>
  (work: PageHooks[K]) => {
    const hooks: { [name in K]?: PageHooks[K][] } = usePage().hooks
    const handlers = (hooks[name] ??= [])
    handlers.push(work)
    // An unmounted component's hooks are removed, except for unload: that one still has to stop its timers.
    if (name !== 'unload') onScopeDispose(() => handlers.splice(handlers.indexOf(work), 1))
  }

// First opening: load, show, ready. Returning to the page, or the app returning to the foreground: show.
// A page's child components are set up between its first show and ready.
export const onLoad = hook('load')
export const onShow = hook('show')
export const onReady = hook('ready')
export const onHide = hook('hide')
export const onUnload = hook('unload')
/** The refresh indicator stays until the returned promise has settled. */
export const onPullDownRefresh = hook('pullDownRefresh')
export const onReachBottom = hook('reachBottom')
export const onPageScroll = hook('pageScroll')
/** Return true to stay on the page. */
export const onBackPress = hook('backPress')
export const onShareAppMessage = hook('shareAppMessage')
export const onShareTimeline = hook('shareTimeline')

/** `onShow` for a page's child component, which is set up too late for the first show. */
export function nowAndOnShow(work: () => unknown) {
  void work()
  onShow(work)
}

/** Timers that stop when their page unloads. `later` and `every` return a function that stops them earlier. */
export function useTimers() {
  const page = usePage()
  const stops = new Set<() => void>()
  let unloaded = false
  onUnload(() => {
    unloaded = true
    stops.forEach(stop => stop())
  })

  function track(clear: () => void): () => void {
    // A response may arrive after the page has unloaded; it must not start a timer.
    if (unloaded) clear()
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
    const stop = track(() => clearTimeout(timer))
    return stop
  }

  function every(ms: number, work: () => void): () => void {
    const timer = setInterval(work, ms)
    return track(() => clearInterval(timer))
  }

  const wait = (ms: number) => new Promise<void>(resolve => void later(ms, resolve))

  /** Navigates after a delay, unless another page is on top by then. */
  async function leaveAfter(ms: number, navigate: () => Promise<unknown>): Promise<void> {
    await wait(ms)
    let leaving: Promise<unknown> | undefined
    await enqueue(() => {
      if (topPage() === page) leaving = navigate()
    })
    await leaving?.catch((error: unknown) => console.warn('[page] delayed navigation failed', error))
  }

  /** Waits for `work`, but at most `ms`. The work isn't cancelled. */
  const atMost = (ms: number, work: Promise<unknown>) => Promise.race([work, wait(ms)])

  return { later, every, leaveAfter, atMost }
}
