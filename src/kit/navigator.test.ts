import { createApp, defineComponent, h, nextTick, ref } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { useTimers } from './page'

const log: string[] = []
const missing = new Set<string>()
/** The code of "slow" comes when this is called. */
let deliver = () => {}
/** Timers of the page that was set up last. */
let timers: ReturnType<typeof useTimers>
const hasPart = ref(true)
let unmount = () => {}

/** A phone with two tabs and three pages; a page writes down what happens to it. */
async function startPhone(address = '') {
  vi.resetModules()
  history.replaceState(address ? null : history.state, '', address ? `#${address}` : location.hash)
  const [{ setUpPhone }, page, navigator, { default: PageStack }, layers] = await Promise.all([
    import('./phone'),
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
  setUpPhone({
    name: 'Phone',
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
  return { ...navigator, ...layers, paths: () => navigator.currentPages().map(({ path }) => path.slice(2)) }
}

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

it('tells pages what happens to them, in order', async () => {
  const phone = await startPhone('/p/home')
  await phone.navigateTo('/p/list?kind=a%20b&mark=1+1&broken=%E0%A4')
  await phone.redirectTo('/p/form')
  await phone.navigateBack()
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

it('keeps tab pages alive until everything is relaunched', async () => {
  const phone = await startPhone('/p/home')
  await phone.navigateTo('/p/list')
  await phone.switchTab('/p/mine')
  await phone.switchTab('/p/home')
  expect(log).not.toContain('home unload')
  expect(log.filter(line => line === 'home load {}')).toHaveLength(1)
  await phone.reLaunch('/p/form')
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
  missing.add('p/gone')
  const phone = await startPhone('/p/home')
  await expect(phone[call](url)).rejects.toThrow()
  await expect(phone.navigateBack()).rejects.toThrow()
  expect(phone.paths()).toEqual(['home'])
  await phone.navigateTo('/p/list')
  expect(phone.paths()).toEqual(['home', 'list'])
})

it('opens a page once for two taps, and lets an interceptor cancel', async () => {
  const phone = await startPhone('/p/home')
  phone.addInterceptor('navigateTo', ({ url }) => url !== '/p/form')
  await Promise.all([phone.navigateTo('/p/list'), phone.navigateTo('/p/list'), phone.navigateTo('/p/form')])
  expect(phone.paths()).toEqual(['home', 'list'])
})

it('follows the back key: first what lies over the page, then the page, and home from a lone one', async () => {
  const phone = await startPhone('/p/form')
  await phone.navigateTo('/p/list')
  const close = vi.fn(() => forget())
  const forget = phone.openLayer(close)
  await pressBrowserBack()
  expect(close).toHaveBeenCalledOnce()
  expect(phone.paths()).toEqual(['form', 'list'])
  expect(location.hash).toBe('#/p/list')
  await pressBrowserBack()
  expect(phone.paths()).toEqual(['form'])
  await pressBrowserBack()
  expect(phone.paths()).toEqual(['home'])
  expect(location.hash).toBe('#/p/home')
})

it('closes what lies over a top-level page, and leaves the app with the next press of the back key', async () => {
  const phone = await startPhone('/p/home')
  const places = () => [phone.paths(), location.hash, (history.state as { at: number }).at]
  const close = vi.fn(() => forget())
  const forget = phone.openLayer(close)
  await settle()
  expect(places()).toEqual([['home'], '#/p/home', 1])
  expect(history.state).toMatchObject({ pages: ['/p/home'] })
  await pressBrowserBack()
  expect(close).toHaveBeenCalledOnce()
  expect(places()).toEqual([['home'], '#/p/home', 0])

  const forgetNext = phone.openLayer(() => undefined)
  await settle()
  await pressBrowserBack()
  expect(places()).toEqual([['home'], '#/p/home', 1])
  forgetNext()
  await phone.navigateTo('/p/list')
  await settle()
  expect(places()).toEqual([['home', 'list'], '#/p/list', 1])
})

it('settles the back key before what the answer to a closed dialog sets going', async () => {
  // As in a real browser, a move through the history takes a moment.
  const go = history.go.bind(history)
  vi.spyOn(history, 'go').mockImplementation(steps => void setTimeout(go, 5, steps))
  const phone = await startPhone('/p/home')
  await phone.navigateTo('/p/list')
  await phone.navigateTo('/p/form')
  const forget = phone.openLayer(() => {
    forget()
    void Promise.resolve().then(() => phone.redirectTo('/p/list?day=2'))
  })
  await pressBrowserBack()
  expect([phone.paths(), location.hash]).toEqual([['home', 'list', 'list'], '#/p/list?day=2'])
  await pressBrowserBack()
  expect([phone.paths(), location.hash]).toEqual([['home', 'list'], '#/p/list'])
})

it('gives up a slow page when the person presses the back key, and opens it at once the next time', async () => {
  const phone = await startPhone('/p/home')
  await phone.navigateTo('/p/list')
  const opened = phone.navigateTo('/p/slow')
  await settle()
  await pressBrowserBack()
  await opened
  expect([phone.paths(), location.hash]).toEqual([['home', 'list'], '#/p/list'])
  deliver()
  await settle()
  expect(phone.paths()).toEqual(['home', 'list'])
  await phone.navigateTo('/p/slow')
  expect(phone.paths()).toEqual(['home', 'list', 'slow'])
})

it('leaves a page later only if nothing else has been opened, and starts no timer once it has ended', async () => {
  const phone = await startPhone('/p/home')
  await phone.navigateTo('/p/list')
  const ofList = timers
  const opened = phone.navigateTo('/p/slow')
  void ofList.leaveAfter(0, () => phone.navigateBack())
  await settle()
  deliver()
  await opened
  await settle()
  expect(phone.paths()).toEqual(['home', 'list', 'slow'])
  await phone.navigateBack(2)
  ofList.later(0, () => log.push('too late'))
  await settle()
  expect(log).not.toContain('too late')
})

it('offers to share a page that has something to say, and tells parts only while they are there', async () => {
  const phone = await startPhone('/p/home')
  await phone.navigateTo('/p/form')
  expect(document.querySelector('.page:not([inert]) .m-nav-act')).not.toBeNull()
  await phone.navigateTo('/p/list')
  hasPart.value = false
  await phone.navigateBack()
  await phone.navigateTo('/p/list')
  expect(log.filter(line => line.endsWith(' hide'))).toEqual(['home hide', 'form hide', 'part hide', 'form hide'])
})

it('finds its pages again after a reload, and opens those below when their turn comes', async () => {
  const before = await startPhone('/p/home')
  await before.navigateTo('/p/list?day=1')
  await before.navigateTo('/p/form')
  unmount()
  log.length = 0
  const phone = await startPhone()
  expect(phone.paths()).toEqual(['home', 'list', 'form'])
  expect(log).toEqual(['form load {}', 'form show', 'form ready'])
  await phone.navigateBack()
  await nextTick()
  expect(log).toContain('list load {"day":"1"}')
  await phone.switchTab('/p/home')
  expect(log.at(-1)).toBe('home ready')
})

it('goes to an address that the person types', async () => {
  const phone = await startPhone('/p/home')
  await phone.navigateTo('/p/list')
  history.pushState(null, '', '#/p/form')
  dispatchEvent(new PopStateEvent('popstate', { state: null }))
  await settle()
  expect(phone.paths()).toEqual(['form'])
  expect(location.hash).toBe('#/p/form')
})
