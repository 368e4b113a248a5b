/*
 * Checks the marks that `buildTrend` works out from readings, without rendering a chart. Places
 * are percentages, with y counted down from the top of a scale that ends at 220: 110 lies at 50
 * and 55 at 75. Readings are passed newest first, so the first one found for a day is its last
 * measurement.
 */
import { expect, it } from 'vitest'
import { withoutOverlap } from '@/components/charts/geometry'
import { buildTrend } from './trend'

const reading = (date: string, systolic: number, diastolic: number) => ({ date, systolic, diastolic })

it('draws the last reading of each day, and nothing for a day without one', () => {
  const readings = [reading('2026-03-03', 110, 55), reading('2026-03-03', 150, 95), reading('2026-02-25', 245, 110)]
  const { bars, ticks } = buildTrend(readings, 'week', '2026-03-03')
  expect(ticks.map(({ text }) => text).join(' ')).toBe('2-25 2-26 2-27 2-28 3-1 3-2 3-3')
  // Both are abnormal, so the lower one is drawn first, although its day is later. 245 exceeds the
  // scale and stops at 0.
  expect(bars).toEqual([
    { x: 100, top: 50, bottom: 75, level: 'info', figure: '110' },
    { x: 0, top: 0, bottom: 50, level: 'danger', figure: '245' },
  ])
})

it('keeps the figures of the highest reading where its neighbours leave no room', () => {
  // Twelve months stand 100 / 11, about 9.1, apart, which is less than the 14 wanted below. 170 is
  // drawn last, so it stays and both neighbours give way.
  const readings = [reading('2026-03-03', 125, 80), reading('2026-02-03', 170, 95), reading('2026-01-03', 145, 90)]
  const { systolic, diastolic } = buildTrend(readings, 'year', '2026-03-03')
  const shown = [systolic, diastolic].flatMap(dots =>
    withoutOverlap(
      dots.map(({ x, figure = '' }) => ({ at: x, text: figure })),
      14,
    ),
  )
  expect(shown.map(({ text }) => text)).toEqual(['170', '95'])
})

// Weeks step back from the 31st to the 24th, 17th and 10th, so a reading of the 30th has no place.
// Months without a 31st use their last day.
it.each([
  ['month', '2026-03-24', '第2周'],
  ['month', '2026-03-10', '第4周'],
  ['month', '2026-03-30', undefined],
  ['year', '2026-02-28', '2月'],
  ['year', '2025-04-30', '4月'],
] as const)('in the %s up to 31 March, a reading of %s stands at %s', (period, day, label) => {
  const { bars, ticks } = buildTrend([reading(day, 120, 80)], period, '2026-03-31')
  expect(ticks.find(({ at }) => at === bars[0]?.x)?.text).toBe(label)
})

it('draws a reading without a diastolic pressure as its systolic one', () => {
  // The bar shrinks to a line at the systolic height: 110 of 220 is 50.
  expect(buildTrend([reading('2026-03-03', 110, NaN)], 'day', '2026-03-03')).toMatchObject({
    bars: [{ top: 50, bottom: 50, level: 'normal' }],
    diastolic: [],
  })
})
