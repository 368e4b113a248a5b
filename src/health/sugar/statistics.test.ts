/*
 * Checks the counts, the mean, the median and the empty case of computeSugarStats, with the hub's
 * levels as the grading rule.
 */
import { expect, it } from 'vitest'
import { classifyBloodSugar } from './levels'
import { computeSugarStats } from './statistics'

const statsOf = (values: number[]) =>
  computeSugarStats(
    values.map(value => ({ value })),
    classifyBloodSugar,
  )

it('counts each reading by its own period, and both raised levels as high', () => {
  // 7.5 is normal after a meal but high without a period, which counts as fasting. 10.5 after a
  // meal is only raised, yet goes into the high count.
  const readings = [{ value: 7.5, period: '餐后' }, { value: 7.5 }, { value: 10.5, period: '餐后' }, { value: 3.5 }]
  expect(computeSugarStats(readings, classifyBloodSugar)).toMatchObject({
    max: 10.5,
    min: 3.5,
    avg: 7.25,
    normalCount: 1,
    highCount: 2,
    lowCount: 1,
    rate: 25,
  })
})

// The 10 shows that values are sorted as numbers: as text it would come first and shift the
// middle.
it.each([
  [[10, 5, 7, 6], 6.5],
  [[10, 5, 6], 6],
  [[5], 5],
])('the median of %j is %d', (values, median) => {
  expect(statsOf(values).median).toBe(median)
})

it('has no figures without readings', () => {
  expect(statsOf([])).toMatchObject({ max: null, min: null, avg: null, median: null, rate: null, total: 0 })
})
