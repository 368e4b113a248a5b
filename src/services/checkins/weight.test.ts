/*
 * Checks how check-in rows and scale records become one list of weights: which of them are joined,
 * and which id, source and time the result carries. Both functions get plain data as arguments, so
 * nothing is fetched or stored here. The records in `scales` serve the first two tests, those
 * built on `date` the join test.
 */
import { expect, it } from 'vitest'
import { mergeScaleAndWeightRecords, weightEntries } from './weight'

const bodyData = { fatRate: 28.1 }
const scales = [
  { id: 5, measureTime: '2024-05-02 07:10:00', weight: 63.5, bmi: 24.8, bodyData },
  { id: 4, measureTime: '2024-05-01 07:05:00', weight: 64.1, bmi: 25, bodyData },
]

it('makes one record of a typed weight and the weighing of its day', () => {
  // Row 1 has no BMI of its own, so it is calculated: 63.5 / 1.6² = 24.8. Rows 3 and 4 have no
  // plausible weight and drop out, which leaves 2024-05-01 to the scale alone.
  const rows = [
    { id: 1, weight: '63.50', height: 160, measure_time: '2024-05-02 00:00:00' },
    { id: 3, weight: 20, measure_time: '2024-05-03 00:00:00' },
    { id: 4, weight: null, measure_time: '2024-05-01 00:00:00' },
    { id: 2, weight: 65, measure_date: '2024-04-28', created_at: '2024-05-03 09:00:00' },
  ]
  expect(mergeScaleAndWeightRecords(scales, rows)).toMatchObject([
    { id: 1, weight: 63.5, bmi: 24.8, source: '智能秤', bodyData, scaleId: 5 },
    { id: null, weight: 64.1, height: 0, source: '智能秤', bodyData, scaleId: 4, createTime: '2024-05-01 07:05:00' },
    { id: 2, weight: 65, bmi: '', source: '用户上传', bodyData: null, scaleId: null, createTime: '2024-04-28' },
  ])
})

it('gives each entry of a day an id of its own, and the scale record’s id to the weight that the scale showed', () => {
  const recent = [
    { id: 2, weight: 64, measure_time: '2024-05-02 20:00:00' },
    { id: 1, weight: 63.5, measure_time: '2024-05-02 07:10:00' },
    { id: 3, weight: 70, measure_time: '2024-05-02 06:00:00' },
  ]
  // Only row 1 weighs what the scale showed, 63.5. If the others took `scale_5` too, three entries
  // of one day would share an id.
  expect(weightEntries({ scale: { recent: scales.slice(0, 1) }, vitals: { weight: { recent } } })).toMatchObject([
    { id: 'w_2', _serverId: 2, _scaleId: null, weight: 64 },
    { id: 'scale_5', _serverId: null, _scaleId: 5, weight: 63.5 },
    { id: 'w_3', _serverId: 3, _scaleId: null, weight: 70 },
  ])
})

const date = '2024-05-02'
const morning = { id: 5, measureTime: `${date} 07:10:00`, weight: 63.5 }
const evening = { id: 6, measureTime: `${date} 21:00:00`, weight: 64.2 }
/**
 * A null `mac` marks a typed record, which is left out of the join: 65 falls back to the day's
 * latest weighing, 6, as 70 does.
 */
const typed = { id: 7, measureTime: `${date} 22:00:00`, weight: 65, mac: null }

it.each([
  [63.5, 5],
  [64.2, 6],
  [70, 6],
  [65, 6],
])('joins %s kg with scale record %s, in whatever order they come', (weight, scaleId) => {
  const records = [morning, evening, typed]
  for (const listed of [records, records.toReversed()])
    expect(mergeScaleAndWeightRecords(listed, [{ id: 1, weight, measure_date: date }])).toMatchObject([{ scaleId }])
})

// Midnight stands for a day without a time, so `created_at` fills it in, but only when it is of
// the same day.
it.each([
  [{ measure_time: `${date} 06:30:00`, created_at: `${date} 09:00:00` }, `${date} 06:30:00`],
  [{ measure_time: `${date} 00:00:00`, created_at: `${date} 09:00:00` }, `${date} 09:00:00`],
  [{ measure_date: date, created_at: '2024-05-04 09:00:00' }, date],
  [{ created_at: `${date} 09:00:00`, date: '2024-05-01' }, `${date} 09:00:00`],
  [{ date }, date],
])('takes the time of %o', (times, createTime) => {
  expect(mergeScaleAndWeightRecords([], [{ id: 1, weight: 60, ...times }])).toMatchObject([{ date, createTime }])
})
