/** Prints the app's speed and size beside their budgets: npm run bench -- [--rounds 5] */
import { parseArgs } from 'node:util'
import type { Browser } from 'playwright-core'
import { openBrowser } from './chromium'
import {
  bytesOfStart,
  footprint,
  openAndClose,
  readyForVisits,
  showHome,
  skip,
  slowNetwork,
  slowProcessor,
  startUntil,
  createMeasuredApp,
  useHub,
} from './measure'
import { visitRecords } from './measureRecords'
import { visitStatistics } from './measureStatistics'
import { bytesOfUpdate } from './measureUpdate'
import { serveBuild } from './serveBuild'
import { serveMuchData, type Server } from './serveMuchData'

/**
 * The option stays text and is converted with `Number` where the loops compare it. With 0, or with
 * text that is no number, no round runs and `median` has nothing to choose from.
 */
const { values } = parseArgs({ options: { rounds: { type: 'string', default: '5' } } })

async function coldStart(browser: Browser, address: string): Promise<number> {
  const app = await createMeasuredApp(browser, address)
  // Must be set before the start: `start` calls it on the new window before it loads the app, so
  // the slow network already applies to the first request.
  app.prepare = async session => {
    await session.send('Network.emulateNetworkConditions', slowNetwork)
    await session.send('Emulation.setCPUThrottlingRate', slowProcessor)
  }
  const time = await startUntil(app, skip)
  await app.close()
  return time
}

/**
 * Opens and closes one page 22 times in the same window. The first visit gives `first`, the second
 * gives `later` and `back`, and the other twenty run between two heap readings. A heap that grows
 * from 30,000,000 to 30,400,000 bytes gives a `growth` of 0.4.
 */
async function visits(browser: Browser, address: string) {
  const { app, session } = await readyForVisits(browser, address)
  await session.send('Emulation.setCPUThrottlingRate', slowProcessor)
  const first = await openAndClose(app)
  const second = await openAndClose(app)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  // Read only after two visits, so that what the first visits load and keep doesn't count as
  // growth.
  const before = await footprint(session)
  for (let count = 0; count < 20; count++) await openAndClose(app)
  const after = await footprint(session)
  await app.close()
  return { first: first.open, later: second.open, back: second.close, growth: (after.heap - before.heap) / 1e6 }
}

async function home(browser: Browser, address: string) {
  const { app } = await readyForVisits(browser, address)
  // `showHome` starts the app twice, each time in a new window, and the throttling is sent to a
  // window's own session. Sent once to the session of `readyForVisits`, it would miss both
  // windows.
  app.prepare = async session => void (await session.send('Emulation.setCPUThrottlingRate', slowProcessor))
  const times = await showHome(app)
  await app.close()
  return times
}

/**
 * `useHub` stays in the window that `readyForVisits` opened, so throttling its session once is
 * enough here.
 */
async function hub(browser: Browser, address: string) {
  const { app, session } = await readyForVisits(browser, address)
  await session.send('Emulation.setCPUThrottlingRate', slowProcessor)
  const times = await useHub(app)
  await app.close()
  return times
}

/**
 * The awaits run one after another, so these measurements don't compete for the processor. Their
 * results merge into one flat object whose keys `middle` looks up; a key returned by two of them
 * would keep only the later value.
 */
const measureRound = async (browser: Browser, address: string) => ({
  start: await coldStart(browser, address),
  ...(await visits(browser, address)),
  ...(await home(browser, address)),
  ...(await hub(browser, address)),
})

/**
 * For an even count this is the upper of the two middle values: 90, 100, 120 and 200 give 120. An
 * empty list gives NaN. The list passed in keeps its order, as `toSorted` returns a copy.
 */
function median(numbers: number[]): number {
  const sorted = numbers.toSorted((a, b) => a - b)
  return sorted[Math.floor(sorted.length / 2)] ?? NaN
}

type Row = [what: string, budget: number, measured: number]

const visitMuchData = async (browser: Browser, server: Server) => ({
  ...(await visitStatistics(browser, server)),
  ...(await visitRecords(browser, server)),
})

async function muchDataRows(browser: Browser): Promise<Row[]> {
  const server = await serveMuchData()
  const rounds: Awaited<ReturnType<typeof visitMuchData>>[] = []
  try {
    for (let round = 0; round < Number(values.rounds); round++) rounds.push(await visitMuchData(browser, server))
  } finally {
    // The rows below need only the collected times, so the server can go first, and it also closes
    // when a visit fails.
    await server.close()
  }
  // Takes the median of each page over the rounds, then the largest of these, and names its page
  // in the row. Medians of 180 and 230 for two pages give the second page with 230. The page names
  // come from the first round, so later rounds must visit the same pages.
  function slowest(what: string, budget: number, kind: 'opening' | 'switching' | 'records' | 'diseases'): Row {
    const pages = Object.keys(rounds[0]?.[kind] ?? {})
    const times = pages.map(page => median(rounds.map(round => round[kind][page] ?? NaN)))
    const longest = Math.max(...times)
    return [`${what} (${pages[times.indexOf(longest)]}), ms`, budget, longest]
  }
  return [
    slowest('with 2,000 weights, the slowest list, trend, detail or comparison', 250, 'opening'),
    slowest('the slowest change of the period', 100, 'switching'),
    ['the longest frame with 100 readings a second from the scale, ms', 50, median(rounds.map(({ frame }) => frame))],
    slowest('with 100 records and 50 attachments, the slowest page of the medical record', 250, 'records'),
    slowest('the slowest page of a chronic disease', 250, 'diseases'),
  ]
}

const server = await serveBuild()
const browser = await openBrowser()
try {
  const rounds: Awaited<ReturnType<typeof measureRound>>[] = []
  for (let round = 0; round < Number(values.rounds); round++) rounds.push(await measureRound(browser, server.address))
  const middle = (name: keyof (typeof rounds)[number]) => median(rounds.map(round => round[name]))
  // Each value must be in the unit that ends its text: bytes are divided by 1000 for KB, and a
  // layout shift of 0.02 is shown as 2 %.
  const rows: Row[] = [
    [
      'scripts and styles of the splash page and the home tab’s first screen, KB',
      75,
      (await bytesOfStart(browser, server.address)) / 1000,
    ],
    ['download of an update that changes one character of a page, KB', 30, (await bytesOfUpdate(browser)) / 1000],
    ['cold start until "跳过" can be tapped, ms', 1100, middle('start')],
    ['from a tap until the new page is painted, first time, ms', 250, middle('first')],
    ['the same, later, ms', 120, middle('later')],
    ['from a tap on "返回" until the page below is painted, ms', 100, middle('back')],
    ['the home tab with a year of data, until it is filled, ms', 200, middle('filled')],
    ['its layout shift when the server has responded, % of the screen', 0, middle('shift') * 100],
    ['the check-in hub with a year of data, until its first tab is painted, ms', 200, middle('open')],
    ['from a tap on another of its tabs until that is painted, ms', 100, middle('tab')],
    ['from a tap on the month before until that is painted, ms', 100, middle('month')],
    ['memory after twenty pages opened and closed, MB more', 0.5, middle('growth')],
    ...(await muchDataRows(browser)),
  ]
  // Prints a Markdown table with one decimal, so 12.34 becomes 12.3. A value over its budget is
  // printed like the others and doesn't fail the run.
  console.log('| | budget | measured |\n|---|---|---|')
  for (const [what, budget, measured] of rows)
    console.log(`| ${what} | ${budget} | ${Math.round(measured * 10) / 10} |`)
} finally {
  await browser.close()
  await server.close()
}
