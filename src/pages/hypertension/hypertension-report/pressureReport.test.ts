/*
 * Checks the report built from statistics and readings: the full copied text, the verdict, and
 * what remains when one of the inputs is missing. The shared statistics are wholly on target, and
 * each case overrides just the figures it is about.
 */
import { expect, it } from 'vitest'
import { reportText } from '@/components/chronic/report/report'
import type { HypertensionReading, HypertensionStats } from '@/services/chronic/hypertension'
import { buildPressureReport } from './pressureReport'

const stats: HypertensionStats = {
  avgSystolic: 126,
  avgDiastolic: 80,
  maxSystolic: 138,
  maxDiastolic: 88,
  minSystolic: 110,
  minDiastolic: 70,
  normalCount: 5,
  totalCount: 5,
}
/**
 * Graded normal by the server although 85/55 is low, so the warning has to come from the reading's
 * own values.
 */
const low: HypertensionReading = { measureTime: '', dateDisplay: '', systolic: 85, diastolic: 55, level: 'normal' }

it('copies the statistics and the summary', () => {
  const report = buildPressureReport({ records: [], stats, trendSummary: '血压平稳。' })
  expect(report && reportText(report, '2026/3/10')).toBe(`═══════════════
  高血压管理报告
═══════════════

时段：近30天
平均血压：126/80mmHg
最高：138/88
最低：110/70
达标率：5/5

血压平稳。

由沐禾健康⁺小程序生成
2026/3/10`)
})

const lowText = '近30天出现过血压偏低（低于 90/60 mmHg），请告知医生'

// With 3 of 5 on target, 2 are missed. A maximum of 150/88 stays a warning, while 138/110 is
// dangerous. A reading of 125/55 doesn't count as low.
it.each([
  [{}, [], 'normal', '近期血压控制良好，未发现异常 ✅'],
  [{ normalCount: 3, maxSystolic: 150 }, [], 'warning', '近30天有 2 次血压未达标，建议加强监测'],
  [{ normalCount: 4, maxDiastolic: 110 }, [], 'danger', '近30天有 1 次血压未达标，建议加强监测'],
  [{ minSystolic: 85 }, [low], 'warning', lowText],
  [{ minDiastolic: 55 }, [{ ...low, systolic: 125 }], 'normal', '近期血压控制良好，未发现异常 ✅'],
  [{ normalCount: 4, minSystolic: 85 }, [low], 'warning', `近30天有 1 次血压未达标，建议加强监测。${lowText}`],
])('judges statistics with %o', (changes, records, level, text) => {
  const report = buildPressureReport({ records, stats: { ...stats, ...changes }, trendSummary: '' })
  expect(report?.verdict).toEqual({ level, text })
})

// Readings alone still make a report, but a summary alone doesn't.
it('judges nothing without statistics, and reports nothing without readings', () => {
  expect(buildPressureReport({ records: [low], trendSummary: '' })).toMatchObject({ tileRows: [], verdict: undefined })
  expect(buildPressureReport({ records: [], trendSummary: '血压控制良好' })).toBeUndefined()
})
