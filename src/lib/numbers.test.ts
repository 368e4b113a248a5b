/*
 * Checks which values count as numbers, and the text with two decimals.
 */
import { expect, it } from 'vitest'
import { formatFixed2, toNumberOrNull } from './numbers'

it('accepts numbers and numeric text, but no other value that converts to a number', () => {
  // `Number` alone would turn true into 1, [7] into 7 and a blank text into 0.
  expect([' 7 ', 0, '', ' ', null, true, [7], Infinity, '7kg'].map(toNumberOrNull)).toEqual([
    7,
    0,
    ...Array.from({ length: 7 }, () => null),
  ])
  expect([65, '65.256', null].map(formatFixed2)).toEqual(['65.00', '65.26', ''])
})
