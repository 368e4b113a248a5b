/*
 * Tests the weight form from typing to upload, and how it works with a weighing from the scale. A
 * typed weight is saved as a new check-in and also sent to `/scale/record`. An unchanged weighing
 * is already stored, so confirming just opens its report. The tests tell these cases apart by the
 * uploads.
 */
import { describe, expect, it } from 'vitest'
import { chenHao, newcomer } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

const page = '/pages/health-checkin/weight/add'
const clock = '2026-03-12 08:00'
const uploads = '/checkin/weight/add'
const invitation = '连接智能秤，查看完整身体成分'

async function openForm(person = chenHao) {
  const app = await startApp('/pages/index/index', { person, clock })
  // The form reads the basic information once, when it is set up, so the height of 175 must have
  // arrived before the page opens.
  await app.pass(3000)
  const { navigateTo } = await import('@/kit/navigator')
  void navigateTo(page)
  await app.see('体重数据')
  return app
}

it('records a weight once, and gives way to its report', async () => {
  const app = await openForm()
  // Left-over body data of the scale must not get into a typed weight's report or upload.
  await app.store('temp_scale_body_data', { fatRate: 33.3 })
  expect((await app.field('身高数据')).value).toBe('175')
  await app.type('体重数据', '65.2.57a')
  await app.type('腰围数据', '82')
  // A lone "." is no number, so the hip stays unset, while the waist of 82 is stored.
  await app.type('臀围数据', '.')
  await app.tap('确定')
  await app.see('保存成功')
  await app.tap('确定')

  await app.see('65.30')
  await app.see(invitation)
  expect(readScreen()).not.toContain('33.3')
  expect(app.sentTo(uploads)).toMatchObject([{ weight: 65.3, bmi: '21.3', measure_date: '2026-03-12' }])
  expect(app.sentTo('/scale/record')).toEqual([
    { weight: 65.3, bmi: '21.3', bodyData: null, resistance: null, hexString: null, mac: null, source: 'manual' },
  ])
  const { getBasicInfo } = await import('@/utils/healthRecord')
  expect(getBasicInfo()).toMatchObject({ weight: 65.3, waist: 82 })
  expect(getBasicInfo().hip).toBeFalsy()

  await app.tap('完成')
  await app.gone(invitation)
  expect(readScreen()).not.toContain('体重数据')
})

// The rows follow the order of the checks: missing values, then unreadable ones, then implausible
// ones.
it.each([
  ['', '170', '请输入体重'],
  ['60', '', '请输入身高（可在健康档案补全）'],
  ['.', '170', '请输入有效数值'],
  ['19.9', '170', '体重数值不正确'],
  ['1005', '170', '体重数值不正确'],
  ['60', '251', '身高数值不正确'],
])('refuses %j kg at %j cm', async (weight, height, reason) => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.type('体重数据', weight)
  await app.type('身高数据', height)
  await app.tap('确定')
  await app.pass(100)
  // Splitting the screen demands the reason as a text of its own, not as part of a longer one.
  expect(readScreen().split(' | ')).toContain(reason)
  expect(app.sentTo(uploads)).toEqual([])
})

// 140 jin are 70 kg, and 70 / 1.75² gives a BMI of 22.9.
it('converts a weight in jin when the person agrees', async () => {
  const app = await openForm()
  await app.type('体重数据', '140')
  await app.tap('确定')
  await app.tap('换算')
  await app.see('保存成功')
  await app.tap('确定')
  expect(readScreen()).not.toContain('体重单位确认')
  await app.see('70.00')
  expect(app.sentTo(uploads)).toMatchObject([{ weight: 70, bmi: '22.9' }])
})

it('keeps what was typed when the app is killed, but not once it is saved', async () => {
  const app = await openForm()
  await app.type('体重数据', '71')
  await app.restart(page)
  await app.tap('确定')
  await app.see('71.00')
  await app.restart(page)
  expect((await app.field('体重数据')).value).toBe('')
})

describe('after a weighing', () => {
  const weighing = { weight: 70.25, height: 175, bmi: '22.9', date: '2026-03-12' }
  type App = Awaited<ReturnType<typeof openForm>>

  // Acts as the scale page would: stores and uploads the weighing, leaves the hand-over for the
  // form, then signals that the page is visible, upon which the form takes it.
  async function weigh(app: App, date = weighing.date) {
    const { recordCheckin } = await import('@/services/checkins')
    const { writeHandOver } = await import('@/utils/scaleStorage')
    await recordCheckin('weight', { ...weighing, date, source: 'scale', bodyData: { fatRate: 18.4 } })
    writeHandOver({ ...weighing, date })
    document.dispatchEvent(new Event('visibilitychange'))
    await app.pass(100)
  }
  const uploadedWeights = (app: App) => app.sentTo(uploads).map(body => (body as { weight: number }).weight)

  it('only opens its report, also when the app was killed in between', async () => {
    const app = await openForm()
    await app.type('体重数据', '69')
    await weigh(app)
    await app.see('已同步智能秤数据')
    // The hand-over is removed once taken. The weighed 70.25 has replaced the typed 69, and the
    // draft carries it over the restart.
    expect(await app.stored(`last_scale_weight_${app.person.openid}`)).toBeFalsy()
    await app.restart(page)
    await app.tap('确定')
    await app.see('18.4')
    expect(uploadedWeights(app)).toEqual([70.25])
    expect(app.sentTo('/scale/record')).toEqual([])
  })

  async function deleteWeighing() {
    const { readCheckins, removeCheckin } = await import('@/services/checkins')
    await removeCheckin('weight', readCheckins('weight')[0] ?? expect.fail('No weighing'))
  }
  const nothing = async () => {}

  // Each case makes `recordedWeighing` find nothing: a measure differs from what was filled in, or
  // the record is gone. The form is then saved as a second check-in, with 70.25 rounded to 70.3.
  it.each<[string, (app: App) => Promise<void>, (app: App) => Promise<void>]>([
    ['a waist was typed before', app => app.type('腰围数据', '80'), nothing],
    ['the height was changed', nothing, app => app.type('身高数据', '176')],
    ['the weighing was deleted', nothing, deleteWeighing],
  ])('saves the form when %s', async (_, before, after) => {
    const app = await openForm()
    await before(app)
    await weigh(app)
    await after(app)
    await app.tap('确定')
    await app.see(invitation)
    expect(uploadedWeights(app)).toEqual([70.25, 70.3])
  })

  it('leaves yesterday’s weighing alone', async () => {
    const app = await openForm()
    // A hand-over of another day is neither used nor removed.
    await weigh(app, '2026-03-11')
    expect((await app.field('体重数据')).value).toBe('')
    expect(await app.stored(`last_scale_weight_${app.person.openid}`)).toMatchObject({ weight: 70.25 })
  })
})
