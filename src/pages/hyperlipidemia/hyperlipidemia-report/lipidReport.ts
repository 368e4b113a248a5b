/*
 * Builds the blood lipid report from a list of tests. `statsOf` first reduces the tests to one set
 * of figures, and the tiles, summary, verdict and copied lines are all derived from that set, so
 * they agree with each other. Without a measured value there are no figures and no report.
 */
import { sentenceOf, type Report, type ReportVerdict } from '@/components/chronic/report/report'
import {
  levelIn,
  lipidOverallLevel,
  lipids,
  measuredValue,
  type LipidKey,
  type LipidTest,
} from '@/health/lipids/levels'
import { computeLipidStats } from '@/health/lipids/statistics'
import { formatOneDecimal, roundOrNull } from '@/lib/numbers'

/**
 * The order here is the order in which findings are listed. A level without a text adds no
 * finding, which is how normal values drop out; `normal?: never` lets a normal level be used as an
 * index all the same.
 */
const findingTexts: [LipidKey, { warning: string; danger?: string; normal?: never }][] = [
  ['totalCholesterol', { warning: '总胆固醇边缘升高', danger: '总胆固醇升高' }],
  ['ldl', { warning: '低密度脂蛋白边缘升高', danger: '低密度脂蛋白升高' }],
  ['triglyceride', { warning: '甘油三酯边缘升高', danger: '甘油三酯升高' }],
  ['hdl', { warning: '高密度脂蛋白偏低（保护因素不足）' }],
]

/** Halves go up, as in the averages: a single 5.35 must not read 5.3 beside its average of 5.4. */
const valueText = (value: number | undefined) => formatOneDecimal(roundOrNull(value ?? null, 1))

const hasValue = (test: LipidTest) => lipids.some(({ key }) => measuredValue(test, key))

/**
 * Compares only the two tests given. A lipid missing from either is left out, even if a test
 * between them has it, and the result is an empty string when nothing can be compared. Total
 * cholesterol of 7 and then 5.2 gives "总胆固醇 7.0→5.2".
 */
function changeBetween(first: LipidTest, latest: LipidTest) {
  const change = (name: string, key: LipidKey) =>
    first[key] && latest[key] && `${name} ${valueText(first[key])}→${valueText(latest[key])}`
  return [change('总胆固醇', 'totalCholesterol'), change('LDL', 'ldl')].filter(Boolean).join('，')
}

/** The tests come newest first. One without any value is counted, but is neither the latest nor the first. */
function statsOf(tests: LipidTest[]) {
  // With a single measured test `earlier` is empty, so the change is worked out against `{}` and
  // comes out empty.
  const [latest, ...earlier] = tests.filter(hasValue)
  if (!latest) return undefined
  // Averages get all the tests, not just the measured ones, and are rounded to one decimal here,
  // so tiles and copied text show the same figure.
  const averageOf = (key: LipidKey) => roundOrNull(computeLipidStats(tests, key)?.avg ?? null, 1)
  return {
    count: tests.length,
    latest,
    avgTc: averageOf('totalCholesterol'),
    avgTg: averageOf('triglyceride'),
    avgLdl: averageOf('ldl'),
    avgHdl: averageOf('hdl'),
    abnormal: findingTexts.flatMap(([key, texts]) => texts[levelIn(latest, key)] ?? []),
    changeText: changeBetween(earlier.at(-1) ?? {}, latest),
  }
}

type LipidReportStats = NonNullable<ReturnType<typeof statsOf>>

/**
 * Only null and undefined become dashes; a zero would be shown as a number.
 */
const tile = (label: string, value: number | null | undefined) => ({ label, value: value ?? '--' })

const tileRowsOf = ({ latest, avgLdl, avgTg }: LipidReportStats) => [
  [
    tile('总胆固醇 TC', latest.totalCholesterol),
    tile('低密度 LDL', latest.ldl),
    tile('甘油三酯 TG', latest.triglyceride),
  ],
  [tile('高密度 HDL', latest.hdl), tile('LDL 均值', avgLdl), tile('TG 均值', avgTg)],
]

/** Says nothing of a value that wasn't measured. */
const allInRange = (test: LipidTest) =>
  lipids.every(({ key }) => measuredValue(test, key))
    ? '最近一次各项在一般人群参考范围内'
    : '最近一次已测项目在一般人群参考范围内'

const summaryOf = ({ count, latest, changeText, abnormal }: LipidReportStats) =>
  sentenceOf(
    `共记录 ${count} 次血脂`,
    changeText && `变化：${changeText} mmol/L`,
    abnormal.length ? `最近一次提示：${abnormal.join('、')}` : allInRange(latest),
    '个体 LDL 控制目标需由医生按心血管危险分层确定',
  )

/**
 * The findings decide whether the verdict is normal; `lipidOverallLevel` sets the severity only
 * once there is at least one.
 */
function verdictOf({ latest, abnormal }: LipidReportStats): ReportVerdict {
  if (!abnormal.length) return { level: 'normal', text: `${allInRange(latest)}，建议每 3–6 个月复查 ✅` }
  return {
    level: lipidOverallLevel(latest).levelType,
    findings: abnormal,
    text: '建议低脂饮食、规律有氧运动，并由医生结合心血管风险确定 LDL 控制目标。',
  }
}

/**
 * An empty string stands for a blank line in `copyLines`, so a missing change is passed as
 * undefined instead.
 */
function statsLines({ count, latest, changeText, abnormal, ...stats }: LipidReportStats) {
  // The names on the left must keep the order of the values on the right, here and for the
  // averages below.
  const [tc, tg, ldl, hdl] = [latest.totalCholesterol, latest.triglyceride, latest.ldl, latest.hdl].map(valueText)
  const [avgTc, avgTg, avgLdl, avgHdl] = [stats.avgTc, stats.avgTg, stats.avgLdl, stats.avgHdl].map(formatOneDecimal)
  return [
    `检测次数：${count} 次`,
    `最近一次（mmol/L）：总胆固醇 ${tc}、甘油三酯 ${tg}、低密度脂蛋白 ${ldl}、高密度脂蛋白 ${hdl}`,
    `平均（mmol/L）：TC ${avgTc}、TG ${avgTg}、LDL ${avgLdl}、HDL ${avgHdl}`,
    changeText || undefined,
    `结果：${abnormal.join('、') || '一般人群参考范围内'}`,
  ]
}

export function buildLipidReport(tests: LipidTest[]): Report | undefined {
  const stats = statsOf(tests)
  if (!stats) return undefined
  return {
    title: '血脂管理报告',
    dateLabel: `近期 ${stats.count} 次记录`,
    statsTitle: '最近一次血脂四项 (mmol/L)',
    tileRows: tileRowsOf(stats),
    summary: summaryOf(stats),
    verdict: verdictOf(stats),
    note: '注：本报告为自我监测记录汇总，不替代医学诊断；LDL 控制目标需按 ASCVD 危险分层由医生确定。',
    copyTitle: '血脂管理报告（近期）',
    copyLines: [
      ...statsLines(stats),
      '',
      '注：本报告为自我监测记录汇总，不替代诊断；LDL 目标需按心血管危险分层由医生确定。',
    ],
  }
}
