/** Prints what the app's speed and size may be, and what they are now: npm run bench -- [--rounds 5] */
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
  startUntil,
  takeMeasuredPhone,
  useHub,
} from './measure'
import { serveBuild } from './serveBuild'

const { values } = parseArgs({ options: { rounds: { type: 'string', default: '5' } } })

const slowProcessor = { rate: 4 }

async function coldStart(browser: Browser, address: string): Promise<number> {
  const phone = await takeMeasuredPhone(browser, address)
  phone.prepare = async session => {
    await session.send('Network.emulateNetworkConditions', slowNetwork)
    await session.send('Emulation.setCPUThrottlingRate', slowProcessor)
  }
  const time = await startUntil(phone, skip)
  await phone.close()
  return time
}

async function visits(browser: Browser, address: string) {
  const { phone, session } = await readyForVisits(browser, address)
  await session.send('Emulation.setCPUThrottlingRate', slowProcessor)
  const first = await openAndClose(phone)
  const second = await openAndClose(phone)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  const before = await footprint(session)
  for (let count = 0; count < 20; count++) await openAndClose(phone)
  const after = await footprint(session)
  await phone.close()
  return { first: first.open, later: second.open, back: second.close, growth: (after.heap - before.heap) / 1e6 }
}

async function home(browser: Browser, address: string) {
  const { phone } = await readyForVisits(browser, address)
  phone.prepare = async session => void (await session.send('Emulation.setCPUThrottlingRate', slowProcessor))
  const times = await showHome(phone)
  await phone.close()
  return times
}

async function hub(browser: Browser, address: string) {
  const { phone, session } = await readyForVisits(browser, address)
  await session.send('Emulation.setCPUThrottlingRate', slowProcessor)
  const times = await useHub(phone)
  await phone.close()
  return times
}

const measureRound = async (browser: Browser, address: string) => ({
  start: await coldStart(browser, address),
  ...(await visits(browser, address)),
  ...(await home(browser, address)),
  ...(await hub(browser, address)),
})

function median(numbers: number[]): number {
  const sorted = numbers.toSorted((a, b) => a - b)
  return sorted[Math.floor(sorted.length / 2)] ?? NaN
}

const server = await serveBuild()
const browser = await openBrowser()
try {
  const rounds: Awaited<ReturnType<typeof measureRound>>[] = []
  for (let round = 0; round < Number(values.rounds); round++) rounds.push(await measureRound(browser, server.address))
  const middle = (name: keyof (typeof rounds)[number]) => median(rounds.map(round => round[name]))
  const rows: [what: string, budget: number, measured: number][] = [
    [
      'scripts and styles of the splash page and the home tab’s first screen, KB',
      75,
      (await bytesOfStart(browser, server.address)) / 1000,
    ],
    ['cold start until "跳过" can be tapped, ms', 1100, middle('start')],
    ['from a tap until the new page is painted, first time, ms', 250, middle('first')],
    ['the same, later, ms', 120, middle('later')],
    ['from the way back until the page below is painted, ms', 100, middle('back')],
    ['the home tab with a year of data, until it is filled, ms', 200, middle('filled')],
    ['what jumps on it when the server has answered, % of the screen', 0, middle('shift') * 100],
    ['the check-in hub with a year of data, until its first tab is painted, ms', 200, middle('open')],
    ['from a tap on another of its tabs until that is painted, ms', 100, middle('tab')],
    ['from a tap on the month before until that is painted, ms', 100, middle('month')],
    ['memory after twenty pages opened and closed, MB more', 0.5, middle('growth')],
  ]
  console.log('| | budget | measured |\n|---|---|---|')
  for (const [what, budget, measured] of rows)
    console.log(`| ${what} | ${budget} | ${Math.round(measured * 10) / 10} |`)
} finally {
  await browser.close()
  await server.close()
}
