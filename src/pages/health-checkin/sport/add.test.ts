/*
 * Records sports through the form of a started app and checks the calories, which are minutes
 * times the sport's rate. One test starts at the hub and restarts there; the others open the form
 * directly.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../../../server/people'
import { startApp } from '../../../../tests/app'

const page = '/pages/health-checkin/sport/add'
const hub = '/pages/health-checkin/health-checkin?tab=sport'
const clock = '2026-03-12 18:05'

it('records a walk in three taps, once, and keeps it when the app is killed during the toast', async () => {
  const app = await startApp(hub, { person: newcomer, clock })
  await app.tap('+ 运动记录')
  await app.tap('🚶快走')
  await app.tap('30分钟')
  await app.see('预计消耗 180 千卡')
  await app.tap('保存记录')
  await app.tap('保存')
  await app.see('保存成功')

  await app.restart(hub)
  await app.see('今日运动')
  await app.see('30分钟 · 18:05')
  await app.see('2026-03-12 18:05')
  expect(app.sentTo('/checkin/exercise/add')).toEqual([
    { exercise_type: '快走', duration: 30, calories: 180, exercise_date: '2026-03-12' },
  ])
})

// Strolling burns 4 a minute, so 600 minutes give 2400. "45." and full-width digits both count as
// 45, giving 180. Rows without calories are refused.
it.each<[string, string, number?]>([
  ['600', '保存成功', 2400],
  ['45.', '保存成功', 180],
  ['４５', '保存成功', 180],
  ['601', '请输入有效运动时长（1-600分钟）'],
  ['', '请输入有效运动时长（1-600分钟）'],
  ['-30', '请输入有效运动时长（1-600分钟）'],
  ['半小时', '请输入有效运动时长（1-600分钟）'],
])('for %j minutes of strolling shows %s', async (minutes, message, calories) => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.type('运动时长', minutes)
  // The missing sport is reported first, even when the minutes are invalid too.
  await app.tap('保存记录')
  await app.see('请选择运动类型')
  await app.tap('🚶‍♀️散步')
  await app.tap('保存记录')
  await app.see(message)
  if (!calories) expect((await app.field('运动时长')).value).toBe(minutes)
  expect(app.sentTo('/checkin/exercise/add')).toMatchObject(calories ? [{ calories }] : [])
})
