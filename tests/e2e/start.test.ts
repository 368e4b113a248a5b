import { expect, inject, it } from 'vitest'
import { takePhone } from './browser'

const baseURL = inject('address')
const number = '13800000001'

it('signs a person in on the way to a protected page, and keeps them signed in', async () => {
  const phone = await takePhone()
  await phone.start()
  await phone.tap('跳过')
  await phone.on('/pages/login/login')

  await phone.start('/pages/water/water?from=road')
  await phone.on('/pages/login/login')
  await phone.signIn(number)
  await phone.on('/pages/water/water')
  expect(phone.page.url()).toBe(`${baseURL}/#/pages/water/water?from=road`)

  await phone.start()
  await phone.see('周敏')
})

it('brings the record to a second phone', async () => {
  const first = await takePhone()
  await first.start('/pages/onboarding/onboarding')
  await first.signIn('13900001234')
  await first.tap('开启我的健康圈')
  await first.type('请输入您的称呼', '李建国')
  await first.tap('男')
  await first.type('如 170', '172')
  await first.type('如 65', '68.5')
  await first.tap('完成')
  await first.see('李建国')

  const second = await takePhone()
  await second.start('/pages/login/login')
  await second.signIn('13900001234')
  await second.see('李建国')
  const record = async () => Object.values(await second.stored(/^health_record_/))[0]
  await expect.poll(record).toMatchObject({ basicInfo: { gender: '男', height: 172, weight: 68.5 } })
})

it('brings the readings too', async () => {
  const phone = await takePhone()
  await phone.start('/pages/login/login')
  await phone.signIn(number)
  await phone.see('周敏')
  const weights = async () => JSON.stringify(await phone.stored(/^health_checkin_.+_weight$/))
  await expect.poll(weights).toContain('62.5')
})

it('shows each window the person who signed in last', async () => {
  const phone = await takePhone()
  await phone.start('/pages/login/login')
  await phone.signIn(number)
  await phone.see('周敏')
  const second = phone.secondWindow()
  await second.start('/pages/login/login')
  await second.signIn('13800000002')
  await second.see('陈浩')
  await phone.see('陈浩')
})

it('starts without a network once it was open', async () => {
  const phone = await takePhone()
  await phone.start('/pages/login/login')
  await phone.keptOffline()
  await phone.context.setOffline(true)
  await phone.start()
  await phone.tap('跳过')
  await phone.see('登录 / 注册')
})

it('stays where it is when a page cannot be fetched, and opens it once the network is back', async () => {
  const phone = await takePhone({ serviceWorkers: 'block' })
  await phone.start('/pages/search/search')
  await phone.on('/pages/search/search')
  await phone.context.setOffline(true)
  await phone.open('/pages/bind-phone/bind-phone')
  await phone.see('网络异常，请稍后再试')
  await phone.on('/pages/search/search')
  await expect.poll(() => phone.page.url()).toContain('/pages/search/search')
  await phone.context.setOffline(false)
  await phone.open('/pages/bind-phone/bind-phone?again=1')
  await phone.on('/pages/login/login')
  // The browser has rightly complained about the missing network.
  phone.complaints.length = 0
})
