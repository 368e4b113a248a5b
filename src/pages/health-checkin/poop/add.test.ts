/*
 * Fills in the detailed form, reached from the hub, and checks the entry on the hub and the single
 * request behind it.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../../../server/people'
import { startApp } from '../../../../tests/app'

const clock = '2026-03-12 08:00'

it('records a type and a colour once, with red stored as the hub’s red', async () => {
  const app = await startApp('/pages/health-checkin/health-checkin?tab=poop', { person: newcomer, clock })
  await app.tap('详细记录，可写备注')
  await app.tap('保存记录')
  await app.see('请选择类型和颜色')
  await app.tap('💩 4型')
  await app.tap('红色')
  await app.tap('较多')
  // The second tap takes the answer back, so the request below has no amount.
  await app.tap('较多')
  await app.type('备注', '吃了火龙果🐉')
  await app.tap('保存记录')
  await app.tap('保存')
  await app.see('保存成功')
  await app.pass(1500)

  await app.see('主要问题：颜色偏红，可能下消化道出血')
  await app.see('吃了火龙果🐉')
  // Red is 5 in this form and 8 in the hub's numbering.
  expect(app.sentTo('/checkin/poop/add')).toEqual([
    { shape: 4, color: 8, notes: '吃了火龙果🐉', record_time: '2026-03-12 00:00:00' },
  ])
})
