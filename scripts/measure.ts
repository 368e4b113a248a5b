import type { Browser, CDPSession } from 'playwright-core'
import { BrowserApp } from './browserApp'

export const skip = '[data-page="pages/splash/splash"] button'
const home = '[data-page="pages/index/index"] .page-body > *'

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
  atStart: Promise<number>
}
declare const probe: Probe

/** A phone whose windows tell when something was painted. */
export async function takeMeasuredPhone(browser: Browser, baseURL: string): Promise<BrowserApp> {
  const phone = await BrowserApp.take(browser, { baseURL, serviceWorkers: 'block' })
  await phone.context.addInitScript({ path: 'scripts/probe.js' })
  return phone
}

/** Starts the app and tells when this was first painted. The window itself watches: a busy machine may ask late. */
export async function startUntil(phone: BrowserApp, selector: string, address = ''): Promise<number> {
  await phone.context.addInitScript(wanted => void (probe.atStart = probe.painted(wanted)), selector)
  await phone.start(address)
  return phone.page.evaluate(() => probe.atStart)
}

/** Milliseconds from the finger's leaving until what it called for is painted. */
async function tapToPaint(phone: BrowserApp, text: string, selector: string): Promise<number> {
  const time = phone.page.evaluate(wanted => probe.afterTap(wanted), selector)
  await phone.tap(text)
  return time
}

/** Scripts and styles that had come over the wire by then, with their packed sizes. */
const filesUntil = ({ page }: BrowserApp, moment: number) =>
  page.evaluate(
    end =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name, responseEnd }) => /\.(js|css)$/.test(name) && responseEnd <= end)
        .map(({ name, transferSize }) => [name, transferSize] as const),
    moment,
  )

/** Bytes of scripts and styles until the splash page can be left, and what the home tab's first screen needs beside. */
export async function bytesOfStart(browser: Browser, baseURL: string): Promise<number> {
  const files = new Map<string, number>()
  for (const [address, selector] of [
    ['', skip],
    ['/pages/index/index', home],
  ] as const) {
    const phone = await takeMeasuredPhone(browser, baseURL)
    // What follows behind the first screen comes long after it then, on a busy machine too.
    const network = { ...slowNetwork, latency: 1000 }
    phone.prepare = async session => void (await session.send('Network.emulateNetworkConditions', network))
    const painted = await startUntil(phone, selector, address)
    for (const [name, size] of await filesUntil(phone, painted)) files.set(name, size)
    await phone.close()
  }
  return [...files.values()].reduce((sum, size) => sum + size, 0)
}

interface Footprint {
  heap: number
  nodes: number
  listeners: number
}

/** What the app holds once everything unused is thrown away. */
export async function footprint(session: CDPSession): Promise<Footprint> {
  for (let round = 0; round < 3; round++) await session.send('HeapProfiler.collectGarbage')
  const { usedSize } = await session.send('Runtime.getHeapUsage')
  const { nodes, jsEventListeners } = await session.send('Memory.getDOMCounters')
  return { heap: usedSize, nodes, listeners: jsEventListeners }
}

/** A page, a text on it that opens another one, and that one. */
const visit = {
  from: '/pages/search/search',
  tap: '三餐怎么吃更健康？',
  to: '[data-page="pages/more/hemiao/hemiao"]:not([inert]) .page-body > *',
  back: '[data-page="pages/search/search"]:not([inert]) .page-body > *',
}

/** Resolves when the server's archive has come and the app has had time to take it over. Call it before what asks. */
async function archiveArrives({ context }: BrowserApp) {
  const reply = await context.waitForEvent('response', answer => answer.url().endsWith('/health-record/full'))
  await reply.finished()
  await new Promise(resolve => setTimeout(resolve, 1000))
}

/** A signed-in phone with a year of data, on the page that the visits begin at. */
export async function readyForVisits(browser: Browser, baseURL: string) {
  const phone = await takeMeasuredPhone(browser, baseURL)
  await phone.start('/pages/login/login')
  const archive = archiveArrives(phone)
  await phone.signIn('13800000001')
  await archive
  await phone.open(visit.from)
  return { phone, session: await phone.context.newCDPSession(phone.page) }
}

/** The home tab of somebody with a year of data: from a tap until it is filled; what jumps on it at a start. */
export async function showHome(phone: BrowserApp) {
  const figure = '[data-page="pages/index/index"] .m-num[data-size="xl"]'
  await phone.start(visit.from)
  await phone.page.waitForLoadState('networkidle')
  const filled = await tapToPaint(phone, '返回', figure)

  const archive = archiveArrives(phone)
  await startUntil(phone, figure, '/pages/index/index')
  const before = await phone.page.evaluate(() => probe.shift())
  await archive
  return { filled, shift: (await phone.page.evaluate(() => probe.shift())) - before }
}

const hub = '/pages/health-checkin/health-checkin'

/** The check-in hub of somebody with a year of data: until its first tab stands there, and after a tap on it. */
export async function useHub(phone: BrowserApp) {
  const open = await phone.page.evaluate(async address => {
    const start = performance.now()
    location.hash = address
    return (await probe.painted(`[data-page="${address.slice(1)}"] .m-figure > .m-num:not([data-size])`)) - start
  }, hub)
  const tab = await tapToPaint(phone, '睡眠', '[role="tab"][aria-selected="true"]:nth-child(8)')
  await phone.tap('展开')
  const month = await tapToPaint(phone, '‹', '.m-month')
  return { open, tab, month }
}

export async function openAndClose(phone: BrowserApp): Promise<{ open: number; close: number }> {
  const open = await tapToPaint(phone, visit.tap, visit.to)
  const close = await tapToPaint(phone, '返回', visit.back)
  return { open, close }
}
