/*
 * Plays through the stool tab in the running app: answering the questions, recording, choosing a
 * time of day, and showing entries written elsewhere. The clock is fixed, so the expected times
 * are exact.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../../../../server/people'
import { startApp } from '../../../../../tests/app'

const page = '/pages/health-checkin/health-checkin?tab=poop'
const clock = '2026-03-12 08:00'

// Each tap on 打卡 asks for the first answer still missing. The answers must outlast both a change
// of tab and a restart. The two taps at the end may send only one record, whose time holds the day
// at midnight.
it('asks for what is missing, keeps the answers after a restart, and records them once', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  const steps = [
    ['请选择便便形态', '香蕉状，顺滑柔软'],
    ['请选择便便颜色', '棕色'],
    ['请选择排便耗时', '小于5分钟'],
    ['请选择排便量', '正常'],
    ['请选择排便感受', '舒畅'],
  ] as const
  for (const [question, answer] of steps) {
    await app.tap('打卡')
    await app.see(question)
    await app.tap(answer)
  }
  await app.tap('睡眠')
  await app.restart(page)
  await app.tap('打卡')
  await app.tap('打卡')
  await app.see('打卡成功')

  await app.see('很健康')
  await app.see('今日排便 1 次')
  expect(app.sentTo('/checkin/poop/add')).toEqual([
    { shape: 4, color: 4, amount: 3, feeling: 1, record_time: '2026-03-12 00:00:00' },
  ])
})

// Ten hours pass on another tab, so 08:00 becomes 18:00 and the afternoon is pressed. Choosing a
// part of the day must leave the colour as it was.
it('shows the current time until another is chosen', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.see('08:00')
  await app.tap('棕色')
  await app.tap('睡眠')
  await app.pass(10 * 3_600_000)
  await app.tap('便便')
  await app.see('18:00')
  const pressed = () =>
    [...document.querySelectorAll('[aria-pressed=true]')].map(({ textContent }) => textContent?.trim())
  expect(pressed()).toEqual(['下午', '棕色'])
  await app.tap('上午')
  expect(pressed()).toEqual(['上午', '棕色'])
})

// 23:30 UTC on 11 March is 07:30 on the 12th in China. Advice follows the latest day, whose entry
// has no shape, so the older entry's shape must not bring any up.
it('shows entries of other devices and the assistant, and rates none without a shape', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  const openid = await app.stored('openid')
  const noted = { date: '2026-03-12', time: '2026-03-11T23:30:00.000Z', shapeId: null }
  const synced = { id: 7, date: '2026-03-10', time: '07:40', shapeId: 6, colorId: 3, amount: 0, smell: 0, feeling: 0 }
  await app.store(`health_checkin_${openid}_poop`, [noted, synced])
  await app.restart(page)
  await app.see('2026-03-12 07:30')
  await app.see('土黄色 · 上午')
  await app.gone('健康建议')
})
