import { gradeSugarByLimit } from '@/health/sugar/levels'
import { computeSugarStats } from '@/health/sugar/statistics'
import { inPeriod, periodLabel, periodRange, type Period } from '@/lib/periods'
import type { DatedSugar } from '../sugarReadings'

/** One side of the comparison: the period that holds a day. */
export function comparedPeriod(all: readonly DatedSugar[], day: string, period: Period) {
  const readings = inPeriod(all, day, period)
  return {
    label: periodLabel(day, period),
    start: periodRange(day, period).start,
    readings,
    stats: computeSugarStats(readings, gradeSugarByLimit),
  }
}

export type ComparedPeriod = ReturnType<typeof comparedPeriod>

/** Compared with itself, any period would be called stable. */
export const isSamePeriod = (one: ComparedPeriod, other: ComparedPeriod) => one.start === other.start

export const samePeriodText = '两个日期在同一时间段内，请重新选择对比日期'
