/*
 * Checks the conclusion drawn from two lists of values. The lists go through the real statistics
 * and limits, so the cases also cover how the means, rates and low counts feed the verdict. The
 * first list is the selected period, the second the one it is compared with.
 */
import { expect, it } from 'vitest'
import { buildSugarConclusion } from './conclusion'
import { gradeSugarByLimit } from './levels'
import { computeSugarStats } from './statistics'

/**
 * The values have no period, so 3.9 to 6.1 counts as normal.
 */
const statsOf = (values: number[]) =>
  computeSugarStats(
    values.map(value => ({ value })),
    gradeSugarByLimit,
  )
const conclude = (select: number[], compare: number[]) => buildSugarConclusion(statsOf(select), statsOf(compare))

const attention = '血糖控制需要注意'

// In the first case the means are 5.5 and 6.25, a drop of 0.75 or 12%, and the rate goes from 50%
// to 100%. From 6 to 5 the rate stays at 100%, so it is only 有所改善. From 7.8 to 8.3 is exactly 0.5,
// which is not enough for 需要注意 despite the high mean.
it.each([
  [
    [5, 6],
    [6, 6.5],
    '控糖效果显著提升！',
    '下降了 0.75 mmol/L（降幅 12%），达标率提升了 50.0%，控糖效果非常明显，继续保持！',
  ],
  [[5.8], [6.3], '控糖效果有所改善', '下降了 0.50 mmol/L，整体趋势向好，继续加油！'],
  [[5], [6], '控糖效果有所改善', '下降了 1.00 mmol/L'],
  [[6.8], [6], attention, '上升了 0.80 mmol/L，达标率下降了 100.0%，建议及时调整饮食和运动。'],
  [[6], [5], '血糖略有波动', '上升了 1.00 mmol/L，波动幅度不大，注意保持良好的生活习惯即可。'],
  [[8.3], [7.8], '血糖略有波动', '上升了 0.50 mmol/L'],
  [[5.1, 5.3], [5.2], '血糖控制稳定', '您的血糖控制情况与对比时间段基本一致，继续保持良好的生活习惯。'],
  // A high mean that rose, while the rate stayed or rose
  [[7], [6.4], attention, '上升了 0.60 mmol/L，建议及时调整饮食和运动。'],
  [[6, 14], [8], attention, '上升了 2.00 mmol/L，建议及时调整饮食和运动。'],
  // Low readings
  [[3.5, 5, 5], [7], attention, '下降了 2.50 mmol/L。低血糖次数为 1 次，注意预防低血糖。'],
  [[3, 3], [3], attention, '基本一致。低血糖次数为 2 次'],
  [[3.5, 7], [5], attention, '上升了 0.25 mmol/L。低血糖次数为 1 次'],
  [[3, 15], [5], attention, '建议及时调整饮食和运动。低血糖次数为 1 次'],
])('%j after %j: %s', (select, compare, title, words) => {
  // The words may be any part of the sentence, so a case can give just the part it is about.
  expect(conclude(select, compare)).toMatchObject({ heading: { title }, sentence: expect.stringContaining(words) })
})

it('tells how the extremes, the count and the rate changed', () => {
  // Two of the three values are normal, which gives 66.7%, against one of two.
  expect(conclude([5.5, 6, 9], [5, 8])?.details).toEqual([
    '最高血糖上升了 1.00 mmol/L，注意餐后血糖控制',
    '最低血糖上升了 0.50 mmol/L',
    '测量次数增加了 1 次，监测意识很强，继续保持',
    '达标率：66.7%（对比：50.0%）',
  ])
  // The same periods swapped, so each change has the opposite sign.
  expect(conclude([5, 8], [5.5, 6, 9])?.details.slice(0, 3)).toEqual([
    '最高血糖下降了 1.00 mmol/L，峰值控制得不错',
    '最低血糖下降了 0.50 mmol/L，注意预防低血糖',
    '测量次数减少了 1 次，建议保持规律监测',
  ])
  expect(conclude([5], [5])?.details.slice(0, 3)).toEqual(['最高血糖保持稳定', '最低血糖保持稳定', '测量次数相同'])
})

it('does not praise a peak that fell with low readings', () => {
  // An exact match, so the praise at the end of the line would fail it.
  expect(conclude([3.2], [6])?.details[0]).toBe('最高血糖下降了 2.80 mmol/L')
})

// The last line of advice tells which step was taken. Three readings of 6.1 must still reach the
// 6.1 step, so the mean must not slip below it by floating-point error.
it.each([
  [[7], '如血糖持续偏高'],
  [[6.1, 6.1, 6.1], '定期监测'],
  [[3.9], '定期体检'],
  [[3.8], '如血糖持续偏低'],
])('the advice for %j ends with %s', (select, words) => {
  expect(conclude(select, [5])?.advice.at(-1)).toContain(words)
})

it('concludes nothing from an empty period', () => {
  expect([conclude([], [5]), conclude([5], [])]).toEqual([null, null])
})
