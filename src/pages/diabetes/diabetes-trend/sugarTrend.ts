/*
 * Builds the trend page's data for a chosen range: summary figures and one row per reading. Both
 * come from the same narrowed readings, but the figures skip readings without a value while the
 * rows keep them. One grading serves every reading whatever its period, which the explanation
 * tells the reader.
 */
import { recentReadings } from '@/components/chronic/recentReadings'
import { daysIn, type Trend, type TrendRow } from '@/components/chronic/trend/trend'
import { gradeSugarForTrend } from '@/health/sugar/levels'
import { computeSugarStats } from '@/health/sugar/statistics'
import { formatOneDecimal, roundOrNull } from '@/lib/numbers'
import type { TrendRange } from '@/services/chronic/hypertension'
import type { SugarReading } from '@/services/chronic/readings'

/**
 * A missing value shows "--" and gets no grade.
 */
const rowOf = ({ value, note, formattedTime }: SugarReading): TrendRow => ({
  time: formattedTime,
  note,
  figure: { value: value ?? '--', unit: 'mmol/L', ...(value ? gradeSugarForTrend(value) : {}) },
})

function figuresOf(readings: SugarReading[]) {
  const measured = readings.flatMap(({ value }) => (value ? { value } : []))
  const { avg, rate, max, min } = computeSugarStats(measured, gradeSugarForTrend)
  // A null rate means there is nothing to summarise, and the explanation then goes too.
  if (rate === null) return undefined
  return [
    { label: '平均值 mmol/L', value: formatOneDecimal(roundOrNull(avg, 1)) },
    { label: '达标率', value: `${Math.round(rate)}%` },
    { label: '最高', value: formatOneDecimal(max) },
    { label: '最低', value: formatOneDecimal(min) },
  ]
}

export function buildSugarTrend(fetched: SugarReading[], range: TrendRange, now = Date.now()): Trend {
  const { readings, cutNote } = recentReadings(fetched, daysIn[range], now)
  const figures = figuresOf(readings)
  return {
    figures,
    explanation: figures && '本页不分空腹和餐后，3.9-6.9 mmol/L 算作达标',
    cutNote,
    rows: readings.map(rowOf).reverse(),
  }
}
