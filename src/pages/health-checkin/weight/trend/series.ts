/*
 * Turns weight records into the points and figures of a trend chart. `trendOf` picks the records
 * of the time window that are plausible and have a value for the metric, and puts them oldest
 * first. `pointsOf` then draws them singly or as means, while `statsOf` works on the same single
 * records. Both rely on that order.
 */
import { isPlausibleWeight } from '@/health/body/bmi'
import { dayInMs, localDateTimeText } from '@/lib/dates'
import { groupBy } from '@/lib/groupBy'
import { mean } from '@/lib/numbers'
import { periodLabel } from '@/lib/periods'
import { bestKnownClock, type Weight } from '@/services/checkins'
import type { TrendMetric } from './metrics'

const windowDays = { recent: 3, week: 7, month: 30, year: 365 }

export type TimeWindow = keyof typeof windowDays

export const timeWindows: readonly { value: TimeWindow; label: string }[] = [
  { value: 'recent', label: '最近' },
  { value: 'week', label: '周' },
  { value: 'month', label: '月' },
  { value: 'year', label: '年' },
]

export interface TrendPoint {
  value: number
  dateLabel: string
  /** Empty for a mean, and for a weight that has only its day. */
  timeLabel: string
}

export interface Trend {
  /** Oldest first. */
  points: TrendPoint[]
  /** Of the single records, not of their means. Null when there are none. */
  stats: Record<'max' | 'min' | 'avg' | 'change', string> | null
}

/** The course of a metric over the last days. `weights` are newest first. */
export function trendOf(weights: readonly Weight[], { read }: TrendMetric, span: TimeWindow, now = Date.now()): Trend {
  // `createTime` is compared as text. A record with only its day sorts before any time of that
  // day, so it falls out when the window begins on its day.
  const since = localDateTimeText(new Date(now - windowDays[span] * dayInMs))
  // The filter makes a new array, so reversing it leaves the caller's list as it was. Requiring a
  // value above 0 drops records where the metric is unknown.
  const records = weights
    .filter(record => record.createTime >= since && isPlausibleWeight(record.weight, record.height) && read(record) > 0)
    .reverse()
  return { points: pointsOf(records, read, span), stats: statsOf(records.map(read)) }
}

const monthAndDay = (date: string) => date.slice(5)

function pointsOf(records: Weight[], read: TrendMetric['read'], span: TimeWindow): TrendPoint[] {
  if (span === 'recent' || span === 'week') {
    return records.map(record => ({
      value: read(record),
      dateLabel: monthAndDay(record.date),
      timeLabel: bestKnownClock(record),
    }))
  }
  // A month has one point per day, a year one per calendar month. Thirty days can't hold the same
  // month and day twice, so the year can be left off those labels.
  const groups = groupBy(records, ({ date }) => (span === 'month' ? monthAndDay(date) : periodLabel(date, 'month')))
  return [...groups].map(([dateLabel, group]) => ({ value: mean(group.map(read)), dateLabel, timeLabel: '' }))
}

function statsOf(values: number[]): Trend['stats'] {
  const [oldest, newest] = [values[0], values.at(-1)]
  // Without this, an empty list would give infinite extremes. A single record passes and has a
  // change of 0.00.
  if (oldest === undefined || newest === undefined) return null
  return {
    max: Math.max(...values).toFixed(2),
    min: Math.min(...values).toFixed(2),
    avg: mean(values).toFixed(2),
    change: (newest - oldest).toFixed(2),
  }
}
