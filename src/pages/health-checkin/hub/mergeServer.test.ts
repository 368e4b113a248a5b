// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import type { RowEntry } from '@/services/checkinRows'
import type { ScaleBodyData, ScaleRow } from '@/services/scale'
import { mergeRows, mergeScaleRows } from './mergeServer'

const date = '2026-03-12'

type PressureRow = RowEntry<'blood-pressure'>
/**
 * Builds a server row whose `createTime` is midnight, so that only `uploadTime` tells when in the
 * day it was taken.
 */
const pressure = (
  serverId: number,
  systolic: number,
  diastolic: number,
  more: Partial<PressureRow> = {},
): PressureRow => ({
  serverId,
  systolic,
  diastolic,
  date,
  createTime: `${date} 00:00:00`,
  uploadTime: `${date} 07:20:00`,
  ...more,
})

// The evening entry keeps its own pulse and time although row 8 has midnight. The morning entry
// has no pulse and takes 76 from row 7. No row has 120/80, so that entry comes back unchanged.
it('gives each reading of a day its own row and what it lacks', () => {
  const morning = { id: 1, date, systolic: 142, diastolic: 91, createTime: `${date} 07:20:00` }
  const evening = { id: 2, date, systolic: 131, diastolic: 84, pulse: 70, createTime: `${date} 21:40:00` }
  const unknown = { id: 3, date, systolic: 120, diastolic: 80 }
  const rows = [pressure(8, 131, 84), pressure(7, 142, 91, { pulse: 76 })]
  expect(mergeRows('blood-pressure', [evening, morning, unknown], rows)).toMatchObject([
    { id: 2, serverId: 8, pulse: 70, createTime: evening.createTime },
    { id: 1, serverId: 7, pulse: 76 },
    unknown,
  ])
})

// Date and pressures are equal here, so only the time can decide: 21:40:00 goes with the upload at
// 21:40:02, and 07:20:00 with the one at 07:20:00.
it('tells two equal readings of a day apart by their time, and uses no row twice', () => {
  const early = { id: 1, date, systolic: 120, diastolic: 80, createTime: `${date} 07:20:00` }
  const late = { id: 2, date, systolic: 120, diastolic: 80, createTime: `${date} 21:40:00` }
  const rows = [pressure(8, 120, 80, { uploadTime: `${date} 21:40:02` }), pressure(7, 120, 80)]
  const ids = mergeRows('blood-pressure', [late, early], rows).map(entry => 'serverId' in entry && entry.serverId)
  expect(ids).toEqual([8, 7])
})

// Both rows are of 10 March, a day without an entry. The first in the list, 150/95, is kept, and
// the added id is made from the day, so a second row of that day would repeat it.
it('adds one reading of each day that only the server knows', () => {
  const rows = [pressure(3, 150, 95, { date: '2026-03-10' }), pressure(2, 140, 90, { date: '2026-03-10' })]
  expect(mergeRows('blood-pressure', [{ id: 1, date, systolic: 120 }], rows)).toMatchObject([
    { id: 1 },
    { id: 'srv_2026-03-10', serverId: 3, source: 'server', systolic: 150 },
  ])
})

const weighing = (id: number, weight: number, time: string, fatRate = 30): ScaleRow => ({
  id,
  weight,
  measureTime: time,
  bodyData: { fatRate, bodyScore: 80 } as ScaleBodyData,
})

// 62.5 and 62.51 differ by one hundredth, which still counts as the same weight; 70 and 64 do not
// match. The rate 31.256 becomes the text 31.26, while the score stays a number. The weighing of
// 64 is not added, since its day already has entries.
it('gives a weight only the body data of a weighing with the same weight', () => {
  const typed = { id: 1, date, weight: 62.5 }
  const other = { id: 2, date, weight: 70 }
  const rows = [weighing(5, 62.51, `${date} 07:00:00`, 31.256), weighing(6, 64, `${date} 20:00:00`)]
  expect(mergeScaleRows([typed, other], rows)).toEqual([
    { ...typed, source: 'scale', scaleId: 5, bodyData: { fatRate: '31.26', bodyScore: 80 } },
    other,
  ])
})

// The rows come in with the earlier one first, so taking the evening's 63 depends on sorting them
// by time before one is kept per day.
it('adds the latest weighing of each day that has no weight', () => {
  const rows = [weighing(5, 62, '2026-03-10 07:00:00'), weighing(6, 63, '2026-03-10 20:15:00')]
  expect(mergeScaleRows([], rows)).toMatchObject([{ id: 'scale_6', date: '2026-03-10', time: '20:15', weight: 63 }])
})
