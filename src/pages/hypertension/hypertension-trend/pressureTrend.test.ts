/*
 * Checks the rows of the trend and the dots drawn from them. `chartOf` chains both builders, so
 * its input is newest first while the dots come out oldest first.
 */
import { expect, it } from 'vitest'
import type { HypertensionReading, HypertensionStats } from '@/services/chronic/hypertension'
import { buildPressureTrend } from './pressureTrend'
import { buildPressureChart } from './systolicDots'

/**
 * The default is neither low nor dangerous, so the chart is free to thin it out.
 */
const reading = (changes: object = {}): HypertensionReading => ({
  measureTime: '2026-03-09 08:00',
  dateDisplay: '03-09',
  systolic: 120,
  diastolic: 70,
  level: 'elevated',
  ...changes,
})
const many = (length: number) => Array.from({ length }, () => reading())
const rowsOf = (records: HypertensionReading[]) => buildPressureTrend({ records, trendSummary: '' }).rows
const chartOf = (records: HypertensionReading[]) => buildPressureChart(rowsOf(records))

// A low value overrides the server's grade, and a missing grade is worked out from 120/70.
it.each([
  [{ level: 'normal' }, '正常'],
  [{ level: 'normal', systolic: 85 }, '偏低'],
  [{ level: 'grade2' }, '2级'],
  [{ level: undefined }, '高值'],
])('a reading with %o is %s', (changes, level) => {
  expect(rowsOf([reading(changes)])[0]?.figure.level).toBe(level)
})

it('says so when the list is shorter than the statistics', () => {
  // The cast is enough because the note reads nothing but the total.
  const noteOf = (totalCount: number) =>
    buildPressureTrend({ records: many(200), stats: { totalCount } as HypertensionStats, trendSummary: '' }).cutNote
  expect(noteOf(365)).toBe('以上统计包含全部 365 条记录，以下仅显示最近 200 条')
  expect(noteOf(200)).toBeUndefined()
})

// The step is a thirtieth of the count, rounded down: 59 gives 1 and draws all, 60 gives 2 and
// draws 30, 200 gives 6 and draws indexes 0 to 198, which are 34.
it.each([
  [59, 59],
  [60, 30],
  [200, 34],
])('%d readings draw %d dots', (count, dots) => {
  expect(chartOf(many(count)).dots).toHaveLength(dots)
})

it('never thins out a low or dangerous reading', () => {
  const records = [reading({ systolic: 170, level: 'grade2' }), reading({ systolic: 80 }), ...many(198)]
  expect(chartOf(records).dots.slice(-2)).toMatchObject([
    { title: '2026-03-09 08:00 80/70' },
    { x: 100, level: 'danger' },
  ])
  // Reversed, the low reading has index 1, which a step of 6 would skip.
  expect(chartOf([...many(198), reading({ systolic: 80 }), reading()]).dots[1]?.title).toContain('80/70')
})

it('draws the oldest at the left, and writes the figure of a dot beyond the scale', () => {
  const { dots, xTicks } = chartOf([
    reading({ systolic: 230, dateDisplay: '03-10' }),
    reading(),
    reading({ systolic: 60 }),
  ])
  // 60 stands exactly on the lower edge and needs no figure; 230 is held at the upper edge.
  expect(dots).toMatchObject([
    { x: 0, y: 100, figure: undefined },
    { x: 50, y: 50 },
    { x: 100, y: 0, figure: '230' },
  ])
  expect(xTicks).toEqual([
    { at: 0, text: '03-09' },
    { at: 100, text: '03-10' },
  ])
})
