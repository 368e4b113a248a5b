/*
 * Checks the numbers behind the blood sugar charts, from stored entries to placed points, without
 * rendering a page. Places are percentages, with y counted down from the top: 6 mmol/L lies at 50,
 * 3 at 75, and 12 or more at 0. The detail chart covers one period, while the comparison chart
 * lays two over the same columns.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { withoutOverlap, type Tick } from '@/components/charts/geometry'
import { buildSugarCompareChart } from './compare/compareChart'
import { buildSugarChart } from './detailChart'
import { sugarPoint, sugarReadings, topFigures, type DatedSugar, type SugarPoint } from './sugarReadings'

const reading = (date: string, value: number, period = '空腹', time = ''): DatedSugar => ({ date, value, period, time })
/**
 * Rounded, so that the expected places can be written as whole numbers.
 */
const placed = (points: SugarPoint[]) => points.map(({ label, x, y }) => [label, Math.round(x), Math.round(y)])
const textsOf = (ticks: Tick[]) => ticks.map(({ text }) => text).join(' ')

// The test of the five years sets the clock, which must not reach the tests after it.
afterEach(() => vi.useRealTimers())

it('takes a time of day only from the day of the reading, and drops entries without a value', () => {
  const date = '2026-03-10'
  // Midnight counts as no time, so the second entry falls back on its upload. The third was
  // uploaded and the fourth created on another day, so neither has a time. The fifth has no value
  // and is dropped, which leaves four.
  const readings = sugarReadings([
    { id: 1, date, value: 5, createTime: `${date} 07:20:30` },
    { id: 2, date, value: 5, createTime: `${date} 00:00:00`, uploadTime: `${date} 09:15:00` },
    { id: 3, date, value: 5, createTime: `${date} 00:00:00`, uploadTime: '2026-03-12 09:15:00' },
    { id: 4, date, value: 5, createTime: '2026-03-12 09:15:00' },
    { id: 5, date, value: 0 },
  ])
  expect(readings.map(({ time }) => time)).toEqual(['07:20', '09:15', '', ''])
})

it('keeps the highest figure where those at the top edge have no room', () => {
  // 13 stands only 2 away from 25 and gives way. 12 would have room at 50 but gets no figure,
  // since it reaches the top edge without exceeding it.
  const figures = topFigures([sugarPoint(0, '', 25), sugarPoint(2, '', 13), sugarPoint(50, '', 12)])
  const labels = figures.map(({ x, y, figure = '' }) => ({ at: x, y, text: figure }))
  expect(withoutOverlap(labels, 20)).toEqual([{ at: 0, y: 0, text: '25.0' }])
})

describe('the detail chart', () => {
  it('places a day’s readings at their times, each judged by its period', () => {
    const day = '2026-03-10'
    const readings = [
      reading(day, 9, '餐后', '18:00'),
      reading(day, 3, '随机'),
      reading(day, 6, '空腹', '07:12'),
      reading('2026-03-09', 5),
    ]
    const { points } = buildSugarChart(readings, day, 'day')
    // 07:12 is 7.2 of 24 hours, so 30. The reading without a time stands at noon, and the one of
    // the day before is left out.
    expect(placed(points)).toEqual([
      ['07:12', 30, 50],
      ['--:--', 50, 75],
      ['18:00', 75, 25],
    ])
    expect(points.map(({ level }) => level)).toEqual(['normal', 'danger', 'warning'])
  })

  // 4 January 2026 is a Sunday, so its week began on 29 December. The readings of the 5th and the
  // 28th lie one day outside on either side.
  it('ends a week on its Sunday, across the new year', () => {
    const readings = ['2026-01-05', '2026-01-04', '2025-12-29', '2025-12-28'].map(day => reading(day, 6))
    const { points, dateRangeText } = buildSugarChart(readings, '2026-01-04', 'week')
    expect(placed(points)).toEqual([
      ['周一 12-29', 0, 50],
      ['周日 01-04', 100, 50],
    ])
    expect(dateRangeText).toBe('12-29 至 01-04')
  })

  // The first mean is 7.0, high for a fasting value though both readings were taken after a meal.
  // Equal readings must keep their own value: rounding errors in the sum could otherwise push 6.1
  // or 3.9 just below its limit. The last mean, 4.35, is shown as 4.4.
  it.each([
    [[5, 9], '7.0 mmol/L · 高血糖'],
    [[6.1, 6.1, 6.1], '6.1 mmol/L · 偏高'],
    [Array<number>(8).fill(3.9), '3.9 mmol/L · 正常'],
    [[4.1, 4.6], '4.4 mmol/L · 正常'],
  ])('judges the mean of %j as a fasting value: %s', (values, text) => {
    const readings = values.map(value => reading('2026-03-10', value, '餐后'))
    expect(buildSugarChart(readings, '2026-03-10', 'week').points).toMatchObject([{ text }])
  })

  it('ends a month at its last day', () => {
    // February 2026 has 28 days, so its last day stands at 100 and the last tick is 28 instead of
    // 31.
    const { points, ticks, dateRangeText } = buildSugarChart([reading('2026-02-28', 6)], '2026-02-03', 'month')
    expect(placed(points)).toEqual([['2月28日', 100, 50]])
    expect([textsOf(ticks), dateRangeText]).toEqual(['1 5 10 15 20 25 28', '2026-02'])
  })

  it('shows the last five years, whatever day is picked', () => {
    vi.setSystemTime('2026-03-10')
    // The two readings of 2025 merge into their mean of 6, in the fourth of five columns: 3 / 4 is
    // 75. The picked day itself lies before 2022 and has no point.
    const readings = [reading('2025-12-31', 7), reading('2025-01-01', 5), reading('2021-12-31', 5)]
    const { points, dateRangeText } = buildSugarChart(readings, '2021-12-31', 'year')
    expect([placed(points), dateRangeText]).toEqual([[['2025年', 75, 50]], '2022-2026'])
  })
})

describe('the comparison chart', () => {
  it('spreads the selected day’s readings in order of time, and leaves out the other day', () => {
    // An empty time sorts before any other. Places follow the order alone, so 07:00 stands at 50
    // here and not at 30 as in the detail chart.
    const readings = ['18:00', '', '07:00'].map(time => reading('2026-03-10', 6, '空腹', time))
    const { selected, compared, ticks } = buildSugarCompareChart(readings, [reading('2026-03-09', 5)], 'day')
    expect(placed(selected)).toEqual([
      ['--:--', 0, 50],
      ['07:00', 50, 50],
      ['18:00', 100, 50],
    ])
    expect([compared, textsOf(ticks)]).toEqual([[], '--:-- 07:00 18:00'])
  })

  // The days of the month are chosen among those with a tick, since the test finds the expected
  // place by its label. The mean of 5 and 7 is 6, hence 50, and 15 is held at the top edge.
  it.each([
    ['week', '2026-03-15', '周日', '2026-03-03', '周二'],
    ['month', '2026-03-25', '25', '2026-02-10', '10'],
    ['year', '2026-03-15', '3月', '2025-12-31', '12月'],
  ] as const)('puts the means of a %s above their own labels', (period, day, label, otherDay, otherLabel) => {
    const chart = buildSugarCompareChart([reading(day, 5), reading(day, 7)], [reading(otherDay, 15)], period)
    const xOf = (wanted: string) => chart.ticks.find(({ text }) => text === wanted)?.at
    expect(chart.selected).toMatchObject([{ x: xOf(label), y: 50 }])
    expect(chart.compared).toMatchObject([{ x: xOf(otherLabel), y: 0 }])
  })
})
