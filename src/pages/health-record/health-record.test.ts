/*
 * Checks when the health-record page calls the basic information complete, once by filling in the
 * last answers through the form and once with records put directly on the device.
 */
import { it } from 'vitest'
import { newcomer, zhouMin } from '../../../server/people'
import { startApp } from '../../../tests/app'

const page = '/pages/health-record/health-record'

it('calls the basic information complete as soon as its last field has been saved', async () => {
  const app = await startApp(page, { person: zhouMin })
  await app.see('未完善')
  await app.tap('基础信息')
  await app.see('每周3-5次')
  await app.type('联系人姓名', '陈浩')
  await app.type('联系电话', '13800000002')
  await app.tap('保存')
  await app.see('已完善')
})

const basicInfo = {
  name: '李秀英',
  gender: '女',
  birthday: '1960-01-01',
  height: 160,
  weight: 60,
  emergencyContact: '李强',
  emergencyPhone: '13900000000',
}

// The first row is the complete record; the others each spoil one field. A height of 0 counts as
// missing, just like an empty phone number.
it.each([
  [{}, '已完善'],
  [{ emergencyPhone: '' }, '未完善'],
  [{ height: 0 }, '未完善'],
])('with %j the basic information is %s', async (difference, tag) => {
  const app = await startApp(page, { person: newcomer })
  await app.store(`health_record_${app.person.openid}`, { basicInfo: { ...basicInfo, ...difference } })
  // The page has to start again to read the record that was stored behind its back.
  await app.restart(page)
  await app.see(tag)
})
