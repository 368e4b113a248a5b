/*
 * Follows a person through the sign-in, to a second phone and into a start without a network. Each
 * test takes a phone of its own, so a later test has to sign in again.
 */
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
  // The page that was asked for opens after the sign-in, with its query intact.
  expect(phone.page.url()).toBe(`${baseURL}/#/pages/water/water?from=road`)

  await phone.start()
  await phone.see('您好，周敏')
})

it('brings the record to a second phone', async () => {
  const phone = await takePhone()
  await phone.start('/pages/login/login')
  await phone.signIn(number)
  await phone.see('您好，周敏')
  // Starts again before the stored readings are looked at.
  await phone.start()
  const weights = async () => JSON.stringify(await phone.stored(/^health_checkin_.+_weight$/))
  await expect.poll(weights).toContain('62.5')
})

it('starts without a network once it was open', async () => {
  const phone = await takePhone()
  await phone.start('/pages/login/login')
  // Has to happen while there is still a network.
  await phone.keptOffline()
  await phone.context.setOffline(true)
  await phone.start()
  await phone.tap('跳过')
  await phone.see('登录 / 注册')
})
