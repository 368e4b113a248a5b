/*
 * Turns the server's readings and statistics into the trend's figures, summary, note and rows. The
 * rows then feed the dot chart, which relies on their order from oldest to newest. Statistics may
 * be missing or cover more records than the list holds.
 */
import type { Trend, TrendRow } from '@/components/chronic/trend/trend'
import { pressurePeriods } from '@/health/chronic/diseases'
import { pressureBadge } from '@/health/chronic/levels'
import { levelOf, type Level } from '@/health/levels'
import type { HypertensionReading, HypertensionRecords, HypertensionStats } from '@/services/chronic/hypertension'
import { pressurePairs } from '../pressurePairs'

export interface PressureRow extends TrendRow {
  figure: { value: string; unit: string } & Level
  /**
   * Kept for the chart, which needs the numbers and the day, not the formatted texts.
   */
  reading: HypertensionReading
}

/**
 * The keys also decide which of the server's grades are known.
 */
const grades = {
  low: levelOf('偏低', 'warning'),
  normal: levelOf('正常', 'normal'),
  elevated: levelOf('高值', 'warning'),
  grade1: levelOf('1级', 'warning'),
  grade2: levelOf('2级', 'danger'),
  grade3: levelOf('3级', 'danger'),
}

/** The server's grade, except that it has none for a low pressure. An unknown grade is judged here too. */
function gradeOf(reading: HypertensionReading): Level {
  const { level } = pressureBadge(reading)
  // `Object.hasOwn` accepts no inherited name as a grade. A systolic value of 85 graded normal
  // becomes 偏低, and a missing grade falls back to the badge's level.
  return grades[level !== 'low' && Object.hasOwn(grades, reading.level) ? reading.level : level]
}

const rowOf = (reading: HypertensionReading): PressureRow => ({
  time: reading.measureTime,
  note: pressurePeriods.find(({ code }) => code === reading.period)?.word ?? reading.period,
  figure: { value: `${reading.systolic}/${reading.diastolic}`, unit: 'mmHg', ...gradeOf(reading) },
  reading,
})

function figuresOf(stats: HypertensionStats) {
  const { average, highest, lowest, onTarget } = pressurePairs(stats)
  return [
    { label: '平均', value: average },
    { label: '最高', value: highest },
    { label: '最低', value: lowest },
    { label: '达标', value: onTarget },
  ]
}

/**
 * `map` makes a new array, so reversing it leaves the caller's records in their order.
 */
export function buildPressureTrend({ records, stats, trendSummary }: HypertensionRecords): Trend<PressureRow> {
  const isCut = stats && stats.totalCount > records.length
  return {
    figures: stats && figuresOf(stats),
    summary: stats || records.length ? trendSummary : undefined,
    cutNote: isCut ? `以上统计包含全部 ${stats.totalCount} 条记录，以下仅显示最近 ${records.length} 条` : undefined,
    rows: records.map(rowOf).reverse(),
  }
}
