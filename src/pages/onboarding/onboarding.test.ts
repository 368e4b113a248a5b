/*
 * Follows the first-run form from the welcome to a saved record, and checks who gets to see a
 * draft or the form at all. openForm starts as a newcomer and taps past the welcome, so the tests
 * begin at the empty fields.
 */
import { expect, it } from 'vitest'
import { newcomer, zhouMin } from '../../../server/people'
import { startApp } from '../../../tests/app'

const address = '/pages/onboarding/onboarding'

async function openForm() {
  const app = await startApp(address, { person: newcomer })
  await app.tap('开启我的健康圈')
  return app
}

it('leads a newcomer from the welcome to a record with their name', async () => {
  const app = await openForm()
  // The finish button is tapped before each entry, so the fields must be checked in this order. An
  // empty field name means an option to tap instead of text to type. The height 1.7 is taken as
  // metres and saved as 170.
  for (const [field, text, refused] of [
    ['请输入您的称呼', ' 王小明 ', '请输入姓名'],
    ['', '男', '请选择性别'],
    ['如 170', '1.7', '请输入正确的身高(50-250cm)'],
    ['如 65', '130', '请输入正确的体重(20-300kg)'],
  ] as const) {
    await app.tap('完成')
    await app.see(refused)
    await (field ? app.type(field, text) : app.tap(text))
  }
  // 130 lies within 20-300 and isn't refused, but it may be meant in 斤, so the form asks.
  // Accepting halves it to 65 kg.
  await app.tap('完成')
  await app.see('是否按 130 斤 = 65kg 保存？')
  await app.tap('换算')
  await app.see('正在为您准备创建健康档案')
  await app.see('王小明')
  const profile = { name: '王小明', gender: '男', height: 170, weight: 65 }
  expect(app.sentTo('/user/update-profile')[0]).toMatchObject(profile)
  expect(await app.stored('userInfo')).toMatchObject(profile)

  await app.restart(address)
  await app.see('王小明')
})

it('keeps a half-typed form for the person who typed it, and for nobody else', async () => {
  const app = await openForm()
  await app.type('请输入您的称呼', '王小明')
  const name = () => document.querySelector<HTMLInputElement>('[placeholder=请输入您的称呼]')?.value
  await app.restart(address)
  await app.tap('开启我的健康圈')
  expect(name()).toBe('王小明')
  // The draft belongs to the openid that typed it. With another one stored, the same form must
  // open empty.
  await app.store('_sec_last_openid', 'somebody else')
  await app.restart(address)
  await app.tap('开启我的健康圈')
  expect(name()).toBe('')
})

it('is skipped by a person whom the server knows', async () => {
  const app = await startApp(address, { person: zhouMin })
  await app.see('周敏')
  expect(await app.stored('onboarding_done')).toBe(true)
})
