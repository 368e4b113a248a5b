import { createApp, defineComponent, h, nextTick } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

const log: string[] = []
const missing = new Set<string>()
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
  const recorded = (path: string) =>
    defineComponent(() => {
      const name = path.slice(2)
      page.onLoad(query => log.push(`${name} load ${JSON.stringify(query)}`))
      page.onShow(() => log.push(`${name} show`))
      page.onReady(() => log.push(`${name} ready`))
      page.onHide(() => log.push(`${name} hide`))
      page.onUnload(() => log.push(`${name} unload`))
      return () => h('p', path)
    })
  setUpPhone({
    name: 'Phone',
    routes: ['p/splash', 'p/home', 'p/mine', 'p/list', 'p/form', 'p/gone'].map(path => ({ path, title: path })),
    tabs: ['p/home', 'p/mine'].map(path => ({ path, label: path, icon: '', activeIcon: '' })),
    load: path => (missing.has(path) ? Promise.reject(new Error('offline')) : Promise.resolve(recorded(path))),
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
  history.replaceState(null, '', '#')
})

afterEach(() => unmount())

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
