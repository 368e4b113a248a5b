import { shallowReactive, shallowRef, type Component } from 'vue'

export interface Route {
  /** Address without the leading "/". */
  path: string
  title: string
  /** The page draws its own top area in place of the phone's bar. */
  ownBar?: boolean
  pullDown?: boolean
  noScroll?: boolean
  background?: string
}

export interface Tab {
  path: string
  label: string
  icon: string
  activeIcon: string
}

export type Query = Record<string, string>

/** What a page can answer to; the functions of `page.ts` fill it in while the page is set up. */
export interface PageHooks {
  load: (query: Query) => void
  show: () => void
  ready: () => void
  hide: () => void
  unload: () => void
  pullDownRefresh: () => unknown
  reachBottom: () => void
  pageScroll: (position: { scrollTop: number }) => void
  backPress: () => boolean
  shareAppMessage: () => ShareMessage
  shareTimeline: () => ShareMessage
}

export interface ShareMessage {
  title?: string
  path?: string
  imageUrl?: string
}

export interface OpenPage {
  readonly key: number
  readonly route: Route
  readonly query: Query
  title: string
  /** Absent until the page is first on top: pages under a restored one wait for their turn. */
  component?: Component
  /** True between its first and its last moment on the screen's stack. */
  loaded: boolean
  hooks: { [K in keyof PageHooks]?: PageHooks[K][] }
  exposed?: unknown
}

export interface RuntimeConfig {
  name: string
  routes: readonly Route[]
  tabs: readonly Tab[]
  /** Loads a page's component; a route without a page gets the stand-in. */
  load: (path: string) => Promise<Component>
  /** Told when the code of a page or a dialog could not be fetched. */
  onLoadFailed: () => void
}

interface Runtime extends RuntimeConfig {
  route: ReadonlyMap<string, Route>
  tabPaths: ReadonlySet<string>
}

export let runtime: Runtime

/** The page stack, bottom first; what lies on top is on the screen. */
export const stack = shallowRef<readonly OpenPage[]>([])

/** Tab pages stay alive while others are shown, until everything is relaunched. */
export const tabPagesAlive = shallowReactive(new Map<string, OpenPage>())

export const topPage = (): OpenPage | undefined => stack.value.at(-1)

let running: Promise<void> = Promise.resolve()

/** Whatever changes the stack, or depends on who is on top, waits for the navigations that have begun before. */
export function inOrder(work: () => void | Promise<void>): Promise<void> {
  const result = running.then(work)
  running = result.catch(() => undefined)
  return result
}

export function setUpRuntime(config: RuntimeConfig) {
  runtime = {
    ...config,
    route: new Map(config.routes.map(route => [route.path, route])),
    tabPaths: new Set(config.tabs.map(({ path }) => path)),
  }
}

let lastKey = 0

export function newPage(route: Route, query: Query): OpenPage {
  const hooks = shallowReactive<OpenPage['hooks']>({})
  return shallowReactive({ key: ++lastKey, route, query, title: route.title, loaded: false, hooks })
}

/** Runs what a page registered for a moment. One failing hook spoils neither the others nor the way to the next page. */
export function callHooks<K extends keyof PageHooks>(page: OpenPage, name: K, ...args: Parameters<PageHooks[K]>) {
  return (page.hooks[name] ?? []).map(hook => {
    try {
      return (hook as (...args: Parameters<PageHooks[K]>) => ReturnType<PageHooks[K]>)(...args)
    } catch (error) {
      console.error(`[page] ${page.route.path} ${name}`, error)
      return undefined
    }
  })
}
