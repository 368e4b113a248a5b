import { shallowReactive, shallowRef, type Component } from 'vue'
import type { Address } from './address'

export interface Route {
  /** Address without the leading "/". */
  path: string
  title: string
  /** The page draws its own top area instead of the navigation bar. */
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

/** The events that a page can handle. Handlers are registered with the functions of `page.ts`. */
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
  path?: Address
  imageUrl?: string
}

export interface OpenPage {
  readonly key: number
  readonly route: Route
  readonly query: Query
  title: string
  /** Undefined until the page is first on top: after a reload, lower pages load only when they are shown. */
  component?: Component
  /** True from the load hook until the unload hook. */
  loaded: boolean
  hooks: { [K in keyof PageHooks]?: PageHooks[K][] }
  exposed?: unknown
}

export interface RuntimeConfig {
  name: string
  routes: readonly Route[]
  tabs: readonly Tab[]
  /** Loads a page's component, or the placeholder if the route has no page yet. */
  load: (path: string) => Promise<Component>
  /** Called when the code of a page or a dialog could not be fetched. */
  onLoadFailed: () => void
}

interface Runtime extends RuntimeConfig {
  route: ReadonlyMap<string, Route>
  tabPaths: ReadonlySet<string>
}

export let runtime: Runtime

/** The page stack, bottom first. The last page is on the screen. */
export const stack = shallowRef<readonly OpenPage[]>([])

/** Tab pages stay loaded while other pages are shown, until `reLaunch`. */
export const openTabPages = shallowReactive(new Map<string, OpenPage>())

export const topPage = (): OpenPage | undefined => stack.value.at(-1)

let queue: Promise<void> = Promise.resolve()

/** Runs `work` after all earlier navigations. For anything that changes the stack or depends on the top page. */
export function enqueue(work: () => void | Promise<void>): Promise<void> {
  const result = queue.then(work)
  queue = result.catch(() => undefined)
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

/** Calls a page's handlers for an event. A handler that throws stops neither the others nor the navigation. */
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
