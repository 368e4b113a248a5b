/*
 * Checks the places of the dots: the lowest value sits at y 100 and the highest at 0, equal values
 * at 100, and an unmeasured 0 gets no dot.
 */
import { expect, it } from 'vitest'
import { buildLipidMiniChart } from './miniChart'

it.each([
  [[3], [[5, 100]]],
  [
    [3, 3],
    [
      [5, 100],
      [95, 100],
    ],
  ],
  [
    [3, 0, 4, 2],
    [
      [5, 100],
      [50, 0],
      [95, 50],
    ],
  ],
  [[0], []],
])('places %j, newest first, at %j', (values, places) => {
  const readings = values.map(ldl => ({ date: '2024-05-01', ldl }))
  expect(buildLipidMiniChart(readings, 'ldl').map(({ x, y }) => [x, y])).toEqual(places)
})
