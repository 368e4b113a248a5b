/*
 * Builds the points, ticks and date range of the blood sugar detail chart. `buildSugarChart` picks
 * a builder by period. A day shows its readings one by one at their times, while the longer
 * periods divide the readings into columns and show a mean for each. All points pass through
 * `pointAt`, which judges the value and writes its text, and horizontal places are percentages of
 * the chart's width.
 */
import { spread, type Tick } from '@/components/charts/geometry'
import { classifyBloodSugar } from '@/health/sugar/levels'
import { groupBy } from '@/lib/groupBy'
import { mean } from '@/lib/numbers'
import { inPeriod, partsOfDay, periodRange, shiftDay, weekDays, type Period } from '@/lib/periods'
import { evenTicks, sugarFigure, sugarPoint, type DatedSugar, type SugarPoint } from './sugarReadings'

export interface SugarChartPoint extends SugarPoint {
  /** What: 7.4 mmol/L · 高血糖. */
  text: string
}

interface SugarChart {
  points: SugarChartPoint[]
  ticks: Tick[]
  dateRangeText: string
}

function pointAt(x: number, label: string, value: number, period: string): SugarChartPoint {
  const { level, levelType } = classifyBloodSugar(value, period)
  // `level` follows the spread, so the judgement by period decides over any level that
  // `sugarPoint` sets.
  return { ...sugarPoint(x, label, value), level: levelType, text: `${sugarFigure(value)} mmol/L · ${level}` }
}

/** A day or a year. Its readings have a date that begins with `key`. */
type Column = { key: string; label: string }

/** One point for each column with readings. Their mean is judged as a fasting value. */
function meanPoints(readings: readonly DatedSugar[], columns: Column[]): SugarChartPoint[] {
  // The keys of one chart must be equally long, as the first sets how much of a date is compared:
  // 10 characters for a day, 4 for a year.
  const byKey = groupBy(readings, ({ date }) => date.slice(0, columns[0]?.key.length))
  return columns.flatMap(({ key, label }, index) => {
    const values = byKey.get(key)?.map(({ value }) => value)
    // The index counts empty columns too, so a gap in the readings stays visible as a gap between
    // points.
    return values ? pointAt(spread(index, columns.length), label, mean(values), '空腹') : []
  })
}

function dayChart(readings: readonly DatedSugar[], day: string): SugarChart {
  const points = inPeriod(readings, day, 'day').map(({ value, period, time }) => {
    // A reading without a time stands in the middle of its day.
    const [hours = 0, minutes = 0] = (time || '12:00').split(':').map(Number)
    // 07:12 is 7.2 hours, and 7.2 / 24 gives 30.
    return pointAt(((hours + minutes / 60) / 24) * 100, time || '--:--', value, period)
  })
  // `map` made a new array, so sorting in place leaves the caller's readings alone.
  return {
    points: points.sort((one, other) => one.x - other.x),
    ticks: evenTicks(['00:00', '06:00', '12:00', '18:00', '24:00']),
    dateRangeText: day,
  }
}

function weekChart(readings: readonly DatedSugar[], day: string): SugarChart {
  const { start, end } = periodRange(day, 'week')
  const columns = weekDays.map((name, index) => {
    // Full dates as keys keep a week correct across the new year; only the label drops the year.
    const key = shiftDay(start, 'day', index)
    return { key, label: `${name} ${key.slice(5)}` }
  })
  return {
    points: meanPoints(readings, columns),
    ticks: evenTicks(weekDays),
    dateRangeText: `${start.slice(5)} 至 ${end.slice(5)}`,
  }
}

function monthChart(readings: readonly DatedSugar[], day: string): SugarChart {
  const { start, end } = periodRange(day, 'month')
  // The last day's date is also the number of days, 28 for February 2026.
  const { month, date: length } = partsOfDay(end)
  const columns = Array.from({ length }, (_, index) => ({
    key: shiftDay(start, 'day', index),
    label: `${month}月${index + 1}日`,
  }))
  return {
    points: meanPoints(readings, columns),
    ticks: [1, 5, 10, 15, 20, 25, length].map(date => ({ at: spread(date - 1, length), text: String(date) })),
    dateRangeText: start.slice(0, 7),
  }
}

/** The last five years, whatever day is picked. */
function yearChart(readings: readonly DatedSugar[]): SugarChart {
  // Oldest first, so that the columns run from left to right and `years[0]` begins the range.
  const years = [4, 3, 2, 1, 0].map(back => String(new Date().getFullYear() - back))
  const columns = years.map(key => ({ key, label: `${key}年` }))
  return { points: meanPoints(readings, columns), ticks: evenTicks(years), dateRangeText: `${years[0]}-${years[4]}` }
}

const charts = { day: dayChart, week: weekChart, month: monthChart, year: yearChart }

export const buildSugarChart = (readings: readonly DatedSugar[], day: string, period: Period) =>
  charts[period](readings, day)
