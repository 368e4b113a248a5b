/*
 * Fills in the sleep form in a started app with a set clock, then checks the messages and the
 * bodies sent to the server. Time moves by `app.pass`, so a night goes by within a test.
 */
import { expect, it } from 'vitest'
import { zhouMin } from '../../../../server/people'
import { startApp } from '../../../../tests/app'

const page = '/pages/health-checkin/sleep/add'
const clock = '2026-03-12 08:00'

it('records a night once, on the device and on the server, and goes back', async () => {
  const app = await startApp('/pages/health-checkin/health-checkin?tab=sleep', { person: zhouMin, clock })
  await app.tap('记录睡眠')
  await app.type('睡眠时长', '5.5')
  await app.tap('😫 差')
  await app.type('备注', '醒了<b>两次</b>😴')
  await app.tap('保存记录')
  // A second tap must not save again: `toEqual` below accepts exactly one request, with the markup
  // in the notes sent as typed.
  await app.tap('保存')
  await app.see('保存成功')
  await app.pass(1200)

  await app.see('最新睡眠')
  await app.see('睡眠不足')
  expect(app.sentTo('/checkin/sleep/add')).toEqual([
    { duration: 5.5, quality: 'bad', notes: '醒了<b>两次</b>😴', sleep_date: '2026-03-12' },
  ])
})

it('uses the morning’s date when the page was left open overnight', async () => {
  const app = await startApp(page, { person: zhouMin, clock: '2026-03-11 22:30' })
  await app.see('2026-03-11')
  // Nine hours after 22:30 it is 07:30 on the next day. The event then tells the page that it is
  // visible again.
  await app.pass(9 * 3_600_000)
  document.dispatchEvent(new Event('visibilitychange'))
  await app.see('2026-03-12')
  await app.type('睡眠时长', '7')
  await app.tap('保存记录')
  await app.see('保存成功')
  expect(app.sentTo('/checkin/sleep/add')).toMatchObject([{ duration: 7, sleep_date: '2026-03-12' }])
})

it.each([
  ['', '请输入睡眠时长'],
  ['.', '请输入有效时长'],
  ['24.5', '睡眠时长异常（0-24小时）'],
])('refuses %j hours and keeps what was typed', async (hours, reason) => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.type('睡眠时长', hours)
  await app.tap('保存记录')
  await app.see(reason)
  expect((await app.field('睡眠时长')).value).toBe(hours)
  expect(app.sentTo('/checkin/sleep/add')).toEqual([])
})
