import type { Browser, CDPSession, Locator } from 'playwright-core'
import { BrowserApp } from './browserApp'

export const skip = '[data-page="pages/splash/splash"] button'
const home = '[data-page="pages/index/index"] .page-body > *'

export const slowProcessor = { rate: 4 }

export const slowNetwork = {
  offline: false,
  latency: 150,
  downloadThroughput: 1.6e6 / 8,
  uploadThroughput: 1.6e6 / 8,
}

/** Defined by probe.js. */
interface Probe {
  painted: (selector: string) => Promise<number>
  afterTap: (selector: string) => Promise<number>
  shift: () => number
  longestFrame: (ms: number) => Promise<number>
  atStart: Promise<number>
}
declare const probe: Probe

/** An app whose windows can report when something was painted. */
export async function createMeasuredApp(browser: Browser, baseURL: string): Promise<BrowserApp> {
  const app = await BrowserApp.create(browser, { baseURL, serviceWorkers: 'block' })
  await app.context.addInitScript({ path: 'scripts/probe.js' })
  return app
}

/** Starts the app and returns when the element was first painted. It is timed in the window, as this process may lag. */
export async function startUntil(app: BrowserApp, selector: string, address = ''): Promise<number> {
  await app.context.addInitScript(wanted => void (probe.atStart = probe.painted(wanted)), selector)
  await app.start(address)
  return app.page.evaluate(() => probe.atStart)
}

/** Milliseconds from the end of a tap until the element is painted. */
export async function tapToPaint(app: BrowserApp, target: string | Locator, selector: string): Promise<number> {
  const time = app.page.evaluate(wanted => probe.afterTap(wanted), selector)
  await (typeof target === 'string' ? app.tap(target) : target.tap())
  return time
}

/** The same from a change of the address. */
export const openToPaint = ({ page }: BrowserApp, address: string, selector: string) =>
  page.evaluate(
    async wanted => {
      const start = performance.now()
      location.hash = wanted.address
      return (await probe.painted(wanted.selector)) - start
    },
    { address, selector },
  )

export const longestFrame = ({ page }: BrowserApp, ms: number) => page.evaluate(span => probe.longestFrame(span), ms)

/** The scripts and styles that were downloaded by that moment, with their compressed sizes. */
const filesUntil = ({ page }: BrowserApp, moment: number) =>
  page.evaluate(
    end =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name, responseEnd }) => /\.(js|css)$/.test(name) && responseEnd <= end)
        .map(({ name, transferSize }) => [name, transferSize] as const),
    moment,
  )

/** Bytes of scripts and styles that the splash page and the home tab's first screen need. */
export async function bytesOfStart(browser: Browser, baseURL: string): Promise<number> {
  const files = new Map<string, number>()
  for (const [address, selector] of [
    ['', skip],
    ['/pages/index/index', home],
  ] as const) {
    const app = await createMeasuredApp(browser, baseURL)
    // With this latency, prefetched files arrive long after the first paint, even on a busy machine.
    const network = { ...slowNetwork, latency: 1000 }
    app.prepare = async session => void (await session.send('Network.emulateNetworkConditions', network))
    const painted = await startUntil(app, selector, address)
    for (const [name, size] of await filesUntil(app, painted)) files.set(name, size)
    await app.close()
  }
  return [...files.values()].reduce((sum, size) => sum + size, 0)
}

interface Footprint {
  heap: number
  nodes: number
  listeners: number
}

/** The app's memory use after garbage collection. */
export async function footprint(session: CDPSession): Promise<Footprint> {
  for (let round = 0; round < 3; round++) await session.send('HeapProfiler.collectGarbage')
  const { usedSize } = await session.send('Runtime.getHeapUsage')
  const { nodes, jsEventListeners } = await session.send('Memory.getDOMCounters')
  return { heap: usedSize, nodes, listeners: jsEventListeners }
}

/** A page, a text on it that opens another page, and selectors for both. */
const visit = {
  from: '/pages/search/search',
  tap: '三餐怎么吃更健康？',
  to: '[data-page="pages/more/hemiao/hemiao"]:not([inert]) .page-body > *',
  back: '[data-page="pages/search/search"]:not([inert]) .page-body > *',
}

/** Resolves when the server's archive has arrived and the app has had time to merge it. Call it before the request. */
export async function archiveArrives({ context }: BrowserApp) {
  const response = await context.waitForEvent('response', response => response.url().endsWith('/health-record/full'))
  await response.finished()
  await new Promise(resolve => setTimeout(resolve, 1000))
}

/** A signed-in app with a year of data, on the page where the visits begin. */
export async function readyForVisits(browser: Browser, baseURL: string) {
  const app = await createMeasuredApp(browser, baseURL)
  await app.start('/pages/login/login')
  const archive = archiveArrives(app)
  await app.signIn('13800000001')
  await archive
  await app.open(visit.from)
  return { app, session: await app.context.newCDPSession(app.page) }
}

/** The home tab of somebody with a year of data: from a tap until it is filled; its layout shift at a start. */
export async function showHome(app: BrowserApp) {
  const figure = '[data-page="pages/index/index"] .m-num[data-size="xl"]'
  await app.start(visit.from)
  await app.page.waitForLoadState('networkidle')
  const filled = await tapToPaint(app, '返回', figure)

  const archive = archiveArrives(app)
  await startUntil(app, figure, '/pages/index/index')
  const before = await app.page.evaluate(() => probe.shift())
  await archive
  return { filled, shift: (await app.page.evaluate(() => probe.shift())) - before }
}

const hub = '/pages/health-checkin/health-checkin'

/** The check-in hub of somebody with a year of data: the time to open it, to switch the tab and to change the month. */
export async function useHub(app: BrowserApp) {
  const open = await openToPaint(app, hub, `[data-page="${hub.slice(1)}"] .m-figure > .m-num:not([data-size])`)
  const tab = await tapToPaint(app, '睡眠', '[role="tab"][aria-selected="true"]:nth-child(8)')
  await app.tap('展开')
  const month = await tapToPaint(app, '‹', '.m-month')
  return { open, tab, month }
}

export async function openAndClose(app: BrowserApp): Promise<{ open: number; close: number }> {
  const open = await tapToPaint(app, visit.tap, visit.to)
  const close = await tapToPaint(app, '返回', visit.back)
  return { open, close }
}
