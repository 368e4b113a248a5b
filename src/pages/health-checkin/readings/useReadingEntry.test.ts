/*
 * Fills in the entry pages for blood pressure, blood sugar and blood lipids as a user would, then
 * follows a reading to the success page, the device's list and the server. The helpers start the
 * app on a kind's form at a fixed clock and build the storage key of its list, which contains the
 * person's openid. The cases cover warnings, points, earlier days, refused input and a success
 * page that doesn't open.
 */
import { expect, it, vi } from 'vitest'
import { newcomer } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

type App = Awaited<ReturnType<typeof startApp>>

const entryPage = (list: string) => `/pages/health-checkin/${list}/add`
const start = (list: string) => startApp(entryPage(list), { person: newcomer, clock: '2026-03-12 08:00' })
const listKey = (app: App, list: string) => `health_checkin_${app.person.openid}_${list}`

async function fill(app: App, fields: Record<string, string>) {
  for (const [name, text] of Object.entries(fields)) await app.type(name, text)
}

it('asks what went before a raised blood pressure, and keeps the answer as it was written', async () => {
  const app = await start('blood-pressure')
  // A remark of spaces counts as empty, so the form still asks for one.
  await fill(app, { 收缩压: '134', 舒张压: '86', 备注: '  ' })
  await app.see('血压偏高，需要注意了！')
  await app.tap('保存并分析')
  await app.see('血压异常，请选择测量时情况或填写备注')

  // 睡前 sets the period to evening, while the other two choices go into the remark, ahead of the
  // typed text.
  for (const choice of ['睡前', '服药后', '吸烟']) await app.tap(choice)
  // The percent and ampersand would be damaged if the remark travelled in an address without
  // encoding or were decoded twice. The spaces around it are trimmed.
  await app.type('备注', ' 减量50%25&a=b ')
  await app.tap('保存并分析')
  await app.see('+1积分')
  const remark = '服药后、吸烟减量50%25&a=b'
  expect(readScreen()).toContain(`134/86 | mmHg | 正常高值`)
  await app.see(remark)
  expect(await app.stored(listKey(app, 'blood-pressure'))).toMatchObject([{ pulse: 0, period: 'evening', remark }])
  expect(app.sentTo('/checkin/blood-pressure/add')).toEqual([
    { systolic: 134, diastolic: 86, heart_rate: 0, notes: remark, measure_time: '2026-03-12 00:00:00' },
  ])
})

// Closing the app skips the success page, so that case passes only if the reading was stored
// before the dialog opened.
it.each([
  ['its button', (app: App) => app.tap('我知道了'), '+1积分'],
  ['the back key', async () => (await import('@/kit/navigator')).pressBack(), '+1积分'],
  ['closing the app', (app: App) => app.restart('/pages/health-checkin/blood-pressure/record-list'), '三级高血压'],
])('a dangerous reading is saved once when its dialog is closed by %s', async (_way, close, next) => {
  const app = await start('blood-pressure')
  await fill(app, { 收缩压: '182', 舒张压: '112', 备注: '头晕' })
  // Two submits in a row, and a third under the open dialog, must leave a single reading.
  for (let tap = 0; tap < 2; tap++) document.querySelector('form')?.requestSubmit()
  await app.see('⚠️ 血压偏高提醒')
  document.querySelector('form')?.requestSubmit()
  await close(app)
  await app.see(next)
  expect(await app.stored(listKey(app, 'blood-pressure'))).toHaveLength(1)
  // The request may reach the server after the screen has changed, so this is polled.
  await vi.waitFor(() => expect(app.person.vitals.bloodPressure).toHaveLength(1))
})

it('warns of a low random blood sugar, and gives points for the first of the day only', async () => {
  const app = await start('blood-sugar')
  await app.type('血糖值', '2.0')
  await app.tap('随机')
  await app.tap('保存记录')
  await app.see('低血糖提醒')
  await app.tap('我知道了')
  await app.see('+2积分')
  expect(readScreen()).toContain('2 | mmol/L | 低血糖 | 血糖值 | 2 mmol/L')

  await app.restart(entryPage('blood-sugar'))
  // Saving has forgotten the draft, otherwise the 2.0 would be back in the field.
  expect((await app.field('血糖值')).value).toBe('')
  // The comma is read as a decimal point. It is the second reading of the day, so it earns
  // nothing.
  await app.type('血糖值', '5,6')
  await app.tap('保存记录')
  await app.see('+0积分')
  expect(app.person.vitals.bloodSugar).toMatchObject([
    { value: 5.6, period: '空腹' },
    { value: 2, period: '随机' },
  ])
})

it('a reading of an earlier day is listed under that day and earns nothing', async () => {
  const app = await start('blood-sugar')
  await app.store(listKey(app, 'blood-sugar'), [
    { id: 1, date: '2026-03-11', value: 6, createTime: '2026-03-11 07:00:00' },
  ])
  await app.type('血糖值', '5.5')
  // Typing has made the page write a draft. Its key is looked up by the page's path, and its
  // content is then replaced with one that has an earlier date.
  const [draft = ''] = Object.keys(localStorage).filter(key => key.includes('blood-sugar/add'))
  localStorage.setItem(draft, JSON.stringify({ value: '5.5', period: '空腹', date: '2026-03-10' }))
  await app.restart(entryPage('blood-sugar'))
  await app.tap('保存记录')
  await app.see('+0积分')
  expect(readScreen()).toContain('测量时间 | 2026-03-10 |')
  // The new reading is of the 10th, so it is placed after the one of the 11th although it was
  // saved later.
  expect(await app.stored(listKey(app, 'blood-sugar'))).toMatchObject([{ value: 6 }, { value: 5.5 }])
})

it('records the four lipids', async () => {
  const app = await start('blood-lipid')
  // Amounts are stored as numbers: 4.80 becomes 4.8 and .9 becomes 0.9.
  await fill(app, { 总胆固醇: '4.80', 甘油三酯: '1.5', 高密度脂蛋白: '.9', 低密度脂蛋白: '3' })
  await app.tap('确定')
  await app.see('+2积分')
  expect(readScreen()).toContain('4.8 | mmol/L | 边缘升高 | 总胆固醇 | 4.8 mmol/L | 甘油三酯 | 1.5 mmol/L')
  expect(app.sentTo('/checkin/blood-lipid/add')).toEqual([
    { total_cholesterol: 4.8, triglyceride: 1.5, hdl: 0.9, ldl: 3, measure_date: '2026-03-12' },
  ])
})

it('refuses an invalid blood pressure and keeps it in the form', async () => {
  const app = await start('blood-pressure')
  await app.type('舒张压', '70')
  // Text without a number and zero count as not filled in, while -90 and 9.5 are numbers out of
  // range.
  for (const [typed, reason] of [
    ['abc', '请输入收缩压'],
    ['-90', '收缩压数值不正确'],
    ['0', '请输入收缩压'],
    ['9.5', '收缩压数值不正确'],
  ] as const) {
    await app.type('收缩压', typed)
    await app.tap('保存并分析')
    await app.see(reason)
    expect((await app.field('收缩压')).value).toBe(typed)
  }
  // Undefined rather than an empty list: nothing has been written at all.
  expect(await app.stored(listKey(app, 'blood-pressure'))).toBeUndefined()
})

it('says that a reading is saved when the success page can’t be opened', async () => {
  const app = await start('blood-sugar')
  const { addInterceptor } = await import('@/kit/navigator')
  // An interceptor that returns false stops the redirect. The entry page stays on top, so
  // `showSuccess` falls back to its toast.
  addInterceptor('redirectTo', () => false)
  await app.type('血糖值', '5.5')
  await app.tap('保存记录')
  await app.see('保存成功')
  // A tap while the page is waiting to leave must not store the reading again.
  await app.tap('保存记录')
  await app.gone('血糖参考值')
  expect(app.person.vitals.bloodSugar).toHaveLength(1)
})
