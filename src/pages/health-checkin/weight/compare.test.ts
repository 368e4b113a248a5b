/*
 * Checks which two weights the comparison page shows, and what it says of them. The weights are
 * put on the server before the app starts, and `start` lets them and the height reach the device
 * before it opens the page under test. `compared` then condenses the screen to one line with both
 * sides and the days between them.
 */
import { expect, it } from 'vitest'
import { createPerson } from '../../../../server/accounts'
import { addCheckin } from '../../../../server/subjects/checkins'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

const comparison = '/pages/health-checkin/weight/compare'
const settings = '/pages/health-checkin/weight/compare-setting'

type Row = [day: string, weight: number, uploaded: string]

/** Those that were uploaded on a later day have no time of day. */
const rows: Row[] = [
  ['2026-02-10', 70, '2026-02-10 07:00'],
  ['2026-03-03', 69, '2026-03-04 08:00'],
  ['2026-03-03', 71, '2026-03-04 09:00'],
  ['2026-03-03', 69.5, '2026-03-04 10:00'],
  ['2026-03-10', 68.8, '2026-03-10 07:00'],
  ['2026-03-11', 68.5, '2026-03-11 19:00'],
]

/** Starts at the home tab, which brings the height to the device. */
async function start(page: string, weights = rows, profile: { height?: number } = { height: 170 }) {
  const app = await startApp('/pages/index/index', {
    clock: '2026-03-12 08:00',
    person(store) {
      const person = createPerson(store, '13900000001', profile)
      for (const [measure_date, weight, uploaded] of weights)
        addCheckin(store, person, 'weight', { weight, measure_date }, new Date(uploaded))
      return person
    },
  })
  await app.pass(3000)
  await app.restart(page)
  return app
}

async function compared(app: Awaited<ReturnType<typeof start>>) {
  await app.see('对比小结')
  // Takes what stands between the button and the interval. Without a match the result begins with
  // "undefined", so the comparison fails.
  const sides = /取消对比 (.*) 间隔/.exec(readScreen().replaceAll(' | ', ' '))?.[1]
  return `${sides} ${(await app.see('间隔 ')).textContent.trim()}`
}

it('compares the oldest weight with the newest', async () => {
  const app = await start(comparison)
  // Calendar days count, not hours: from 07:00 to 19:00 it is 29 and a half days, shown as 29.
  expect(await compared(app)).toBe('70.00 kg 2026-02-10 07:00 68.50 kg 2026-03-11 19:00 间隔 29 天')
  await app.see('现在BMI已经在正常范围啦')
  expect(readScreen()).toContain('体重 | ↓ 1.50kg | 70.00 | kg | 偏重 | 68.50 | kg | 正常')
  // The BMI is rounded before subtracting: 24.22 and 23.70 become 24.2 and 23.7, hence 0.50 and
  // not 0.52.
  expect(readScreen()).toContain('BMI | ↓ 0.50 | 24.20 | 偏重 | 23.70 | 正常')
})

it.each([
  ['对比首次', 'first', '70.00 kg 2026-02-10 07:00 68.50 kg 2026-03-11 19:00 间隔 29 天'],
  ['对比上次', 'last', '68.80 kg 2026-03-10 07:00 68.50 kg 2026-03-11 19:00 间隔 1 天'],
  ['对比最重', 'max', '71.00 kg 2026-03-03 68.50 kg 2026-03-11 19:00 间隔 8 天'],
])('finds the weight for %s', async (choice, lastType, expected) => {
  const app = await start(comparison)
  await app.tap('取消对比')
  await app.tap('选择对比')
  await app.tap(choice)
  expect(await compared(app)).toBe(expected)
  expect(await app.stored(`compare_setting_${app.person.openid}`)).toEqual({ hasUsed: true, lastType })
})

// The days may be tapped in either order, and a third tap begins a new pair. The left side takes
// its day's first record and the right side its day's last, so 03-03 picked twice compares 69 with
// 69.5 and passes over 71.
it.each([
  [['03-10', '03-03'], '69.00 kg 2026-03-03 68.80 kg 2026-03-10 07:00 间隔 7 天'],
  [['03-10', '03-11', '03-03', '03-03'], '69.00 kg 2026-03-03 69.50 kg 2026-03-03 间隔 0 天'],
])('compares the days picked by tapping %j', async (days, expected) => {
  const app = await start(settings)
  await app.tap('选择对比')
  await app.tap('自定义时间')
  // A day without records isn't picked, so confirming still asks for two days.
  await app.tap('2026-03-05')
  await app.see('当天没有记录')
  await app.tap('确定对比')
  await app.see('请选择两个日期')
  for (const day of days) await app.tap(`2026-${day}`)
  await app.tap('确定对比')
  expect(await compared(app)).toBe(expected)
})

it('shows no other pair while the picked weights are still on their way', async () => {
  const app = await start(comparison)
  // These two are on the device but not of the picked days, so they must not appear while the
  // server's replies are held back.
  await app.store(`health_checkin_${app.person.openid}_weight`, [
    { id: 1, date: '2026-03-12', weight: 68 },
    { id: 2, date: '2026-03-11', weight: 68.5 },
  ])
  const release = app.holdBack('/')
  await app.restart(`${comparison}?leftTime=2026-02-10&rightTime=2026-03-10`)
  await app.pass(1000)
  expect(readScreen()).not.toContain('kg')
  release()
  expect(await compared(app)).toBe('70.00 kg 2026-02-10 07:00 68.80 kg 2026-03-10 07:00 间隔 28 天')
})

it('says so when the picked weights are gone', async () => {
  const app = await start(`${comparison}?leftTime=2026-01-01&rightTime=2026-03-10`)
  await app.see('没有找到所选的记录')
  // After the message the page falls back to the oldest and the newest weight.
  expect(await compared(app)).toMatch(/^70.00 .* 68.50 /)
})

it('gives no level without a height', async () => {
  const app = await start(comparison, rows, {})
  await app.see('体重下降了 1.50kg')
  await app.see('无数据')
  expect(readScreen()).not.toMatch(/正常|偏/)
})

it('has no previous weight for a single one, and does not call it steady', async () => {
  const app = await start(settings, rows.slice(0, 1))
  await app.tap('选择对比')
  await app.tap('对比上次')
  await app.see('没有可对比的记录')
  // A choice that finds nothing must not be remembered.
  expect(await app.stored(`compare_setting_${app.person.openid}`)).toBeFalsy()
  // With a single weight, the first is also the newest.
  await app.tap('对比首次')
  await app.see('两边是同一条记录')
})
