/*
 * Checks that the trend pages show the rows of the chosen range and nothing else. A fixed clock
 * and dated check-ins decide which reading falls into which tab, so a row on the screen tells
 * which range was drawn. The tests then delay or fail single requests while switching tabs.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../../../server/people'
import type { Store } from '../../../../server/store'
import { addCheckin } from '../../../../server/subjects/checkins'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

/**
 * Counted back from here, 9 March is within the week, 20 February (18 days) within the month and
 * 10 January (59 days) within the quarter.
 */
const clock = '2026-03-10 15:00'

function person(store: Store) {
  const owner = newcomer(store)
  addCheckin(store, owner, 'blood-pressure', { systolic: 170, diastolic: 100, measure_time: '2026-01-10' })
  addCheckin(store, owner, 'blood-pressure', { systolic: 150, diastolic: 90, measure_time: '2026-02-20' })
  addCheckin(store, owner, 'blood-pressure', { systolic: 110, diastolic: 70, measure_time: '2026-03-09' })
  addCheckin(store, owner, 'blood-lipid', { total_cholesterol: 6.3, hdl: 1.2, measure_date: '2026-01-10' })
  addCheckin(store, owner, 'blood-lipid', { ldl: 2.85, measure_date: '2026-03-09' })
  return owner
}

it("never shows one range's readings under another range's tab", async () => {
  const app = await startApp('/pages/hypertension/hypertension-trend/hypertension-trend', { person, clock })
  const records = `/hypertension/records/${encodeURIComponent(app.person.openid)}?range=`
  await app.see('150/90')

  // The quarter's answer is kept until the week is on screen, so it arrives after the user has
  // moved on and has to be dropped.
  const releaseQuarter = app.holdBack(`${records}90d`)
  await app.tap('季')
  expect(readScreen()).not.toContain('150/90')
  await app.tap('周')
  await app.see('110/70')
  releaseQuarter()
  // Gives the late answer time to be drawn. Checked at once, the next line would pass too early.
  await app.pass(500)
  expect(readScreen()).not.toContain('170/100')

  app.fail(`${records}1y`, 'error')
  await app.tap('年')
  await app.see('网络异常')
  expect(readScreen()).not.toMatch(/110\/70|暂无/)
})

it('lists the measured lipids of the chosen range, oldest first, also when a reload fails', async () => {
  const app = await startApp('/pages/hyperlipidemia/hyperlipidemia-trend/hyperlipidemia-trend', { person, clock })
  await app.see('2.85')
  expect(readScreen()).not.toContain('2026-01-10')
  app.fail('/checkin/blood-lipid', 'error')
  await app.tap('季')
  await app.see('网络异常')
  // January appears although the reload failed, so the rows come from readings that were already
  // loaded. Each row lists only the lipids that were measured that day.
  expect(readScreen()).toContain('TC | 6.3 | 升高 | HDL | 1.2 | 2026-01-10 | LDL | 2.85 | 2026-03-09')
})
