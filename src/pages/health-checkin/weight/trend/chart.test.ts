/*
 * Checks the geometry of the trend chart: the axis lines and their labels, the places of the dots,
 * and which figures stand above, below or not at all. Labels of the x axis are left empty, as they
 * play no part.
 */
import { expect, it } from 'vitest'
import { buildTrendChart } from './chart'

const chartOf = (values: number[]) => buildTrendChart(values.map(value => ({ value, dateLabel: '', timeLabel: '' })))

// For 60 and 90 the step is 5 and the axis runs from 55 to 95, which is 9 lines. That exceeds 8
// labels, so only every second line has one.
it.each([
  [[65.3], 5, '64 65 66 67 68'],
  [[60, 60], 5, '59 60 61 62 63'],
  [[60, 66], 6, '58 60 62 64 66 68'],
  [[60, 90], 9, '60 70 80 90'],
  [[50, 150], 23, '45 60 75 90 105 120 135 150'],
  [[1200, 1350], 6, '1150 1200 1250 1300 1350 1400'],
])('gives %j an axis of %i lines, labelled %s', (values, lines, labels) => {
  const { yTicks } = chartOf(values)
  expect(yTicks).toHaveLength(lines)
  expect(yTicks.flatMap(({ text }) => text || []).join(' ')).toBe(labels)
})

it('places the points away from both sides, and a single one in the middle', () => {
  expect(chartOf([60, 61, 62]).dots).toMatchObject([
    { x: 15, y: 75 },
    { x: 50, y: 50 },
    { x: 85, y: 25 },
  ])
  // The axis runs from 64 to 68, so 65 lies a quarter up, at 75 percent from the top.
  expect(chartOf([65]).dots).toEqual([{ x: 50, y: 75, figure: '65.00' }])
})

it.each([
  [[63, 62, 61], 'above above below'],
  [[62, 60, 62], 'above below above'],
  [[68, 67, 66, 65, 64, 63, 62, 61], 'above - - - - - - below'],
  // Below it, the last figure would run into the dates.
  [[120, 60], 'above above'],
])('keeps the figures of %j off the line', (values, places) => {
  const { dots } = chartOf(values)
  expect(dots.map(dot => (dot.figureBelow ? 'below' : dot.figure ? 'above' : '-')).join(' ')).toBe(places)
})
