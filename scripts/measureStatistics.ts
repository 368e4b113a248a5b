import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import type { Browser } from 'playwright-core'
import { runnerImport } from 'vite'
import type { BrowserApp } from './browserApp'
import { archiveArrives, createMeasuredApp, longestFrame, openToPaint, slowProcessor, tapToPaint } from './measure'
import { serve } from './serveBuild'

/** Serves the build to somebody with 2,000 weights, 500 scale records and a year of readings. */
export async function serveManyWeights() {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'))
  const dataFile = join(folder, 'back-end.json')
  // The back end finds its subjects with Vite's help.
  const { module } = await runnerImport<typeof import('./manyWeights')>('./scripts/manyWeights.ts', {
    resolve: { alias: { '@': resolve('src') } },
  })
  const weights = module.writeManyWeights(dataFile)
  const server = await serve('.', { DATA_FILE: dataFile })
  const close = () => server.close().finally(() => rmSync(folder, { recursive: true }))
  return { address: server.address, weights, close }
}

type Server = Awaited<ReturnType<typeof serveManyWeights>>

/** One archive holds only the newest weights, but a device collects them all over the years. */
async function signInWithAllWeights(app: BrowserApp, { weights }: Server) {
  await app.context.route('**/health-record/full', async route => {
    const json = await (await route.fetch()).json()
    json.data.vitals.weight.recent = weights
    await route.fulfill({ json })
  })
  await app.start('/pages/login/login')
  const archive = archiveArrives(app)
  await app.signIn('13800000001')
  await archive
  await app.context.unrouteAll({ behavior: 'wait' })
}

/** Without a text to tap, the page is opened by its address. */
type Visit = readonly [tap: string, page: string, hasPeriods?: boolean]

/** From each tab of the hub, one page after the other. */
const tours: Record<string, Visit[]> = {
  'blood-pressure': [
    ['详情', 'detail', true],
    ['查看记录', 'record-list'],
    ['', 'abnormal-detail'],
  ],
  'blood-sugar': [
    ['详情', 'detail', true],
    ['数据对比', 'compare', true],
  ],
  'blood-lipid': [
    ['详情', 'detail', true],
    ['', 'compare', true],
  ],
  weight: [
    ['详情', 'detail'],
    ['体重数据对比', 'compare'],
    ['查看体重记录', 'list'],
    ['查看详情', 'report'],
    ['查看历史趋势', 'trend', true],
    ['', 'compare-setting'],
  ],
}

/** The time that a person takes to read a page before the next tap. */
const readingTime = 1500

/** In milliseconds, by page: opening it, and its slowest change of the period. */
export async function visitStatistics(browser: Browser, server: Server) {
  const app = await createMeasuredApp(browser, server.address)
  await signInWithAllWeights(app, server)
  const session = await app.context.newCDPSession(app.page)
  await session.send('Emulation.setCPUThrottlingRate', slowProcessor)
  const opening: Record<string, number> = {}
  const switching: Record<string, number> = {}
  for (const [tab, visits] of Object.entries(tours)) {
    await app.open(`/pages/health-checkin/health-checkin?tab=${tab}`)
    await app.page.waitForTimeout(readingTime)
    for (const [tap, name, hasPeriods] of visits) {
      const path = `pages/health-checkin/${tab}/${name}`
      const page = `[data-page="${path}"]:not([inert])`
      const content = `${page} .m-main > :first-child:not([aria-busy])`
      const button = app.page.locator('[data-page]:not([inert])').getByRole('button', { name: tap }).first()
      opening[`${tab}/${name}`] = await (tap ? tapToPaint(app, button, content) : openToPaint(app, `/${path}`, content))
      await app.page.waitForTimeout(readingTime)
      if (hasPeriods) switching[`${tab}/${name}`] = await slowestPeriod(app, page)
    }
  }
  // Otherwise the garbage of the pages before is collected during the weighing.
  await session.send('HeapProfiler.collectGarbage')
  const frame = await weighFast(app)
  await app.close()
  return { opening, switching, frame }
}

async function slowestPeriod(app: BrowserApp, page: string): Promise<number> {
  const times: number[] = []
  for (const place of [4, 3, 2]) {
    const tab = app.page.locator(`${page} .m-card [role="tab"]:nth-child(${place})`)
    times.push(await tapToPaint(app, tab, `${page} .m-card [aria-selected="true"]:nth-child(${place})`))
  }
  return Math.max(...times)
}

/** The longest time between two frames while the scale sends a hundred readings a second. */
async function weighFast(app: BrowserApp): Promise<number> {
  await app.page.evaluate(() => sessionStorage.setItem('simulatedScale', '{"framesPerSecond":100,"lockAfter":null}'))
  await app.open('/pages/scale-mgmt/weigh/weigh')
  await app.tap('连接')
  await app.see('请光脚站上秤面')
  return longestFrame(app, 4000)
}
