/*
 * Turns stored glucose readings into the 30-day report: tiles, summary, verdict and the lines to
 * copy. `buildSugarReport` narrows the readings to the window, drops those without a value, and
 * stops if none remain. `statsOf` then computes the figures once, and the tiles, texts and verdict
 * draw on that one object, so screen and copied text show the same numbers. Whether a reading is
 * on target depends on its period.
 */
import { recentReadings } from '@/components/chronic/recentReadings'
import { sentenceOf, type Report, type ReportVerdict } from '@/components/chronic/report/report'
import { classifyGlucoseByPeriod, isAfterMealPeriod, isFastingPeriod, isVeryHighSugar } from '@/health/sugar/levels'
import { computeSugarStats } from '@/health/sugar/statistics'
import { formatOneDecimal, mean, oneDecimal } from '@/lib/numbers'
import type { SugarReading } from '@/services/chronic/readings'

type Measured = SugarReading & { value: number }

/**
 * Null, not 0, stands for no readings, so that the callers can show their own placeholder.
 */
const averageOf = (readings: Measured[]) =>
  readings.length ? oneDecimal(mean(readings.map(({ value }) => value))) : null

/**
 * Needs at least one reading, since an empty list would make `inRate` 0 / 0. Multiplying by 100
 * before dividing keeps 23 of 40 at exactly 57.5, which rounds to 58. Fasting and after-meal
 * counts need not add up to the total, because other periods belong to neither.
 */
function statsOf(readings: Measured[]) {
  const { total, max, min, normalCount, lowCount } = computeSugarStats(readings, classifyGlucoseByPeriod)
  const fasting = readings.filter(({ period }) => isFastingPeriod(period))
  const afterMeal = readings.filter(({ period }) => isAfterMealPeriod(period))
  return {
    total,
    avgAll: averageOf(readings),
    avgFasting: averageOf(fasting),
    avgPost: averageOf(afterMeal),
    max: formatOneDecimal(max),
    min: formatOneDecimal(min),
    normalCount,
    lowCount,
    severeCount: readings.filter(({ value }) => isVeryHighSugar(value)).length,
    fastingCount: fasting.length,
    postCount: afterMeal.length,
    inRate: Math.round((normalCount * 100) / total),
  }
}

type DiabetesReportStats = ReturnType<typeof statsOf>

const tileRowsOf = (stats: DiabetesReportStats) => [
  [
    { label: '空腹平均 (mmol/L)', value: stats.avgFasting ?? '--' },
    { label: '餐后平均 (mmol/L)', value: stats.avgPost ?? '--' },
    { label: '达标率', value: `${stats.inRate}%` },
  ],
  [
    { label: '最高/最低', value: `${stats.max}/${stats.min}` },
    { label: '达标次数/总次数', value: `${stats.normalCount}/${stats.total}` },
    { label: '低血糖次数', value: stats.lowCount },
  ],
]

const summaryOf = ({ avgFasting, avgPost, inRate, lowCount, severeCount }: DiabetesReportStats) =>
  sentenceOf(
    avgFasting !== null && `空腹平均 ${avgFasting} mmol/L`,
    avgPost !== null && `餐后平均 ${avgPost} mmol/L`,
    `达标率约 ${inRate}%`,
    lowCount > 0 && `发生 ${lowCount} 次低血糖（<3.9），请注意定时定量进餐并随身备糖`,
    severeCount > 0 && `出现 ${severeCount} 次严重高血糖（≥16.7），建议尽快就医评估`,
  )

/**
 * The order is the rule: a severe high outranks a low, and both outrank readings merely off
 * target. With 17 and 3 only the severe high is named.
 */
function verdictOf({ severeCount, lowCount, normalCount, total }: DiabetesReportStats): ReportVerdict {
  if (severeCount)
    return { level: 'danger', text: `近30天出现 ${severeCount} 次严重高血糖（≥16.7 mmol/L），请尽快就医评估` }
  if (lowCount)
    return {
      level: 'danger',
      text: `近30天发生 ${lowCount} 次低血糖（<3.9 mmol/L），请定时定量进餐、随身备糖并咨询医生`,
    }
  if (normalCount < total)
    return { level: 'warning', text: `近30天有 ${total - normalCount} 次血糖未达标，建议规律监测空腹及餐后2小时血糖` }
  return { level: 'normal', text: '近期血糖控制良好，未发现明显异常 ✅' }
}

/**
 * The two counts at the end yield `false` at zero, and the copied text then has no such line.
 */
const statsLines = (stats: DiabetesReportStats) => [
  `记录次数：${stats.total} 次（空腹 ${stats.fastingCount}、餐后 ${stats.postCount}）`,
  `平均血糖：${stats.avgAll} mmol/L`,
  `空腹平均：${stats.avgFasting ?? '暂无'} mmol/L`,
  `餐后2h平均：${stats.avgPost ?? '暂无'} mmol/L`,
  `最高/最低：${stats.max} / ${stats.min} mmol/L`,
  `达标次数：${stats.normalCount}/${stats.total}（约${stats.inRate}%）`,
  stats.lowCount > 0 && `低血糖次数：${stats.lowCount} 次`,
  stats.severeCount > 0 && `严重高血糖：${stats.severeCount} 次`,
]

export function buildSugarReport(fetched: SugarReading[], now = Date.now()): Report | undefined {
  const { readings, cutNote } = recentReadings(fetched, 30, now)
  // Drops 0 along with missing values, so neither counts as a low reading.
  const measured = readings.filter((reading): reading is Measured => Boolean(reading.value))
  if (!measured.length) return undefined
  const stats = statsOf(measured)
  const summary = summaryOf(stats)
  return {
    title: '血糖管理报告',
    dateLabel: '近30天',
    cutNote,
    statsTitle: '血糖控制情况',
    tileRows: tileRowsOf(stats),
    summary,
    verdict: verdictOf(stats),
    note: '注：本报告为自我监测记录汇总，不替代医学诊断，具体诊疗方案请遵医嘱。',
    copyTitle: '血糖管理报告（近30天）',
    copyLines: [
      cutNote,
      ...statsLines(stats),
      '',
      summary,
      '',
      '注：本报告为自我监测记录汇总，不替代诊断，具体诊疗请遵医嘱。',
    ],
  }
}
