/*
 * Records sleep, a meal and water on one device, deletes the sleep record there, and signs the
 * same number in on a second, new device. The second one can only show what the first has sent to
 * the back end.
 */
import { it } from 'vitest'
import { openApp } from './browser'

const number = '13800000003'
const hub = '/pages/health-checkin/health-checkin'

it('a day that was recorded on one device is there on the next, without what was deleted', async () => {
  const app = await openApp()
  await app.start(`${hub}?tab=sleep`)
  await app.signIn(number)
  await app.on(hub)

  await app.tap('记录睡眠')
  await app.type('睡眠时长', '7.5')
  await app.tap('😊 好')
  await app.tap('保存记录')
  await app.see('最新睡眠')

  await app.tap('饮食')
  await app.tap('早餐')
  await app.tap('米饭')
  await app.tap('添加')
  await app.tap('打卡')
  await app.see('今日饮食记录')
  await app.tap('展开')
  // Both attributes must be on the same element: the current day itself has to count as done.
  await app.page.locator('.m-day[data-done][aria-current]').waitFor()

  await app.open('/pages/water/water')
  await app.tap('+2杯')
  await app.see('已记录2杯水')

  await app.open(`${hub}?tab=sleep`)
  await app.tap('删除')
  await app.answer('删除')
  await app.see('删除成功')
  await app.see('暂无睡眠记录')

  const second = await openApp()
  await second.start(`${hub}?tab=diet`)
  await second.signIn(number)
  await second.see('今日饮食记录')
  await second.see('米饭')
  await second.tap('睡眠')
  await second.see('暂无睡眠记录')
  await second.open('/pages/water/water')
  // Two cups of 250 ml each.
  await second.see('2杯 (500ml)')
})
