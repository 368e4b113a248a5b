/*
 * Lays out blood pressure readings as systolic and diastolic bars, with a day tick for each
 * reading and one text that lists them all.
 */
import { spread, valueAxis, type Bar } from '@/components/charts/geometry'
import type { Pressure } from '@/health/pressure/levels'
import type { DatedPressure } from '@/health/pressure/statistics'
import { figureOf, shortDay } from './pressureReadings'

const chartTop = 150
export const abnormalAxis = valueAxis(0, chartTop, 30)

/** Two bars for each reading. The readings are newest first, and the oldest stands at the left. */
export function buildAbnormalChart(readings: readonly DatedPressure[]) {
  // `toReversed` copies, so the caller's newest-first list stays as it is.
  const columns = readings.toReversed().map((reading, index) => ({ reading, x: spread(index, readings.length, 8) }))
  // A missing value or 0 gives no bar, but its column keeps its place. Only a value above the axis
  // top is written out: 156 is, 150 is not.
  const barsOf = (series: keyof Pressure): Bar[] =>
    columns.flatMap(({ x, reading: { [series]: value } }) =>
      value ? { x, top: abnormalAxis.yOf(value), bottom: 100, figure: value > chartTop ? String(value) : '' } : [],
    )
  return {
    systolic: barsOf('systolic'),
    diastolic: barsOf('diastolic'),
    ticks: columns.map(({ x, reading }) => ({ at: x, text: shortDay(reading.date) })),
    label: ['异常统计图', ...columns.map(({ reading }) => `${reading.date} ${figureOf(reading)}`)].join('；'),
  }
}
