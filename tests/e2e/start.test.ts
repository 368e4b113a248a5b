/*
 * Covers what happens around the start of the app: the detour through the login page, the data
 * that a sign-in brings to a device, two windows side by side, and starts and page changes without
 * a network. Each test opens devices of its own, so nothing stored by one test helps another.
 */
import { expect, inject, it } from 'vitest'
import { openApp } from './browser'

const baseURL = inject('address')
const number = '13800000001'

it('signs a person in on the way to a protected page, and keeps them signed in', async () => {
  const app = await openApp()
  await app.start()
  await app.tap('跳过')
  await app.on('/pages/login/login')

  await app.start('/pages/water/water?from=link')
  await app.on('/pages/login/login')
  await app.signIn(number)
  await app.on('/pages/water/water')
  // The query must survive the detour through the login page.
  expect(app.page.url()).toBe(`${baseURL}/#/pages/water/water?from=link`)

  await app.start()
  await app.see('周敏')
})

it('brings the record to a second device', async () => {
  const first = await openApp()
  await first.start('/pages/onboarding/onboarding')
  await first.signIn('13900001234')
  await first.tap('开启我的健康圈')
  await first.type('请输入您的称呼', '李建国')
  await first.tap('男')
  await first.type('如 170', '172')
  await first.type('如 65', '68.5')
  await first.tap('完成')
  await first.see('李建国')

  const second = await openApp()
  await second.start('/pages/login/login')
  await second.signIn('13900001234')
  await second.see('李建国')
  // The rest of the key is left open by the pattern. While nothing is stored yet this gives
  // undefined, and the poll goes on.
  const record = async () => Object.values(await second.stored(/^health_record_/))[0]
  await expect.poll(record).toMatchObject({ basicInfo: { gender: '男', height: 172, weight: 68.5 } })
})

it('brings the readings too', async () => {
  const app = await openApp()
  await app.start('/pages/login/login')
  await app.signIn(number)
  await app.see('周敏')
  // Searching the text finds the weight wherever it stands in the stored records.
  const weights = async () => JSON.stringify(await app.stored(/^health_checkin_.+_weight$/))
  await expect.poll(weights).toContain('62.5')
})

it('shows each window the person who signed in last', async () => {
  const app = await openApp()
  await app.start('/pages/login/login')
  await app.signIn(number)
  await app.see('周敏')
  const second = app.secondWindow()
  await second.start('/pages/login/login')
  await second.signIn('13800000002')
  await second.see('陈浩')
  // Nothing is done in the first window: it has to follow the other window's sign-in by itself.
  await app.see('陈浩')
})

it('starts without a network once it was open', async () => {
  const app = await openApp()
  await app.start('/pages/login/login')
  // This has to come before the network is turned off, as nothing can be fetched afterwards.
  await app.keptOffline()
  await app.context.setOffline(true)
  await app.start()
  await app.tap('跳过')
  await app.see('登录 / 注册')
})

it('stays where it is when a page cannot be fetched, and opens it once the network is back', async () => {
  // A service worker could answer from its cache, and the page would then open in spite of the
  // missing network.
  const app = await openApp({ serviceWorkers: 'block' })
  await app.start('/pages/search/search')
  await app.on('/pages/search/search')
  await app.context.setOffline(true)
  await app.open('/pages/bind-phone/bind-phone')
  await app.see('网络异常，请稍后再试')
  await app.on('/pages/search/search')
  await expect.poll(() => app.page.url()).toContain('/pages/search/search')
  await app.context.setOffline(false)
  await app.open('/pages/bind-phone/bind-phone?again=1')
  // Nobody is signed in here, so reaching the login page shows that the page change went through.
  await app.on('/pages/login/login')
  // The errors about the missing network are expected.
  app.errors.length = 0
})
