import { expect, it } from 'vitest'
import { zhouMin } from '../server/people'
import { startApp } from './app'

it('asks a stranger to sign in, and brings them to the page that they wanted', async () => {
  const app = await startApp('/pages/water/water')
  await app.type('请输入手机号', '13900001111')
  await app.tap('获取验证码')
  await app.see('验证码已发送')
  await app.see('59s 后重发')
  await app.type('请输入6位验证码', '123456')
  await app.tap('我已阅读并同意')
  await app.tap('登录 / 注册')
  await app.see('饮水记录')
  await app.restart()
  await app.see('您好')
  expect(await app.stored('_sec_token')).toBeTruthy()
})

it('greets', async () => {
  const app = await startApp('/pages/index/index', { person: zhouMin })
  await app.see('您好，周敏')
})
