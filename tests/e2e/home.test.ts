import { it } from 'vitest'
import { takePhone } from './browser'

it('comes alive with the basic information, and moves with what is recorded', async () => {
  const phone = await takePhone()
  await phone.start('/pages/login/login')
  await phone.signIn('13900005678')
  await phone.on('/pages/index/index')
  await phone.see('30秒测一测你的健康年龄')

  await phone.tap('今日小事')
  await phone.tap('请选择出生日期')
  await phone.tap('确定')
  await phone.type('请输入姓名', '王秀兰')
  await phone.tap('女')
  await phone.type('如：170', '160')
  await phone.type('如：65.00', '62.5')
  await phone.tap('保存')
  await phone.on('/pages/index/index')
  await phone.see('王秀兰')
  await phone.see('BMI 24.4')
  await phone.see('你的体重62.5kg')

  await phone.tap('走够8000步')
  await phone.tap('同步步数')
  await phone.type('请输入今日步数', '5230')
  await phone.answer('确定')
  await phone.see('同步成功')
  await phone.tap('返回')
  await phone.see('已走 5230 / 8000 步')
})
