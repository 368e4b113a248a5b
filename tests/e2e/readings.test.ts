/*
 * Records three blood pressures on one device, deletes the middle one, and follows the change
 * through the hub, the detail page, the record list and a second device. The helpers read the
 * figures of the current page only and poll, because the rows may appear some time after the page
 * does.
 */
import { expect, it } from 'vitest'
import type { BrowserApp } from '../../scripts/browserApp'
import { openSignedIn, pause, tapAfterPause } from './browser'

const number = '13900000005'
const hub = '/pages/health-checkin/health-checkin'
const detail = '/pages/health-checkin/blood-pressure/detail'
const list = '/pages/health-checkin/blood-pressure/record-list'

/**
 * A page marked `inert` can still be in the document, and its rows would be counted too.
 */
const rowsOn = ({ page }: BrowserApp) => page.locator('[data-page]:not([inert]) .m-reading')

const shows = (app: BrowserApp, figures: string[]) =>
  expect.poll(() => rowsOn(app).locator('.m-num').allTextContents()).toEqual(figures)

async function openList(app: BrowserApp) {
  await app.tap('详情')
  await app.on(detail)
  await tapAfterPause(app, '查看记录')
  await app.on(list)
}

it('three blood pressures are judged and found again, and the deleted one is gone on every device', async () => {
  const app = await openSignedIn(number, hub)
  for (const [systolic, diastolic, level] of [
    ['118', '76', '正常'],
    ['148', '94', '1级高血压（轻度）'],
    ['182', '112', '3级高血压（重度）'],
  ] as const) {
    await tapAfterPause(app, '添加数值')
    await app.type('收缩压', systolic)
    await app.type('舒张压', diastolic)
    if (level !== '正常') await tapAfterPause(app, '服药前')
    await tapAfterPause(app, '保存并分析')
    // Of the three readings, this one has a dialog to answer before the success page.
    if (systolic === '182') await app.answer('我知道了')
    await app.on('/pages/health-checkin/success/success')
    expect(await app.page.locator('[data-page]:not([inert]) .m-level').textContent()).toBe(level)
    await tapAfterPause(app, '查看健康数据')
    await app.on(hub)
  }
  // Newest first, the reverse of the order in which they were entered.
  const all = ['182/112', '148/94', '118/76']
  await shows(app, all)
  const second = await openSignedIn(number, hub)
  await shows(second, all)

  await openList(app)
  await shows(app, all)
  await pause(app)
  // `nth` counts from 0, so this is 148/94.
  await rowsOn(app).nth(1).getByText('删除').tap()
  await pause(app)
  await app.answer('删除')
  await app.see('已删除')
  const left = ['182/112', '118/76']
  await shows(app, left)
  await app.tap('返回')
  await app.on(detail)
  await shows(app, left)
  await tapAfterPause(app, '返回')
  await app.on(hub)
  await shows(app, left)

  for (const each of [app, second]) {
    // The wait has to begin before the start, or a quick response would be missed.
    const synced = each.context.waitForEvent('response', response => response.url().endsWith('/health-record/full'))
    await each.start(hub)
    await synced
    await shows(each, left)
    await openList(each)
    await shows(each, left)
  }
})
