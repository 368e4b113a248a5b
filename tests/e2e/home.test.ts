/*
 * Signs in, fills in the basic information and a step count, and checks that the home tab shows
 * both without the app being started again.
 */
import { it } from 'vitest'
import { openApp } from './browser'

it('fills the home tab from the basic information, and updates it after a check-in', async () => {
  const app = await openApp()
  await app.start('/pages/login/login')
  await app.signIn('13900005678')
  await app.on('/pages/index/index')
  await app.see('30秒测一测你的健康年龄')

  await app.tap('今日小事')
  await app.tap('请选择出生日期')
  await app.tap('确定')
  await app.type('请输入姓名', '王秀兰')
  await app.tap('女')
  await app.type('如：170', '160')
  await app.type('如：65.00', '62.5')
  await app.tap('保存')
  await app.on('/pages/index/index')
  await app.see('王秀兰')
  // 62.5 kg at 1.60 m is 62.5 / 2.56 = 24.41, shown with one decimal.
  await app.see('BMI 24.4')
  await app.see('你的体重62.5kg')

  await app.tap('走够8000步')
  await app.tap('同步步数')
  await app.type('请输入今日步数', '5230')
  await app.answer('确定')
  await app.see('同步成功')
  await app.tap('返回')
  await app.see('已走 5230 / 8000 步')
})
