/*
 * Pins down the lipid report: the copied text, the tile values, the summary sentence and the case
 * without a report. Inputs run newest first, as `buildLipidReport` expects.
 */
import { expect, it } from 'vitest'
import { reportText } from '@/components/chronic/report/report'
import { buildLipidReport } from './lipidReport'

it('copies the latest test, the averages and the change since the first', () => {
  // Total cholesterol averages (5.2 + 5.8 + 7) / 3 = 6.0. LDL averages only the two measured
  // values, (4.1 + 4.35) / 2 = 4.225, shown as 4.2, while the first LDL of 4.35 rounds up to 4.4.
  const report = buildLipidReport([
    { totalCholesterol: 5.2, ldl: 4.1, hdl: 0.9 },
    { totalCholesterol: 5.8 },
    { totalCholesterol: 7, ldl: 4.35 },
  ])
  expect(report && reportText(report, '2026/3/10')).toBe(`═══════════════
  血脂管理报告（近期）
═══════════════

检测次数：3 次
最近一次（mmol/L）：总胆固醇 5.2、甘油三酯 --、低密度脂蛋白 4.1、高密度脂蛋白 0.9
平均（mmol/L）：TC 6.0、TG --、LDL 4.2、HDL 0.9
总胆固醇 7.0→5.2，LDL 4.4→4.1
结果：总胆固醇边缘升高、低密度脂蛋白升高、高密度脂蛋白偏低（保护因素不足）

注：本报告为自我监测记录汇总，不替代诊断；LDL 目标需按心血管危险分层由医生确定。
由沐禾健康⁺小程序生成
2026/3/10`)
  expect(report?.tileRows.flat().map(({ value }) => value)).toEqual([5.2, 4.1, '--', 0.9, 4.2, '--'])
})

it.each([
  [[{ totalCholesterol: 5.1, triglyceride: 1, hdl: 1, ldl: 3 }], '共记录 1 次血脂；最近一次各项在一般人群参考范围内'],
  [[{ triglyceride: 1.2 }], '共记录 1 次血脂；最近一次已测项目在一般人群参考范围内'],
  [
    [{ totalCholesterol: 6.2, ldl: 3.4, triglyceride: 1.7 }, { totalCholesterol: 5 }],
    '共记录 2 次血脂；变化：总胆固醇 5.0→6.2 mmol/L；最近一次提示：总胆固醇升高、低密度脂蛋白边缘升高、甘油三酯边缘升高',
  ],
  [[{}, { triglyceride: 2.3, ldl: 2 }], '共记录 2 次血脂；最近一次提示：甘油三酯升高'],
])('sums up %j', (tests, start) => {
  expect(buildLipidReport(tests)?.summary).toBe(`${start}；个体 LDL 控制目标需由医生按心血管危险分层确定。`)
})

// A zero counts as not measured, so these two tests hold no value.
it('reports nothing without a value', () => {
  expect(buildLipidReport([{}, { hdl: 0 }])).toBeUndefined()
})
