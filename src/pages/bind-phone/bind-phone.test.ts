/*
 * Runs the page for binding a phone number inside the started app, from its address to the page
 * that follows. The address carries the number and the page to go on to; without the latter the
 * user ends up at home.
 */
import { expect, it } from 'vitest'
import { chenHao, zhouMin } from '../../../server/people'
import { startApp } from '../../../tests/app'

/**
 * Both values need encoding: a redirect has its own "?" and "=", and a bare "+" in a query may be
 * read as a space.
 */
const address = (redirect: string, phone: string) =>
  `/pages/bind-phone/bind-phone?redirect=${encodeURIComponent(redirect)}&phone=${encodeURIComponent(phone)}`

it('sends a guest to the login page', async () => {
  const app = await startApp('/pages/bind-phone/bind-phone')
  await app.see('登录 / 注册')
})

it.each([
  ['a page', '/pages/water/water?day=1', '饮水记录'],
  ['a tab', '/pages/mine/mine', '我的'],
  ['a page that no longer exists', '/pages/gone/gone', '核心功能'],
])('binds the number, merges the two accounts, and goes on to %s', async (_what, redirect, title) => {
  const app = await startApp(address(redirect, '+86 138 0000 0002'), {
    // Both people are put in the store, but the one returned is the user.
    person: store => {
      chenHao(store)
      return zhouMin(store)
    },
  })
  await app.tap('获取验证码')
  await app.see('验证码已发送')
  // The request carries the bare number, without the +86 and the spaces of the address.
  expect(app.sentTo('/auth/sms-code')).toEqual([{ phone: '13800000002', purpose: 'bind' }])
  await app.type('请输入6位验证码', '123456')
  await app.tap('确定绑定')
  await app.see('绑定成功，账号已合并')
  await app.see(title)
  expect(await app.stored('_sec_familyPhone')).toBe('13800000002')
})

it('goes home when there is no page to go back to', async () => {
  const app = await startApp('/pages/bind-phone/bind-phone', { person: zhouMin })
  await app.tap('暂不绑定')
  await app.see('周敏')
})
