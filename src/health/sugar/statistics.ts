/*
 * Works out the figures of a list of readings. The caller passes the grading rule, so the same
 * counting serves different limits, and each reading is graded by its own period. Every reading
 * lands in exactly one of the three counts.
 */
import { mean } from '@/lib/numbers'
import type { Level } from '../levels'

export interface SugarReading {
  /** mmol/L */
  value: number
  period?: string
}

/** The figures of a period. Without readings the counts are 0 and the other figures null. */
export interface SugarStats {
  max: number | null
  min: number | null
  avg: number | null
  median: number | null
  total: number
  normalCount: number
  lowCount: number
  highCount: number
  /** The percentage of normal readings. */
  rate: number | null
}

export function computeSugarStats(
  readings: readonly SugarReading[],
  grade: (value: number, period?: string) => Level,
): SugarStats {
  const total = readings.length
  // map makes a new array, so sorting leaves the caller's readings in their order.
  const values = readings.map(({ value }) => value).sort((one, other) => one - other)
  const levels = readings.map(({ value, period }) => grade(value, period))
  const normalCount = levels.filter(({ levelType }) => levelType === 'normal').length
  // Low and high readings share the level type danger, so only the text tells them apart; `grade`
  // must use this one for low values.
  const lowCount = levels.filter(({ level }) => level === '低血糖').length
  // One middle value for an odd total, two for an even one: 3 gives slice(1, 2), 4 gives slice(1,
  // 3). The median is their mean.
  const middle = values.slice(Math.ceil(total / 2) - 1, Math.floor(total / 2) + 1)
  return {
    max: values.at(-1) ?? null,
    min: values[0] ?? null,
    avg: total ? mean(values) : null,
    median: total ? mean(middle) : null,
    total,
    normalCount,
    lowCount,
    highCount: total - normalCount - lowCount,
    rate: total ? (normalCount * 100) / total : null,
  }
}
