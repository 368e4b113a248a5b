/*
 * Checks the ranges, shifts and labels of periods where months, years and weeks meet. A day that
 * can't be read must come back unchanged.
 */
import { expect, it } from 'vitest'
import { periodLabel, periodRange, shiftDay } from './periods'

it.each([
  ['2024-05-15', 'week', '2024-05-13', '2024-05-19'],
  ['2024-05-19', 'week', '2024-05-13', '2024-05-19'],
  ['2026-01-04', 'week', '2025-12-29', '2026-01-04'],
  ['2024-02-10', 'month', '2024-02-01', '2024-02-29'],
  ['2024-12-31', 'month', '2024-12-01', '2024-12-31'],
  ['2024-07-01', 'year', '2024-01-01', '2024-12-31'],
  ['', 'month', '', ''],
] as const)('%s lies in the %s from %s to %s', (day, period, start, end) => {
  expect(periodRange(day, period)).toEqual({ start, end })
})

// The date is capped at the length of the month reached: 31 March less a month is min(31, 29), so
// 29 February.
it.each([
  ['2024-03-31', 'month', '2024-02-29'],
  ['2026-01-31', 'month', '2025-12-31'],
  ['2024-02-29', 'year', '2023-02-28'],
  ['2026-03-03', 'week', '2026-02-24'],
  ['2026-01-01', 'day', '2025-12-31'],
] as const)('before %s by one %s is %s', (day, period, earlier) => {
  expect(shiftDay(day, period, -1)).toBe(earlier)
})

// 2026 begins on a Thursday, so 3 January gives (2 + 4 + 1) / 7 = 1, and the Sunday after it 8 /
// 7, rounded up to 2.
it.each([
  ['2026-01-03', 'week', '2026年第1周'],
  ['2026-01-04', 'week', '2026年第2周'],
  ['2024-05-01', 'month', '2024年5月'],
  ['yesterday', 'week', 'yesterday'],
] as const)('labels %s as a %s %s', (day, period, label) => {
  expect(periodLabel(day, period)).toBe(label)
})
