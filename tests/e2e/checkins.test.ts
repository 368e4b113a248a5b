import { it } from 'vitest'
import { takePhone } from './browser'

const number = '13800000003'
const hub = '/pages/health-checkin/health-checkin'

it('a day that was recorded on one phone is there on the next, without what was deleted', async () => {
  const phone = await takePhone()
  await phone.start(`${hub}?tab=sleep`)
  await phone.signIn(number)
  await phone.on(hub)

  await phone.tap('记录睡眠')
  await phone.type('睡眠时长', '7.5')
  await phone.tap('😊 好')
  await phone.tap('保存记录')
  await phone.see('最新睡眠')

  await phone.tap('饮食')
  await phone.tap('早餐')
  await phone.tap('米饭')
  await phone.tap('添加')
  await phone.tap('打卡')
  await phone.see('今日饮食记录')
  await phone.tap('展开')
  await phone.page.locator('.m-day[data-done][aria-current]').waitFor()

  await phone.open('/pages/water/water')
  await phone.tap('+2杯')
  await phone.see('已记录2杯水')

  await phone.open(`${hub}?tab=sleep`)
  await phone.tap('删除')
  await phone.answer('删除')
  await phone.see('删除成功')
  await phone.see('暂无睡眠记录')

  const second = await takePhone()
  await second.start(`${hub}?tab=diet`)
  await second.signIn(number)
  await second.see('今日饮食记录')
  await second.see('米饭')
  await second.tap('睡眠')
  await second.see('暂无睡眠记录')
  await second.open('/pages/water/water')
  await second.see('2杯 (500ml)')
})
