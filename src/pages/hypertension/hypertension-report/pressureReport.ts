/*
 * Builds one report for the screen and for copying out of the same 30 days of data. The statistics
 * supply the tiles, the copied figures and most of the verdict; the single readings are searched
 * for a low pressure, which the statistics don't reveal.
 */
import type { Report, ReportVerdict } from '@/components/chronic/report/report'
import { pressureBadge } from '@/health/chronic/levels'
import type { HypertensionReading, HypertensionRecords, HypertensionStats } from '@/services/chronic/hypertension'
import { pressurePairs } from '../pressurePairs'

const title = '高血压管理报告'
const lowText = '近30天出现过血压偏低（低于 90/60 mmHg），请告知医生'

function verdictOf(stats: HypertensionStats, records: HypertensionReading[]): ReportVerdict {
  const missed = stats.totalCount - stats.normalCount
  // The server has no grade for a low pressure, and may count it as on target.
  const hasLow = records.some(reading => pressureBadge(reading).level === 'low')
  // Missed targets are judged first, and a low pressure is added to their text, so neither hides
  // the other.
  if (missed > 0) {
    const missedText = `近30天有 ${missed} 次血压未达标，建议加强监测`
    // The two maxima may come from different readings, so this judges the worst pair the month
    // could hold: 138/110 is dangerous for its diastolic value alone.
    const { levelType } = pressureBadge({ systolic: stats.maxSystolic, diastolic: stats.maxDiastolic })
    return {
      level: levelType === 'danger' ? 'danger' : 'warning',
      text: hasLow ? `${missedText}。${lowText}` : missedText,
    }
  }
  if (hasLow) return { level: 'warning', text: lowText }
  return { level: 'normal', text: '近期血压控制良好，未发现异常 ✅' }
}

function tilesOf(stats: HypertensionStats) {
  const { average, highest, onTarget } = pressurePairs(stats)
  return [
    { label: '平均血压 (mmHg)', value: average },
    { label: '最高血压', value: highest },
    { label: '达标次数', value: onTarget },
  ]
}

/**
 * The lowest pair is written in the copy but has no tile.
 */
function statsLines(stats: HypertensionStats) {
  const { average, highest, lowest, onTarget } = pressurePairs(stats)
  return [`平均血压：${average}mmHg`, `最高：${highest}`, `最低：${lowest}`, `达标率：${onTarget}`]
}

/** `memberNotice` goes into the copy, so that a doctor doesn't take a relative's readings for the sender's. */
export function buildPressureReport(
  { records, stats, trendSummary }: HypertensionRecords,
  memberNotice?: string,
): Report | undefined {
  // Readings without statistics still give a report, with no tiles and no verdict.
  if (!stats && !records.length) return undefined
  return {
    title,
    dateLabel: '近30天',
    statsTitle: '血压控制情况',
    tileRows: stats ? [tilesOf(stats)] : [],
    summary: trendSummary,
    verdict: stats && verdictOf(stats, records),
    copyTitle: title,
    copyLines: [
      memberNotice,
      '时段：近30天',
      ...(stats ? statsLines(stats) : []),
      ...(trendSummary ? ['', trendSummary] : []),
      '',
    ],
  }
}
