/*
 * Checks the glucose report through its copied text, its verdict and whether it exists at all.
 * `reportOf` builds it from short rows at a fixed clock, and `copyOf` renders it with a fixed
 * date, so the results don't depend on the day of the run. The grading by period is tested
 * directly, because the report's rates rest on it.
 */
import { expect, it } from 'vitest'
import { reportText } from '@/components/chronic/report/report'
import { classifyGlucoseByPeriod } from '@/health/sugar/levels'
import { buildSugarReport } from './sugarReport'

type Row = [value: number | undefined, period?: string, time?: string]

/**
 * Months count from zero, so the clock stands at 10 March 2026, 07:00 local time.
 */
const reportOf = (...rows: Row[]) =>
  buildSugarReport(
    rows.map(([value, period = '', formattedTime = '2026-03-09 08:00']) => ({
      value,
      period,
      formattedTime,
      note: '',
    })),
    new Date(2026, 2, 10, 7).getTime(),
  )

function copyOf(...rows: Row[]) {
  const report = reportOf(...rows)
  return report && reportText(report, '2026/3/10')
}

it.each([
  [6, '空腹', '正常'],
  [6.1, 'Fasting', '偏高'],
  [7, '空腹', '高血糖'],
  [7.8, '餐后2小时', '偏高'],
  [7.8, '2H', '偏高'],
  [7.8, '餐前', '正常'],
  [7.9, '', '偏高'],
  [11.1, '随机', '高血糖'],
  [3.8, '睡前', '低血糖'],
])('%d at "%s" is %s', (value, period, level) => {
  expect(classifyGlucoseByPeriod(value, period).level).toBe(level)
})

// The undefined row is left out, so the average is 39.5 / 5 = 7.9. On target are 5.5 fasting and 7
// at "2h"; the latter is not counted under 餐后.
it('copies every figure and the summary', () => {
  expect(copyOf([5.5, '空腹'], [6.5, '空腹'], [16.7, '餐后'], [3.8, '睡前'], [7, '2h'], [undefined]))
    .toBe(`═══════════════
  血糖管理报告（近30天）
═══════════════

记录次数：5 次（空腹 2、餐后 1）
平均血糖：7.9 mmol/L
空腹平均：6 mmol/L
餐后2h平均：16.7 mmol/L
最高/最低：16.7 / 3.8 mmol/L
达标次数：2/5（约40%）
低血糖次数：1 次
严重高血糖：1 次

空腹平均 6 mmol/L；餐后平均 16.7 mmol/L；达标率约 40%；发生 1 次低血糖（<3.9），请注意定时定量进餐并随身备糖；出现 1 次严重高血糖（≥16.7），建议尽快就医评估。

注：本报告为自我监测记录汇总，不替代诊断，具体诊疗请遵医嘱。
由沐禾健康⁺小程序生成
2026/3/10`)
})

it('leaves out what was not measured or did not happen', () => {
  expect(copyOf([6, '随机'])).toContain(
    '空腹平均：暂无 mmol/L\n餐后2h平均：暂无 mmol/L\n最高/最低：6.0 / 6.0 mmol/L\n达标次数：1/1（约100%）\n\n达标率约 100%。\n',
  )
  expect(reportOf([undefined, '空腹'])).toBeUndefined()
})

// Rows that meet several conditions pin the order: 17 with 3 must report the severe high, not the
// low.
it.each([
  [[17, 3], '近30天出现 1 次严重高血糖（≥16.7 mmol/L），请尽快就医评估'],
  [[12, 3], '近30天发生 1 次低血糖（<3.9 mmol/L），请定时定量进餐、随身备糖并咨询医生'],
  [[12, 8, 5], '近30天有 2 次血糖未达标，建议规律监测空腹及餐后2小时血糖'],
  [[5], '近期血糖控制良好，未发现明显异常 ✅'],
])('names the gravest finding of %o', (values, text) => {
  expect(reportOf(...values.map((value): Row => [value]))?.verdict?.text).toBe(text)
})

it.each([
  ['2026-02-08 07:00', true],
  ['2026-02-08 06:59', false],
  ['2026-02-09', true],
  ['2026-02-08', false],
  ['', true],
])('reaches back 30 times 24 hours: "%s" counts: %s', (time, counts) => {
  expect(Boolean(reportOf([5, '空腹', time]))).toBe(counts)
})

// 0.575 * 100 falls just short of 57.5 in floating point and would round to 57.
it('rounds a rate of 57.5% up', () => {
  const rows = Array.from({ length: 40 }, (_, index): Row => [index < 23 ? 5 : 12])
  expect(copyOf(...rows)).toContain('23/40（约58%）')
})

// One reading older than the window shows that the 200 reach past it, so no note is needed.
it('says so when the 200 readings end before the 30 days do', () => {
  const rows = Array.from({ length: 199 }, (): Row => [5])
  expect(copyOf(...rows, [5])).toContain('仅包含最近 200 条')
  expect(reportOf(...rows, [5, '', '2026-01-01'])?.cutNote).toBeUndefined()
})
