/*
 * Turns fetched lipid readings into the rows of the trend list. `recentReadings` narrows them to
 * the chosen range, then `rowOf` makes each one a row of its measured values with their levels.
 */
import { recentReadings } from '@/components/chronic/recentReadings'
import { daysIn, type Trend, type TrendRow } from '@/components/chronic/trend/trend'
import type { Level } from '@/health/levels'
import { lipidValueLabel } from '@/health/lipids/levels'
import type { TrendRange } from '@/services/chronic/hypertension'
import type { LipidReading } from '@/services/chronic/readings'

interface LipidRow extends TrendRow {
  /** Those that were measured. Each keeps its column, so that a value can be followed down the list. */
  values: ({ name: string; value: number; column: number } & Partial<Level>)[]
}

const columns = [
  ['TC', 'totalCholesterol'],
  ['TG', 'triglyceride'],
  ['LDL', 'ldl'],
  ['HDL', 'hdl'],
] as const

const rowOf = (reading: LipidReading): LipidRow => ({
  time: reading.formattedTime,
  values: columns.flatMap(([name, key], index) => {
    // Columns count from 1 and come from the position in `columns`, not among the measured values:
    // a reading with LDL alone still puts it in column 3.
    const value = reading[key]
    return value ? { name, value, column: index + 1, ...lipidValueLabel(value, key) } : []
  }),
})

/**
 * Rows come out in the opposite order to `readings`. `reverse` works on the new array from `map`,
 * so `readings` keeps its order. `now` can be passed in to fix the end of the range.
 */
export function buildLipidTrend(fetched: LipidReading[], range: TrendRange, now = Date.now()): Trend<LipidRow> {
  const { readings, cutNote } = recentReadings(fetched, daysIn[range], now)
  return {
    explanation: readings.length
      ? 'TC 总胆固醇，TG 甘油三酯，LDL 低密度脂蛋白，HDL 高密度脂蛋白；单位 mmol/L'
      : undefined,
    cutNote,
    rows: readings.map(rowOf).reverse(),
  }
}
