/*
 * Checks which server rows join the device's own readings, and how body metrics are rounded and
 * given units.
 */
import { expect, it } from 'vitest'
import { metricRows } from './bodyMetrics'
import { withOnePerNewDay } from './useReadings'

it('adds the newest reading of each day that only the server knows', () => {
  const own = { id: 1, date: '2026-03-12' }
  const newest = { id: 3, date: '2026-03-10' }
  // Row 4 shares its day with the device's own reading, and row 2 with the newer row 3, so both
  // are dropped.
  const all = [own, { id: 4, date: own.date }, newest, { id: 2, date: newest.date }]
  expect(withOnePerNewDay([own], all)).toEqual([own, newest])
})

it('shows the rates of a weighing with two decimals, and its grades as they are', () => {
  const weighing = { date: '2026-03-12', bodyData: { visceralFat: 8, subcutaneousFatRate: 31.256 } }
  expect(metricRows('visceral', weighing).map(({ value }) => value)).toEqual(['8 级', '31.26 %'])
})
