/*
 * Checks the trend's figures, the order of its rows and its handling of missing values.
 */
import { expect, it } from 'vitest'
import { buildSugarTrend } from './sugarTrend'

const trendOf = (...values: (number | undefined)[]) =>
  buildSugarTrend(
    values.map(value => ({ value, period: '空腹', note: '', formattedTime: '' })),
    '7d',
  )

// The average is 17.8 / 3, and 2 of 3 on target make 67%; the missing value enters neither, yet
// keeps its row.
it('counts 3.9 up to 7 as on target, and lists the oldest first', () => {
  const { figures, rows } = trendOf(7, 6.9, undefined, 3.9)
  expect(figures?.map(({ value }) => value)).toEqual(['5.9', '67%', '7.0', '3.9'])
  expect(rows.map(({ figure }) => figure?.level)).toEqual(['达标', undefined, '达标', '偏高'])
})

it('gives no rate without a value', () => {
  expect(trendOf(undefined)).toMatchObject({ figures: undefined, rows: [{ figure: { value: '--' } }] })
})
