/*
 * Replaces `apiClient.get` with a canned reply and checks what the reading services make of it.
 * Rows pass through the real field lookup, number conversion, time choice and sorting, so a
 * failure here points at that code and not at the network. The last tests cover the whole reply:
 * the requested path, and the difference between an empty answer and a failed one.
 */
import { expect, it, vi } from 'vitest'
import { apiClient } from '@/services/http'
import { getHypertensionRecords, getHypertensionToday } from './hypertension'
import { getBloodLipidList, getBloodSugarList } from './readings'

/**
 * Returns the spy, so that a test can also look at the path that was requested.
 */
const replyWith = (data: unknown, code = 0) => vi.spyOn(apiClient, 'get').mockResolvedValue({ code, data })

// An empty `value` counts as not filled, so the second row falls through to `glucose`, and '5.60'
// becomes 5.6. A 0 is filled but not above 0, so it ends as undefined.
it.each([
  [
    { value: 8.2, period: 'after_meal', notes: '饺子' },
    { value: 8.2, period: '餐后', note: '饺子' },
  ],
  [
    { value: '', glucose: '5.60', type: 'fasting', note: '晨起' },
    { value: 5.6, period: '空腹', note: '晨起' },
  ],
  [{ value: { value: 6.1 } }, { value: 6.1, period: '', note: '' }],
  [{ value: 0 }, { value: undefined, period: '', note: '' }],
])('reads the sugar %j', async (row, reading) => {
  replyWith({ list: [row] })
  expect(await getBloodSugarList()).toEqual([{ ...reading, formattedTime: '' }])
})

// In the last row `total_cholesterol` wins over the '9' in `extra`, because all names are tried on
// the row itself first. Only `hdl` is taken from `extra`.
it.each([
  [
    { tc: '5.4', tg: 1.2, ldl: null, hdl: 0 },
    { totalCholesterol: 5.4, triglyceride: 1.2 },
  ],
  [
    { totalCholesterol: 5.4, triglycerides: 1.2, ldlCholesterol: 3 },
    { totalCholesterol: 5.4, triglyceride: 1.2, ldl: 3 },
  ],
  [
    { total_cholesterol: 5.4, triglyceride: 1.2, extra: { tc: '9', ldl: '', hdl: '1.10' } },
    { totalCholesterol: 5.4, triglyceride: 1.2, hdl: 1.1 },
  ],
])('reads the lipids %j', async (row, test) => {
  replyWith([row])
  expect(await getBloodLipidList()).toEqual([{ ...test, formattedTime: '' }])
})

// A `measure_time` at midnight stands for the day alone, so the upload time of the same day
// replaces it. An upload on another day doesn't: 2026-03-02 stays without a time. The UTC text
// moves eight hours on, into the next day.
it.each([
  [{ measure_time: '2026-03-12 07:10:00', created_at: '2026-03-12 21:00:00' }, '2026-03-12 07:10'],
  [{ measure_time: '2026-03-12 00:00:00', created_at: '2026-03-12 21:00:00' }, '2026-03-12 21:00'],
  [{ measure_date: '2026-03-02', created_at: '2026-03-12 21:00:00' }, '2026-03-02'],
  [{ created_at: '2026-03-11T23:30:00.000Z', date: '2026-03-11' }, '2026-03-12 07:30'],
  [{ time: '2026-03-12 08:00', date: '2026-03-12' }, '2026-03-12 08:00'],
  [{ date: '2026-03-12' }, '2026-03-12'],
])('the row %j was measured at %s', async (row, formattedTime) => {
  replyWith([row])
  expect(await getBloodSugarList()).toMatchObject([{ formattedTime }])
})

it('a reading that was added for an earlier day is not the latest', async () => {
  replyWith([
    { value: 9, measure_time: '2026-03-02', created_at: '2026-03-12 21:00:00' },
    { value: 5, created_at: '2026-03-12 07:00:00' },
  ])
  expect(await getBloodSugarList()).toMatchObject([{ value: 5 }, { value: 9 }])
})

const month = () => getHypertensionRecords('a', { range: '30d', limit: 14, memberId: '' })

// The second record lacks its diastolic value and is dropped whole.
it('reads pressures given as text, and leaves out half a reading and empty statistics', async () => {
  const get = replyWith({
    records: [{ systolic: '128', diastolic: '82' }, { systolic: 120 }],
    stats: { totalCount: 0 },
  })
  expect(await month()).toEqual({ records: [{ systolic: 128, diastolic: 82 }], trendSummary: '' })
  expect(get).toHaveBeenLastCalledWith('/hypertension/records/a?range=30d&limit=14', { silent: true })
})

// With code 0 a null `data` means that there are no readings; with code 500 each result is
// undefined, so a page can tell the two apart.
it.each([
  [0, [{ count: 0 }, { records: [], trendSummary: '' }, []]],
  [500, [undefined, undefined, undefined]],
])('tells no readings from a failure, with code %d and no data', async (code, results) => {
  replyWith(null, code)
  expect(await Promise.all([getHypertensionToday('a'), month(), getBloodLipidList()])).toEqual(results)
})
