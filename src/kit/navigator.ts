import { nextTick, shallowRef, watch, type Component } from 'vue'
import { pageAddress, parseAddress, type Address, type PagePath, type ParsedAddress, type TabPath } from './address'
import { DeviceError } from './error'
import { syncHistory, openedAt, moveInHistory, watchHistory } from './history'
import { closeTopLayer, hasLayer } from './layers'
import { closeDialogsOf } from './overlay'
import {
  callHooks,
  enqueue,
  newPage,
  runtime,
  stack,
  openTabPages,
  topPage,
  type OpenPage,
  type Query,
  type Route,
} from './runtime'
import { withTimeout } from './withTimeout'

export type NavigationCall = 'navigateTo' | 'redirectTo' | 'reLaunch' | 'switchTab'
type Interceptor = (args: { url: string }) => boolean

const interceptors: Record<NavigationCall, Interceptor[]> = {
  navigateTo: [],
  redirectTo: [],
  reLaunch: [],
  switchTab: [],
}

/** Runs before every call of that kind; returning false cancels the call. */
export function addInterceptor(call: NavigationCall, allow: Interceptor) {
  interceptors[call].push(allow)
}

/** Opens a page on top of the current one. Rejects for a tab page. */
export const navigateTo = (address: Address) => open('navigateTo', address)

/** Opens a page in place of the current one. Rejects for a tab page. */
export const redirectTo = (address: Address) => open('redirectTo', address)

/** Unloads every page, including the tabs, and opens this one. */
export const reLaunch = (address: Address) => open('reLaunch', address)

/** Shows a tab page and unloads the pages above it. Rejects for any other page. */
export const switchTab = (address: Address<TabPath>) => open('switchTab', address)

/** Unloads the topmost pages. Rejects when there is no page to go back to. */
export function navigateBack(delta = 1): Promise<void> {
  return enqueue(async () => {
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

/** Navigations in progress. Repeating one (a double tap) returns the same promise. */
const opening = new Map<string, Promise<void>>()

function open(call: NavigationCall, url: string, under: OpenPage[] = []): Promise<void> {
  if (interceptors[call].some(allow => !allow({ url }))) return Promise.resolve()
  const key = `${call} ${url}`
  const known = opening.get(key)
  if (known) return known
  const result = enqueue(async () => moves[call](pageFor(call, url), under)).finally(() => opening.delete(key))
  opening.set(key, result)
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
  switchTab: page => showStack([openTabPages.get(page.route.path) ?? page]),
  reLaunch: (page, under) => showStack([...under, page], { unloadTabs: true }),
}

const components = new Map<string, Component>()
const loadPullDown = () => import('./PullDown.vue')

/** Set while a page's code is being fetched. */
const stopWaiting = shallowRef<() => void>()

export const isOpening = () => stopWaiting.value !== undefined

/** Cancels the navigation that is waiting for its page's code. Returns whether there was one. */
export function cancelOpening(): boolean {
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
  const [component] = await Promise.all([runtime.load(path), runtime.route.get(path)?.pullDown && loadPullDown()])
  components.set(path, component)
  return component
}

/** Fetches the code of pages that are likely to be opened next. Failures are ignored. */
export async function prefetchPages(paths: readonly PagePath[]) {
  for (const { path } of paths.map(parseAddress)) {
    if (!components.has(path)) await fetchComponent(path).catch(() => undefined)
  }
}

/** The only place that changes the stack. It first waits for the code of the new top page. */
async function showStack(next: readonly OpenPage[], { unloadTabs = false } = {}) {
  const covered = topPage()
  const top = next.at(-1) as OpenPage
  const component = await componentOf(top.route.path)
  if (!component) return
  const before = new Set([...stack.value, ...openTabPages.values()])
  if (unloadTabs) openTabPages.clear()
  for (const page of next) if (runtime.tabPaths.has(page.route.path)) openTabPages.set(page.route.path, page)
  const kept = new Set([...next, ...openTabPages.values()])
  for (const page of before) if (!kept.has(page)) unloadPage(page)
  top.component = component
  stack.value = next
  if (covered !== top) {
    if (covered?.loaded) callHooks(covered, 'hide')
    if (top.loaded) callHooks(top, 'show')
  }
  await nextTick()
  await updateHistory()
}

const updateHistory = () =>
  syncHistory(
    stack.value.map(addressOf),
    needsHomeEntry(stack.value) ? `/${runtime.tabs[0]?.path}` : undefined,
    needsLayerEntry(),
  )

const formatAddress = ({ path, query }: ParsedAddress) => pageAddress(`/${path}` as PagePath, query)

const addressOf = ({ route, query }: OpenPage) => formatAddress({ path: route.path, query })

function unloadPage(page: OpenPage) {
  if (page.loaded) callHooks(page, 'unload')
  page.loaded = false
  closeDialogsOf(page.key)
}

/** The top-level pages are the first route and the tabs. On them the back key exits the app. */
const isTopLevel = ({ route }: OpenPage) => route === runtime.routes[0] || runtime.tabPaths.has(route.path)

/** Whether the stack is a single top-level page. */
const isOnlyTopLevel = () => stack.value.length === 1 && !needsHomeEntry(stack.value)
const needsLayerEntry = () => isOnlyTopLevel() && hasLayer()

const needsHomeEntry = ([bottom]: readonly OpenPage[]) => bottom !== undefined && !isTopLevel(bottom)

/** Handles the device's back key and the arrow in the navigation bar. */
export function pressBack(): Promise<void> {
  const top = topPage()
  if (!top || closeTopLayer() || cancelOpening() || callHooks(top, 'backPress').includes(true)) return Promise.resolve()
  if (stack.value.length > 1) return navigateBack()
  return isTopLevel(top) ? Promise.resolve() : open('switchTab', `/${runtime.tabs[0]?.path}`)
}

let resolveFirstPage = () => {}

/** Resolves when the app has opened its first page. */
export const firstPage = new Promise<void>(resolve => (resolveFirstPage = resolve))

/**
 * Restores the pages from before a reload, or opens the page in the URL, or else the first route. Then keeps the stack
 * and the browser's history in sync until the returned function is called.
 */
export async function openFirstPage(): Promise<() => void> {
  const stop = watchHistory({
    onMove: onHistoryMove,
    onAddress: url =>
      void openFromOutside([url])
        .catch(() => undefined)
        .then(() => enqueue(updateHistory)),
  })
  const stopWatching = watch(needsLayerEntry, () => void enqueue(updateHistory), { flush: 'post' })
  await openFromOutside(openedAt()).catch(() => open('reLaunch', `/${runtime.routes[0]?.path}`))
  resolveFirstPage()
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

const restoredPage = ({ path, query }: ParsedAddress) => newPage(runtime.route.get(path) as Route, query)

/**
 * The browser's history has already moved; if the stack didn't change, the move is undone. That is queued now, so it
 * runs before any navigation started by a dialog that the back key has just closed.
 */
async function onHistoryMove(steps: number) {
  const before = stack.value
  const back = steps > 0 ? goBack(steps) : undefined
  const restoreHistory = async () => {
    if (stack.value !== before) return
    // Wait for a closing layer to unmount.
    await nextTick()
    await (isOnlyTopLevel() ? updateHistory() : moveInHistory(steps))
  }
  await Promise.all([back, enqueue(restoreHistory)])
}

const goBack = (steps: number) => (steps > 1 && stack.value.length > steps ? navigateBack(steps) : pressBack())
