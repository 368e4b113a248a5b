import type { Browser } from 'playwright-core'
import type { BrowserApp } from './browserApp'
import { longestFrame, openToPaint, tapToPaint } from './measure'
import { readingTime, signInSlowed, type Server } from './serveMuchData'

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

/** In milliseconds, by page: opening it, and its slowest change of the period. */
export async function visitStatistics(browser: Browser, server: Server) {
  const { app, session } = await signInSlowed(browser, server)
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
