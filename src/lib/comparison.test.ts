/*
 * Checks the texts and the change type that `compareRow` returns, with a table of cases.
 */
import { expect, it } from 'vitest'
import { compareRow } from './comparison'

// 0.1 + 0.2 exceeds 0.3 by about 5.5e-17, which is under the tolerance of 1e-9, so it counts as
// unchanged.
it.each([
  [5.5, 5.8, {}, { select: '5.50', compare: '5.80', change: '↓ 0.30', changeType: 'down' }],
  [70, 68.5, { unit: 'kg' }, { change: '↑ 1.50kg', changeType: 'up' }],
  [0.1 + 0.2, 0.3, { unchanged: '无变化' }, { change: '无变化', changeType: 'none' }],
  [3, 3, { decimals: 0 }, { select: '3', change: '0' }],
  [5.5, null, {}, { compare: '--', change: '--', changeType: 'none' }],
])('compares %s with %s', (select, compare, format, row) => {
  expect(compareRow(select, compare, format)).toMatchObject(row)
})
