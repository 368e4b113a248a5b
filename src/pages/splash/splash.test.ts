/*
 * Runs the real app from its splash page and checks where it goes. The page leaves by itself after
 * a wait, or sooner at a tap on 跳过; a signed-in person lands on the home page, a stranger on the
 * login page.
 */
import { expect, it, vi } from 'vitest'
import { zhouMin } from '../../../server/people'
import { startApp } from '../../../tests/app'

it('continues by itself, to the login page or home', async () => {
  const stranger = await startApp()
  await stranger.see('跳过')
  await stranger.pass(1500)
  await stranger.see('登录 / 注册')
  const known = await startApp('', { person: zhouMin })
  await known.pass(1500)
  await known.see('周敏')
})

it('navigates once, however often it is tapped', async () => {
  const app = await startApp('', { person: zhouMin })
  await app.tap('跳过')
  await app.see('周敏')
  await app.tap('健康商城')
  // A late automatic navigation would leave the mall within this time.
  await app.pass(2000)
  expect(location.hash).toBe('#/pages/mall/mall')
})

it('can be tapped again when the next page could not be fetched', async () => {
  vi.doMock('@/pages/login/login.vue', () => Promise.reject(new Error('no network')))
  const app = await startApp()
  await app.tap('跳过')
  await app.see('网络异常，请稍后再试')
  vi.doUnmock('@/pages/login/login.vue')
  await app.tap('跳过')
  await app.see('登录 / 注册')
})
