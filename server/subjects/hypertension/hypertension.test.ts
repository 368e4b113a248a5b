/*
 * Checks blood pressure readings from entry to list, statistics and assessment, along with the two
 * other check-ins that share their rows with a disease page. `start` loads the sample person and
 * her relatives, then signs in with a given phone: hers to work with the sample data, or the
 * default one to act as a stranger with no readings. The expected dates rest on the test clock,
 * which stands at 2024-05-10.
 */
import { expect, it } from 'vitest'
import type { HypertensionRecords, HypertensionToday, PressureAssessment } from '@/services/chronic/hypertension'
import type { ListData } from '@/services/http'
import { zhouMin } from '../../people'
import { startBackEnd } from '../../testClient'

async function start(phone = '13900000001') {
  const backEnd = startBackEnd()
  const { relatives } = zhouMin(backEnd.store)
  const { openid, token } = await backEnd.signIn(phone)
  const send = <T>(path: string, body?: object) => backEnd.send<T>(path, { token, body })
  // The phone decides who is signed in, but `father` is the sample person's relative in either
  // case, so a stranger can ask for him too.
  return {
    ...backEnd,
    send,
    openid,
    father: String(relatives[0]?.id),
    // The values are unknown rather than numbers, so that invalid ones can be sent as well.
    record: (systolic: unknown, diastolic: unknown, more = {}) =>
      send<{ assessment: PressureAssessment | null }>('/hypertension/record', { openid, systolic, diastolic, ...more }),
    today: (memberId = '') => send<HypertensionToday>(`/hypertension/today/${openid}?memberId=${memberId}`),
    records: async (query: string) =>
      (await send<HypertensionRecords>(`/hypertension/records/${openid}?${query}`)).data,
  }
}

it('a reading is one row wherever it was entered, and the last one of the day is the latest', async () => {
  const { record, send, today, advanceMinutes } = await start()
  await record(150, 95, { heartRate: 70, period: 'morning', note: '起床后' })
  advanceMinutes(60)
  // The check-in page sends only a day, with midnight as its time. For today the current time is
  // expected instead, 10:05, which places this reading after the one recorded an hour earlier.
  await send('/checkin/blood-pressure/add', { systolic: 128, diastolic: 82, measure_time: '2024-05-10 00:00:00' })
  // Entered last but measured the day before, so it must neither become the latest nor count for
  // today.
  await send('/checkin/blood-pressure/add', { systolic: 110, diastolic: 70, measure_time: '2024-05-09 00:00:00' })

  expect((await today()).data).toMatchObject({ count: 2, latest: { systolic: 128, measureTime: '2024-05-10 10:05' } })
  expect((await send<ListData<object>>('/checkin/blood-pressure/list?page=1&pageSize=10')).data?.list).toMatchObject([
    { systolic: 128 },
    { systolic: 150, diastolic: 95, heart_rate: 70, period: '晨起', notes: '起床后' },
    { systolic: 110 },
  ])
})

it('the statistics cover the whole range, and a low reading is not in the target', async () => {
  const { record, records, send } = await start()
  expect(await records('range=7d&limit=2')).toEqual({ records: [], trendSummary: '' })
  // One day too early for the 7 days that end on May 10 and begin on May 4.
  await send('/checkin/blood-pressure/add', { systolic: 200, diastolic: 120, measure_time: '2024-05-03' })
  await send('/checkin/blood-pressure/add', { systolic: 140, diastolic: 80, measure_time: '2024-05-04' })
  await record(139, 89)
  await record(84, 56)

  // The limit shortens the records but not the statistics: (140 + 139 + 84) / 3 = 121. Only 139/89
  // is normal, since 140 is too high and 84/56 too low.
  expect(await records('range=7d&limit=2')).toMatchObject({
    records: [{ systolic: 84 }, { systolic: 139 }],
    stats: { totalCount: 3, normalCount: 1, avgSystolic: 121, maxSystolic: 140, minDiastolic: 56 },
  })
  // The longer range takes in the reading of 200/120 as well.
  expect((await records('range=30d&limit=2'))?.stats).toMatchObject({ totalCount: 4, maxSystolic: 200 })
})

// The pairs sit at the limits. 140/80 and 160/80 get their step by the systolic value alone,
// 170/110 by the diastolic.
it.each([
  [139, 89, null],
  [140, 80, { tier: 'yellow', title: '血压偏高' }],
  [84, 56, { tier: 'yellow', title: '血压偏低' }],
  [160, 80, { tier: 'red' }],
  [170, 110, { tier: 'red', emergency: true }],
])('assesses %d/%d', async (systolic, diastolic, assessment) => {
  const { record } = await start()
  expect((await record(systolic, diastolic)).data).toMatchObject({ assessment })
})

it("a relative's reading is not the user's, and strangers get neither", async () => {
  const { record, today, father } = await start('13800000001')
  const own = (await today()).data
  await record(171, 99, { memberId: father })
  // The count is 1 because the father's sample readings end yesterday.
  expect((await today(father)).data).toMatchObject({ count: 1, latest: { systolic: 171 } })
  expect((await today()).data).toEqual(own)

  const stranger = await start()
  // The stranger uses their own openid here, so the refusal comes from the member id. Two lines
  // below it is the openid that belongs to someone else.
  expect((await stranger.today(stranger.father)).code).toBe(403)
  expect((await stranger.record(120, 80, { memberId: stranger.father })).code).toBe(403)
  expect((await stranger.send('/hypertension/today/sms:13800000001?memberId=')).code).toBe(403)
  // Refused as invalid, not as forbidden: the diastolic value is above the systolic.
  expect((await stranger.record(80, 120)).code).toBe(400)
})

it.each([
  [
    'blood-sugar',
    { value: 8.2, type: 'after_meal', note: '饺子' },
    { value: 8.2, period: 'after_meal', notes: '饺子' },
  ],
  ['blood-lipid', { tc: 5.4, tg: 1.2, note: '体检' }, { total_cholesterol: 5.4, triglyceride: 1.2, notes: '体检' }],
])('%s takes either body and sends both sets of names', async (path, ofDiseasePage, ofCheckin) => {
  const { send } = await start()
  await send(`/checkin/${path}/add`, ofDiseasePage)
  await send(`/checkin/${path}/add`, ofCheckin)
  // Whichever names a row was entered with, it is sent back with both, so the two rows look alike.
  const both = { ...ofDiseasePage, ...ofCheckin }
  expect((await send(`/checkin/${path}/list?limit=14`)).data).toMatchObject({ list: [both, both] })
  expect((await send(`/checkin/${path}/list?limit=1`)).data).toMatchObject({ list: [both] })
})
