/*
 * Drives the whole app through the import of lab reports: it starts on a page as a given person at
 * a fixed time, acts on visible texts, and then looks at the screen and at the requests sent. A
 * request that must not happen is checked as strictly as one that must.
 */
import { expect, it } from 'vitest'
import { pageAddress } from '@/kit/address'
import { newcomer, zhouMin } from '../../../../../server/people'
import { startApp } from '../../../../../tests/app'

const hub = '/pages/health-checkin/health-checkin'
const clock = '2026-03-12 08:00'
const importPath = '/health-record/attachment/lab-import'
const suggestPath = '/health-record/attachment/lab-suggest'

const isTicked = (tick: Element) => tick.closest('[role=checkbox]')?.getAttribute('aria-checked') === 'true'

// The typed `x6.2.5` has to arrive as 6.25. Tapping the high-density value unticks it, so no such
// value is among those sent. The low-density value starts unticked and gets its tick from typing.
it('opens a pending report by itself and imports what was ticked and corrected, once', async () => {
  const app = await startApp(`${hub}?labimport=1&tab=sleep`, { person: zhouMin, clock })
  await app.see('市第一人民医院 · 体检中心')
  await app.type('总胆固醇', 'x6.2.5')
  await app.see('升高')
  await app.tap('导入高密度脂蛋白')
  expect(isTicked(await app.see('导入低密度脂蛋白'))).toBe(false)
  await app.type('低密度脂蛋白', '3.5')
  expect(isTicked(await app.see('导入低密度脂蛋白'))).toBe(true)
  const button = await app.see('导入打卡')
  await app.tap('导入打卡')
  // Clicks the same button again before the import has been seen to finish. The list of one
  // request expected below fails if this click sends a second.
  button.closest('button')?.click()

  await app.see('已导入打卡')
  await app.gone('请对照纸质报告')
  await app.see('测量时间：2026-03-09')
  await app.see('6.25')
  expect(app.sentTo(importPath)).toMatchObject([{ date: '2026-03-09', values: { tc: 6.25, tg: 1.6, ldl: 3.5 } }])
  await app.see('识别到 1 项指标')
})

it('keeps what was typed when the import fails, and when the sheet is closed', async () => {
  const app = await startApp(`${hub}?tab=blood-lipid`, { person: zhouMin, clock })
  app.fail(importPath, 'error')
  await app.tap('去导入')
  await app.type('甘油三酯', '2.4')
  await app.tap('导入打卡')
  await app.see('导入失败')
  expect((await app.field('甘油三酯')).value).toBe('2.4')
  await app.tap('关闭')
  await app.gone('请对照纸质报告')
  await app.tap('去导入')
  expect((await app.field('甘油三酯')).value).toBe('2.4')
})

// The report still has the upper pressure, but a pair without its lower part counts as no value.
// Nothing is left to import, so a hint appears and no request goes out.
it('does not send half a blood pressure', async () => {
  const app = await startApp(hub, { person: zhouMin, clock })
  await app.tap('去导入')
  await app.type('舒张压', '')
  await app.see('数值待核对')
  await app.tap('导入打卡')
  await app.see('请勾选并填写至少一项')
  expect(app.sentTo(importPath)).toEqual([])
})

// The newcomer has no reports, so the search asks for each kind in turn and stays on the last, the
// weights. Choosing another tab afterwards must work and not be undone by the search.
it('looks for a pending report from tab to tab and ends at the weights', async () => {
  const app = await startApp('/pages/index/index', { person: newcomer, clock })
  // The archive has loaded, so the hub won't read its entries and request the reports again.
  await app.pass(1000)
  const { navigateTo } = await import('@/kit/navigator')
  await navigateTo(pageAddress(hub, { labimport: 1 }))
  await app.see('暂无体重记录')
  // The kind is what follows the first `=` in the path of the request.
  const asked = app.sent.filter(({ path }) => path.startsWith(suggestPath))
  expect(asked.map(({ path }) => path.split('=')[1])).toEqual([
    'blood-lipid',
    'blood-sugar',
    'blood-pressure',
    'weight',
  ])
  await app.tap('血脂')
  await app.see('暂无血脂记录')
})

// While requests fail, going back to the lipids must not leave the blood pressure's report on
// screen. Once they work again, the report put off at the start is offered again with its 3
// values.
it('shows no report under a tab that it was not offered for', async () => {
  const app = await startApp(`${hub}?tab=blood-lipid`, { person: zhouMin, clock })
  await app.tap('暂不导入')
  await app.gone('识别到')
  await app.tap('血压')
  await app.see('识别到 1 项指标')
  app.fail(suggestPath, 'error')
  await app.tap('血脂')
  await app.gone('识别到')
  app.fail(suggestPath)
  await app.tap('血压')
  await app.tap('血脂')
  await app.see('识别到 3 项指标')
})
