import { nextTick, shallowRef, watch, type Component } from 'vue'
import { formatAddress, parseAddress, type Address } from './address'
import { DeviceError } from './error'
import { followStack, openedAt, travel, watchHistory } from './history'
import { withTimeout } from './withTimeout'
import { closeTopLayer, hasLayer } from './layers'
import { closeDialogsOf } from './overlay'
import {
  callHooks,
  inOrder,
  newPage,
  runtime,
  stack,
  tabPagesAlive,
  topPage,
  type OpenPage,
  type Query,
  type Route,
} from './runtime'

export type NavigationCall = 'navigateTo' | 'redirectTo' | 'reLaunch' | 'switchTab'
type Interceptor = (args: { url: string }) => boolean

const interceptors: Record<NavigationCall, Interceptor[]> = {
  navigateTo: [],
  redirectTo: [],
  reLaunch: [],
  switchTab: [],
}

/** Asked before every call of that kind; answering false cancels it. */
export function addInterceptor(call: NavigationCall, allow: Interceptor) {
  interceptors[call].push(allow)
}

/** Opens a page on top of the current one. Rejects for a tab page. */
export const navigateTo = (url: string) => open('navigateTo', url)

/** Opens a page in place of the current one. Rejects for a tab page. */
export const redirectTo = (url: string) => open('redirectTo', url)

/** Ends every page, tab pages too, and starts again with this one. */
export const reLaunch = (url: string) => open('reLaunch', url)

/** Shows a tab page and ends the pages above it. Rejects for any other page. */
export const switchTab = (url: string) => open('switchTab', url)

/** Ends the topmost pages. Rejects when there is no page to go back to. */
export function navigateBack(delta = 1): Promise<void> {
  return inOrder(async () => {
    if (stack.value.length < 2) throw new DeviceError('navigateBack:fail no page to go back to')
    const rest = stack.value.slice(0, Math.max(1, stack.value.length - delta))
    await showStack(rest)
  })
}

export interface PageInfo {
  path: string
  query: Query
  exposed: unknown
}

/** The page stack, bottom first. */
export const currentPages = (): PageInfo[] =>
  stack.value.map(({ route, query, exposed }) => ({ path: route.path, query, exposed }))

/** The same call again while it is still opening is a second tap. */
const opening = new Map<string, Promise<void>>()

function open(call: NavigationCall, url: string, under: OpenPage[] = []): Promise<void> {
  if (interceptors[call].some(allow => !allow({ url }))) return Promise.resolve()
  const tap = `${call} ${url}`
  const known = opening.get(tap)
  if (known) return known
  const result = inOrder(async () => moves[call](pageFor(call, url), under)).finally(() => opening.delete(tap))
  opening.set(tap, result)
  return result
}

function pageFor(call: NavigationCall, url: string): OpenPage {
  const { path, query } = parseAddress(url)
  const route = runtime.route.get(path)
  if (!route) throw new DeviceError(`${call}:fail page "${path}" is not found`)
  const isTab = runtime.tabPaths.has(path)
  if (isTab && (call === 'navigateTo' || call === 'redirectTo')) throw new DeviceError(`${call}:fail a tab page`)
  if (!isTab && call === 'switchTab') throw new DeviceError(`${call}:fail not a tab page`)
  return newPage(route, query)
}

const moves: Record<NavigationCall, (page: OpenPage, under: OpenPage[]) => Promise<void>> = {
  navigateTo: page => showStack([...stack.value, page]),
  redirectTo: page => showStack([...stack.value.slice(0, -1), page]),
  switchTab: page => showStack([tabPagesAlive.get(page.route.path) ?? page]),
  reLaunch: (page, under) => showStack([...under, page], { endTabs: true }),
}

const components = new Map<string, Component>()
const pullDownCode = () => import('./PullDown.vue')

/** There while the code of a page is being fetched. */
const stopWaiting = shallowRef<() => void>()

/** Whether the person waits for a page to come. */
export const isOpening = () => stopWaiting.value !== undefined

/** The person has gone back or to a tab before a slow page came: then it doesn't open. */
export function giveUpOpening(): boolean {
  const wasOpening = isOpening()
  stopWaiting.value?.()
  return wasOpening
}

async function componentOf(path: string): Promise<Component | undefined> {
  const known = components.get(path)
  if (known) return known
  const stopped = new Promise<undefined>(resolve => (stopWaiting.value = () => resolve(undefined)))
  try {
    return await Promise.race([withTimeout(fetchComponent(path), 15_000), stopped])
  } catch (error) {
    console.error(`[page] ${path} could not be fetched`, error)
    runtime.onLoadFailed()
    throw new DeviceError('page code could not be fetched')
  } finally {
    stopWaiting.value = undefined
  }
}

async function fetchComponent(path: string): Promise<Component> {
  const [component] = await Promise.all([runtime.load(path), runtime.route.get(path)?.pullDown && pullDownCode()])
  components.set(path, component)
  return component
}

/** Fetches the code of pages that are likely next, so that they open at once. Without a network they wait. */
export async function prefetchPages(paths: readonly string[]) {
  for (const path of paths) if (!components.has(path)) await fetchComponent(path).catch(() => undefined)
}

/** The one place where the stack changes, once the code of the page that comes to the top is there. */
async function showStack(next: readonly OpenPage[], { endTabs = false } = {}) {
  const covered = topPage()
  const top = next.at(-1) as OpenPage
  const component = await componentOf(top.route.path)
  if (!component) return
  const before = new Set([...stack.value, ...tabPagesAlive.values()])
  if (endTabs) tabPagesAlive.clear()
  for (const page of next) if (runtime.tabPaths.has(page.route.path)) tabPagesAlive.set(page.route.path, page)
  const kept = new Set([...next, ...tabPagesAlive.values()])
  for (const page of before) if (!kept.has(page)) endPage(page)
  top.component = component
  stack.value = next
  if (covered !== top) {
    if (covered?.loaded) callHooks(covered, 'hide')
    if (top.loaded) callHooks(top, 'show')
  }
  await nextTick()
  await showAddress()
}

const showAddress = () =>
  followStack(stack.value.map(addressOf), isLone(stack.value) ? `/${runtime.tabs[0]?.path}` : undefined, isCovered())

const addressOf = ({ route, query }: OpenPage) => formatAddress({ path: route.path, query })

function endPage(page: OpenPage) {
  if (page.loaded) callHooks(page, 'unload')
  page.loaded = false
  closeDialogsOf(page.key)
}

/** Top-level pages are the first one and the tabs: from them the back key leaves the app. */
const isTopLevel = ({ route }: OpenPage) => route === runtime.routes[0] || runtime.tabPaths.has(route.path)

/** A top-level page without any page under it that the back key could go to. */
const isTopAlone = () => stack.value.length === 1 && !isLone(stack.value)
const isCovered = () => isTopAlone() && hasLayer()

const isLone = ([bottom]: readonly OpenPage[]) => bottom !== undefined && !isTopLevel(bottom)

/** What the phone's back key does, and the arrow in the page's bar. */
export function pressBack(): Promise<void> {
  const top = topPage()
  if (!top || closeTopLayer() || giveUpOpening() || callHooks(top, 'backPress').includes(true)) return Promise.resolve()
  if (stack.value.length > 1) return navigateBack()
  return isTopLevel(top) ? Promise.resolve() : switchTab(`/${runtime.tabs[0]?.path}`)
}

let endWait = () => {}

/** Resolves when the app has opened its first page. */
export const firstPage = new Promise<void>(resolve => (endWait = resolve))

/**
 * Opens the pages that were open before a reload, or the one that the address names, or the first page. From then on
 * the stack and the browser's history follow each other, until the result is called.
 */
export async function openFirstPage(): Promise<() => void> {
  const stop = watchHistory({
    onMove: followBrowser,
    onAddress: url =>
      void openFromOutside([url])
        .catch(() => undefined)
        .then(() => inOrder(showAddress)),
  })
  const stopWatching = watch(isCovered, () => void inOrder(showAddress), { flush: 'post' })
  await openFromOutside(openedAt()).catch(() => reLaunch(`/${runtime.routes[0]?.path}`))
  endWait()
  return () => {
    stopWatching()
    stop()
  }
}

async function openFromOutside(urls: string[]) {
  const known = urls.map(parseAddress).filter(({ path }) => runtime.route.has(path))
  const last = known.pop() ?? parseAddress(`/${runtime.routes[0]?.path}`)
  await open('reLaunch', formatAddress(last), known.map(restoredPage))
}

const restoredPage = ({ path, query }: Address) => newPage(runtime.route.get(path) as Route, query)

/**
 * The browser has moved already; when the stack doesn't follow, the browser returns to where it was. That is settled
 * before anything that the person's answer to a dialog, closed by the back key, sets going.
 */
async function followBrowser(steps: number) {
  const before = stack.value
  const back = steps > 0 ? goBack(steps) : undefined
  const settle = async () => {
    if (stack.value !== before) return
    // By then a layer that was asked to close is gone.
    await nextTick()
    await (isTopAlone() ? showAddress() : travel(steps))
  }
  await Promise.all([back, inOrder(settle)])
}

const goBack = (steps: number) => (steps > 1 && stack.value.length > steps ? navigateBack(steps) : pressBack())
