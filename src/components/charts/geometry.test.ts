/*
 * Checks how chart values are held within their axis and how crowded labels are thinned out.
 */
import { expect, it } from 'vitest'
import { spread, valueAxis, withoutOverlap } from './geometry'

it('keeps a value outside the axis at its edge', () => {
  expect([-1, 3, 12, 25].map(valueAxis(0, 12, 2).yOf)).toEqual([100, 75, 0, 0])
})

// "10月" takes 2.12 em, plus a gap of 0.3. That is 8.1% of 30 em, less than the 9.1% between
// months, but 16.1% of 15 em, so there every second label goes, counted back from December.
it.each([
  [30, '1月 2月 3月 4月 5月 6月 7月 8月 9月 10月 11月 12月'],
  [15, '2月 4月 6月 8月 10月 12月'],
])('labels a plot of %s em evenly, up to the last label', (width, shown) => {
  const months = Array.from({ length: 12 }, (_, index) => ({ at: spread(index, 12), text: `${index + 1}月` }))
  expect(withoutOverlap(months, width).map(({ text }) => text)).toEqual(shown.split(' '))
})
