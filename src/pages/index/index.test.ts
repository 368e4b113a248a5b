/*
 * Drives the home page through the app harness. Each test starts the app as one of the prepared
 * people, then changes stored data, server replies or the time, and waits for text on the screen.
 * Data changed in the middle of a test takes effect through a restart or the next show of the
 * page.
 */
import { expect, it, vi } from 'vitest'
import { chenHao, newcomer, zhouMin } from '../../../server/people'
import { startApp } from '../../../tests/app'
import { readScreen } from '../../../tests/screen'

const page = '/pages/index/index'
/**
 * The keys and dates stored below name this same day, so they have to change together with it.
 */
const clock = '2026-03-12 08:00'

it('leads somebody new to their basic information, without a row of dashes', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.see('30秒测一测你的健康年龄')
  await app.see('如何建立健康档案？')
  // The check that follows looks at the screen only once, so cards that come late need time to
  // appear first.
  await app.pass(3000)
  expect(readScreen()).not.toMatch(/--|健康解读|我的家庭/)
  await app.tap('📝今日小事')
  await app.see('认识一下你')
})

it('shows the local data at once, also when the back end is unreachable', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.see('比实际年龄大')
  // The first visit has filled the device by now. From here requests fail, so the restart can show
  // only what is stored locally.
  app.fail('/', 'away')
  await app.restart(page)
  await app.see('比实际年龄大')
  await app.see('本周核心关注')
  await app.see('62.5kg')
  // Ten seconds on, the weight must still be there: a failed refresh may not wipe it.
  await app.pass(10_000)
  await app.see('62.5kg')
})

it('counts today’s water, steps with sport, and the night', async () => {
  const app = await startApp(page, { person: chenHao, clock })
  await app.see('喝够1700ml')
  const key = (name: string) => name.replace('#', app.person.openid)
  // One ml short of the goal of 1700, which makes water the one task of three that isn't done.
  await app.store(key('water_#_2026-03-12'), { date: '2026-03-12', records: [], totalMl: 1699, totalCups: 7 })
  await app.store(key('werun_#_2026-03-12'), { date: '2026-03-12', steps: 3000 })
  // Entries of the day count with or without a time: 120 + 80 = 200 kcal, times 27 is 5400 steps,
  // and 3000 walked makes 8400. The 500 kcal belong to the day before and must stay out.
  await app.store(key('health_checkin_#_sport'), [
    { id: 1, date: '2026-03-12 07:10', calorie: 120 },
    { id: 2, date: '2026-03-12', calorie: 80 },
    { id: 3, date: '2026-03-11', calorie: 500 },
  ])
  // A nap after the night: the night counts.
  await app.store(key('health_checkin_#_sleep'), [
    { id: 2, date: '2026-03-12', hours: 1.5 },
    { id: 1, date: '2026-03-12', hours: 7.5 },
  ])
  // With this request failing, the restart has to count what was just stored on the device.
  app.fail('/health-record/full', 'error')
  await app.restart(page)
  await app.see('已喝 1699 / 1700 ml')
  // At 78 kg a kilocalorie is worth 27 steps.
  await app.see('已完成 · 8400步（含运动换算5400步）')
  await app.see('已完成 · 睡了7.5小时')
  await app.see('已完成 2/3')
  await app.see('+13分')
})

it('shows three of a large family, and what the period prediction says', async () => {
  const app = await startApp(page, { person: chenHao, clock })
  await app.see('欧阳建国·阿卜杜热合曼')
  expect(readScreen()).not.toContain('邀请家人')
  await app.see('3/6')
  // 35.4 is over the limit of 35 although the text rounds it to 35, and the long cycle wins over
  // the current period.
  app.person.period = { avgCycle: 35.4, isInPeriod: true }
  await app.restart(page)
  await app.see('平均周期约35天偏长')
  // Exactly 35 isn't too long, so the period card appears. The prediction has no periodDay, hence
  // the question mark.
  app.person.period = { avgCycle: 35, isInPeriod: true }
  await app.restart(page)
  await app.see('今日为经期第?天')
})

it('explains a figure, and opens the assistant with a question', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.tap('🔥 基础代谢')
  await app.see('代表静息状态下维持生命所需的最低能量')
  await app.tap('我知道了')
  await app.gone('指标说明')
  await app.pass(500)
  await app.tap('怎么吃能健康减重？')
  await app.until(() => decodeURIComponent(location.hash).includes('hemiao?q=怎么吃能健康减重？'), 'Nobody was asked')
})

it('retries a failed request at the next show', async () => {
  // The factory throws, so importing the component fails as it would without a network. Unlike
  // vi.mock, doMock isn't hoisted and affects only later imports.
  vi.doMock('./DayCards.vue', () => {
    throw new Error('no network')
  })
  const app = await startApp(page, { person: zhouMin, clock })
  const picture = () => document.querySelector('header img')
  picture()?.dispatchEvent(new Event('error'))
  await app.see('👩')
  await app.pass(1000)
  expect(readScreen()).not.toContain('今日任务')
  vi.doUnmock('./DayCards.vue')
  // Switching tabs and back shows the page again without a restart, and both the component and the
  // picture must recover.
  await app.tap('我的')
  await app.tap('首页')
  await app.see('今日任务')
  expect(picture()).not.toBeNull()
})
