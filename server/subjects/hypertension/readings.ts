/*
 * Turns stored blood pressure rows into readings, sums up a list of them and words the sum as a
 * Chinese sentence. A row goes through readingOf, the resulting list through statsOf, and that
 * result through summaryOf. An empty list travels on as undefined and ends as an empty text.
 */
import { pressureBadge } from '@/health/chronic/levels'
import { measuredTime, shortTime } from '@/lib/dates'
import { textOf } from '@/lib/json'
import { mean, numberOf } from '@/lib/numbers'
import type { HypertensionReading, HypertensionStats } from '@/services/chronic/hypertension'
import type { BloodPressureRow } from '@/services/healthArchive'

export function readingOf(row: BloodPressureRow): HypertensionReading {
  const time = measuredTime(textOf(row.measure_time), textOf(row.created_at))
  const pressure = { systolic: numberOf(row.systolic), diastolic: numberOf(row.diastolic) }
  // A low pressure leaves this function with the level 'normal'. isInTarget therefore asks
  // pressureBadge again with the two numbers, and a low reading isn't counted as in target.
  const { level } = pressureBadge(pressure)
  return {
    ...pressure,
    measureTime: shortTime(time),
    dateDisplay: time.slice(5, 10),
    heartRate: numberOf(row.heart_rate) || undefined,
    period: textOf(row.period) || undefined,
    level: level === 'low' ? 'normal' : level,
  }
}

/** Below 140/90, and not low. */
const isInTarget = (reading: HypertensionReading) => ['normal', 'elevated'].includes(pressureBadge(reading).level)

export function statsOf(readings: HypertensionReading[]): HypertensionStats | undefined {
  // Without this, Math.max and Math.min would give -Infinity and Infinity for an empty list.
  if (!readings.length) return undefined
  const systolic = readings.map(reading => reading.systolic)
  const diastolic = readings.map(reading => reading.diastolic)
  return {
    avgSystolic: Math.round(numberOf(mean(systolic))),
    avgDiastolic: Math.round(numberOf(mean(diastolic))),
    maxSystolic: Math.max(...systolic),
    maxDiastolic: Math.max(...diastolic),
    minSystolic: Math.min(...systolic),
    minDiastolic: Math.min(...diastolic),
    normalCount: readings.filter(isInTarget).length,
    totalCount: readings.length,
  }
}

/** Tells the figures and draws no conclusion. */
export function summaryOf(stats: HypertensionStats | undefined): string {
  if (!stats) return ''
  const { totalCount, normalCount, avgSystolic, avgDiastolic } = stats
  return `共测量 ${totalCount} 次，平均 ${avgSystolic}/${avgDiastolic} mmHg，其中 ${normalCount} 次达标（低于 140/90 且不偏低）。`
}
