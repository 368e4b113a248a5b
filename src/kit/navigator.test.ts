/*
 * Drives the page stack and the browser's history through a small app, and reads the results from
 * the hook log, the paths of the open pages and the address bar. `startRuntime` loads new modules
 * for each start, so the history entry is what a restarted app has to restore its pages from. The
 * app of one start must be unmounted before the next, or its listeners would react to the same
 * history.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, defineComponent, h, nextTick, ref } from 'vue'
import type { NavigationCall } from './navigator'
import type { useTimers } from './page'

const log: string[] = []
/**
 * Paths whose code fails to load, as without a connection.
 */
const missing = new Set<string>()
/** Finishes loading the page "slow". */
let deliver = () => {}
/** Timers of the page that was set up last. */
let timers: ReturnType<typeof useTimers>
/**
 * False unmounts the part inside the form page while the page itself stays open.
 */
const hasPart = ref(true)
let unmount = () => {}

/** An app with two tabs and a few pages, each of which logs its hooks. */
async function startRuntime(address = '') {
  // The imports must come after the reset. A static import at the top would give the tests another
  // copy of the state than the one the app uses.
  vi.resetModules()
  // With an address, the entry's state is cleared and the app opens there. Without one, state and
  // hash stay as they are, so the app finds its earlier stack, as after a reload.
  history.replaceState(address ? null : history.state, '', address ? `#${address}` : location.hash)
  const [{ setUpRuntime }, page, navigator, { default: PageStack }, layers] = await Promise.all([
    import('./runtime'),
    import('./page'),
    import('./navigator'),
    import('./PageStack.vue'),
    import('./layers'),
  ])
  const Part = defineComponent(() => {
    page.onHide(() => log.push('part hide'))
    return () => h('b')
  })
  const recorded = (path: string) =>
    defineComponent(() => {
      const name = path.slice(2)
      page.onLoad(query => log.push(`${name} load ${JSON.stringify(query)}`))
      page.onShow(() => log.push(`${name} show`))
      page.onReady(() => log.push(`${name} ready`))
      page.onHide(() => log.push(`${name} hide`))
      page.onUnload(() => log.push(`${name} unload`))
      timers = page.useTimers()
      if (name === 'form') page.onShareAppMessage(() => ({}))
      return () => h('p', [path, name === 'form' && hasPart.value && h(Part)])
    })
  setUpRuntime({
    name: 'App',
    routes: ['p/splash', 'p/home', 'p/mine', 'p/list', 'p/form', 'p/slow', 'p/gone'].map(path => ({
      path,
      title: path,
    })),
    tabs: ['p/home', 'p/mine'].map(path => ({ path, label: path, icon: '', activeIcon: '' })),
    load: async path => {
      if (missing.has(path)) throw new Error('offline')
      if (path === 'p/slow') await new Promise<void>(resolve => (deliver = resolve))
      return recorded(path)
    },
    onLoadFailed: () => log.push('not fetched'),
  })
  const app = createApp(PageStack)
  app.mount(document.body.appendChild(document.createElement('div')))
  const stop = await navigator.openFirstPage()
  unmount = () => {
    stop()
    app.unmount()
  }
  // The paths of this test aren't in the app's route table.
  const untyped = navigator as Record<NavigationCall, (url: string) => Promise<void>>
  // `untyped` holds the same functions as `navigator`. It is spread later so that its looser
  // signatures win.
  return { ...navigator, ...untyped, ...layers, paths: () => navigator.currentPages().map(({ path }) => path.slice(2)) }
}

/**
 * `history.back` returns before `popstate` fires, so a test has to wait for the event and for the
 * navigation that it causes.
 */
const settle = () => new Promise(resolve => setTimeout(resolve, 20))

async function pressBrowserBack() {
  history.back()
  await settle()
}

beforeEach(() => {
  log.length = 0
  missing.clear()
  hasPart.value = true
  history.replaceState(null, '', '#')
})

afterEach(() => {
  unmount()
  vi.restoreAllMocks()
})

it('calls the page hooks in order', async () => {
  const app = await startRuntime('/p/home')
  // Only percent codes are decoded, so the "+" stays. '%E0%A4' is an incomplete UTF-8 sequence,
  // which `decodeURIComponent` refuses, so the raw text is passed on.
  await app.navigateTo('/p/list?kind=a%20b&mark=1+1&broken=%E0%A4')
  await app.redirectTo('/p/form')
  await app.navigateBack()
  // The redirect unloads list without hiding it first. Home stayed loaded below, so on the way
  // back it gets a show but no second load.
  expect(log).toEqual([
    'home load {}',
    'home show',
    'home ready',
    'home hide',
    'list load {"kind":"a b","mark":"1+1","broken":"%E0%A4"}',
    'list show',
    'list ready',
    'list unload',
    'form load {}',
    'form show',
    'form ready',
    'form unload',
    'home show',
  ])
})

it('keeps tab pages loaded until everything is relaunched', async () => {
  const app = await startRuntime('/p/home')
  await app.navigateTo('/p/list')
  await app.switchTab('/p/mine')
  await app.switchTab('/p/home')
  expect(log).not.toContain('home unload')
  expect(log.filter(line => line === 'home load {}')).toHaveLength(1)
  await app.reLaunch('/p/form')
  expect(log).toEqual(expect.arrayContaining(['home unload', 'mine unload']))
  expect(document.querySelectorAll('.page')).toHaveLength(1)
})

it.each([
  ['a tab page pushed', 'navigateTo', '/p/mine'],
  ['a tab page in place of another', 'redirectTo', '/p/mine'],
  ['a tab switch to another page', 'switchTab', '/p/list'],
  ['an unknown page', 'reLaunch', '/p/nowhere'],
  ['page code that is not there', 'navigateTo', '/p/gone'],
] as const)('rejects %s, and stays', async (_what, call, url) => {
  // This path is a known route whose code can't be fetched, while '/p/nowhere' is no route at all.
  missing.add('p/gone')
  const app = await startRuntime('/p/home')
  await expect(app[call](url)).rejects.toThrow()
  await expect(app.navigateBack()).rejects.toThrow()
  expect(app.paths()).toEqual(['home'])
  // A failed call must not leave the navigator busy, so a valid one has to work right after it.
  await app.navigateTo('/p/list')
  expect(app.paths()).toEqual(['home', 'list'])
})

it('opens a page once for two taps, and lets an interceptor cancel', async () => {
  const app = await startRuntime('/p/home')
  app.addInterceptor('navigateTo', ({ url }) => url !== '/p/form')
  // All three start before the first is done. The second adds no page and the interceptor stops
  // the third, but neither rejects, or `Promise.all` would too.
  await Promise.all([app.navigateTo('/p/list'), app.navigateTo('/p/list'), app.navigateTo('/p/form')])
  expect(app.paths()).toEqual(['home', 'list'])
})

it('closes a layer with the back key, then the page, and goes home when no page is below', async () => {
  const app = await startRuntime('/p/form')
  await app.navigateTo('/p/list')
  // `forget` is assigned in the next statement, before anything can call this function.
  const close = vi.fn(() => forget())
  const forget = app.openLayer(close)
  await pressBrowserBack()
  expect(close).toHaveBeenCalledOnce()
  expect(app.paths()).toEqual(['form', 'list'])
  // The browser has already gone back one entry by itself, so the app must have put the entry for
  // list back.
  expect(location.hash).toBe('#/p/list')
  await pressBrowserBack()
  expect(app.paths()).toEqual(['form'])
  // The stack began with form, which is no tab page, so the history has an extra home entry below
  // it for this press to land on.
  await pressBrowserBack()
  expect(app.paths()).toEqual(['home'])
  expect(location.hash).toBe('#/p/home')
})

it('closes a layer over a top-level page, and exits the app with the next back press', async () => {
  const app = await startRuntime('/p/home')
  const places = () => [app.paths(), location.hash, (history.state as { at: number }).at]
  const close = vi.fn(() => forget())
  const forget = app.openLayer(close)
  await settle()
  // The layer's entry has the same address as the page, so only `at` tells them apart: 0 is the
  // page, 1 is the layer.
  expect(places()).toEqual([['home'], '#/p/home', 1])
  // The slice for position 1 would take two addresses, but the stack has one, so the extra entry
  // lists the same pages as the entry below.
  expect(history.state).toMatchObject({ pages: ['/p/home'] })
  await pressBrowserBack()
  expect(close).toHaveBeenCalledOnce()
  expect(places()).toEqual([['home'], '#/p/home', 0])

  const forgetNext = app.openLayer(() => undefined)
  await settle()
  await pressBrowserBack()
  // This layer ignores the request to close, so its entry must be there again for the next press.
  expect(places()).toEqual([['home'], '#/p/home', 1])
  forgetNext()
  await app.navigateTo('/p/list')
  await settle()
  // List takes position 1, where the layer's entry was, so no leftover entry lies between the two
  // pages.
  expect(places()).toEqual([['home', 'list'], '#/p/list', 1])
})

it('finishes handling the back key before a navigation that the closed dialog starts', async () => {
  // As in a real browser, a move through the history takes a moment.
  const go = history.go.bind(history)
  vi.spyOn(history, 'go').mockImplementation(steps => void setTimeout(go, 5, steps))
  const app = await startRuntime('/p/home')
  await app.navigateTo('/p/list')
  await app.navigateTo('/p/form')
  const forget = app.openLayer(() => {
    forget()
    // The redirect starts in a microtask, when the back press may not be fully handled yet.
    void Promise.resolve().then(() => app.redirectTo('/p/list?day=2'))
  })
  await pressBrowserBack()
  expect([app.paths(), location.hash]).toEqual([['home', 'list', 'list'], '#/p/list?day=2'])
  await pressBrowserBack()
  expect([app.paths(), location.hash]).toEqual([['home', 'list'], '#/p/list'])
})

it('cancels opening a slow page when the user presses the back key, and opens it at once the next time', async () => {
  const app = await startRuntime('/p/home')
  await app.navigateTo('/p/list')
  const opened = app.navigateTo('/p/slow')
  await settle()
  await pressBrowserBack()
  // A cancelled navigation resolves instead of rejecting, even though the page's code hasn't
  // arrived.
  await opened
  expect([app.paths(), location.hash]).toEqual([['home', 'list'], '#/p/list'])
  deliver()
  await settle()
  expect(app.paths()).toEqual(['home', 'list'])
  // Loading this path again would wait for another `deliver`, which nobody calls. The navigation
  // can only finish with the code that arrived after the cancellation.
  await app.navigateTo('/p/slow')
  expect(app.paths()).toEqual(['home', 'list', 'slow'])
})

it('runs a delayed navigation only while its page is on top, and starts no timer after unload', async () => {
  const app = await startRuntime('/p/home')
  await app.navigateTo('/p/list')
  // The setup of the next page overwrites `timers`, so list's own must be kept here.
  const ofList = timers
  const opened = app.navigateTo('/p/slow')
  // The time runs out while slow is still loading. Going back must neither cancel that nor close
  // slow afterwards.
  void ofList.leaveAfter(0, () => app.navigateBack())
  await settle()
  deliver()
  await opened
  await settle()
  expect(app.paths()).toEqual(['home', 'list', 'slow'])
  await app.navigateBack(2)
  ofList.later(0, () => log.push('too late'))
  await settle()
  expect(log).not.toContain('too late')
})

it('shows the share button for a page with a share hook, and calls no hooks of unmounted components', async () => {
  const app = await startRuntime('/p/home')
  await app.navigateTo('/p/form')
  expect(document.querySelector('.page:not([inert]) .m-nav-act')).not.toBeNull()
  await app.navigateTo('/p/list')
  hasPart.value = false
  await app.navigateBack()
  await app.navigateTo('/p/list')
  // The part was unmounted while form lay below list, so the second 'form hide' has no 'part hide'
  // after it.
  expect(log.filter(line => line.endsWith(' hide'))).toEqual(['home hide', 'form hide', 'part hide', 'form hide'])
})

it('restores the stack after a reload, and loads lower pages when they are shown', async () => {
  const before = await startRuntime('/p/home')
  await before.navigateTo('/p/list?day=1')
  await before.navigateTo('/p/form')
  // This removes the app but not `history.state`, which still holds the three addresses.
  unmount()
  log.length = 0
  const app = await startRuntime()
  expect(app.paths()).toEqual(['home', 'list', 'form'])
  expect(log).toEqual(['form load {}', 'form show', 'form ready'])
  await app.navigateBack()
  await nextTick()
  expect(log).toContain('list load {"day":"1"}')
  await app.switchTab('/p/home')
  // Home hasn't been shown since the reload, so this is its first load and the log ends with
  // ready, not show.
  expect(log.at(-1)).toBe('home ready')
})

it('goes to an address that the user types', async () => {
  const app = await startRuntime('/p/home')
  await app.navigateTo('/p/list')
  history.pushState(null, '', '#/p/form')
  // `pushState` fires no `popstate`, so the event is sent by hand. Its null state tells the app
  // that the entry isn't one of its own.
  dispatchEvent(new PopStateEvent('popstate', { state: null }))
  await settle()
  expect(app.paths()).toEqual(['form'])
  expect(location.hash).toBe('#/p/form')
})
