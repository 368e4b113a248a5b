/*
 * Drives the started app through the sport tab at a fixed clock, and compares the screen with the
 * requests that were sent. Steps are typed through the app's own dialog. Data from elsewhere is
 * put straight into the device's storage, followed by a restart so that the tab reads it.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../../../../server/people'
import { startApp } from '../../../../../tests/app'

const hub = '/pages/health-checkin/health-checkin?tab=sport'
const today = '2026-03-12'
const start = () => startApp(hub, { person: newcomer, clock: `${today} 18:05` })
type App = Awaited<ReturnType<typeof start>>

async function typeSteps(app: App, text: string) {
  await app.tap('同步步数')
  await app.type('请输入今日步数', text)
  await app.tap('确定')
}

/**
 * The figure is the element just before its label, so this depends on their order in the markup.
 */
const burnt = async (app: App) => (await app.see('已消耗'))?.previousElementSibling?.textContent

it('counts the steps of a day without a workout once, and keeps them', async () => {
  const app = await start()
  // The comma, the space and 步 are stripped, which leaves 8000, and 8000 × 0.035 gives the 280
  // kcal below.
  await typeSteps(app, '8,000 步')
  await app.see('同步成功')
  await app.restart(hub)
  await app.see('8000 步 · 280 千卡')
  expect(await burnt(app)).toBe('280千卡')
  expect(app.sentTo('/checkin/exercise/add')).toEqual([{ steps: 8000, exercise_date: today }])
  expect(app.sentTo('/checkin/complete')).toMatchObject([{ task: { id: 'walk', points: 3, steps: 8000 } }])

  await app.tap('删除')
  await app.see('微信运动记录不可删除')
})

it('keeps the larger count of a day', async () => {
  const app = await start()
  // The 3000 is raised to the stored 5000, which has been sent already, so no request is expected
  // for it.
  for (const count of ['5000', '3000', '8000']) {
    await typeSteps(app, count)
    await app.pass(2000)
  }
  await app.see('8000 步')
  const counts = app.sentTo('/checkin/exercise/add').map(body => (body as { steps: number }).steps)
  expect(counts).toEqual([5000, 8000])
})

it('continues from the larger count of another device', async () => {
  const app = await start()
  await typeSteps(app, '5000')
  await app.see('5000 步')
  await app.store(`werun_${await app.stored('openid')}_${today}`, { steps: 8000, source: 'server' })
  await app.restart(hub)
  await app.see('8000 步 · 280 千卡')
  await typeSteps(app, '6000')
  await app.see('同步成功')
  // The stored 8000 wins over the typed 6000, and the larger count is what the server gets.
  expect(app.sentTo('/checkin/exercise/add').at(-1)).toEqual({ steps: 8000, exercise_date: today })
})

// Zero and -5 fail the lower bound, the last number the upper one of 100,000.
it.each(['0', '-5', '很多', '1.2万', '99999999999999999999999'])('refuses %s steps', async text => {
  const app = await start()
  await typeSteps(app, text)
  await app.see('请输入正确的步数')
  await app.see('0 步')
  expect(app.sentTo('/checkin/exercise/add')).toEqual([])
})

it('shows workouts of the assistant and of another device beside the steps', async () => {
  const app = await start()
  const openid = await app.stored('openid')
  await app.store(`werun_${openid}_${today}`, { steps: 2000, source: 'server' })
  await app.store(`health_checkin_${openid}_sport`, [
    { date: today, time: new Date(`${today}T09:30`).toISOString(), duration: 20, sportName: '运动' },
    { id: 7, _serverId: 7, sportId: '', icon: '', sportName: '骑行', duration: 30, calorie: 240, date: today },
    { id: 8, sportName: '游泳', duration: 30, calorie: 360, date: '2026-03-11' },
  ])
  await app.restart(hub)
  await app.see('20分钟 · 09:30')
  await app.see('--千卡')
  await app.see('🚴')
  await app.see('2000 步 · 70 千卡')
  // 240 for the ride and 70 for the steps. The workout without calories adds nothing, and
  // yesterday's swim doesn't count.
  expect(await burnt(app)).toBe('310千卡')
})
