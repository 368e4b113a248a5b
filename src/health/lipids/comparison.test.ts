/*
 * Checks the lipid comparison in two stages: the rows with averages and changes, then the
 * conclusion built from those rows. Most cases run both stages together and look at the separate
 * sentences.
 */
import { expect, it } from 'vitest'
import { buildLipidConclusion, compareLipids } from './comparison'
import type { LipidTest } from './levels'

/**
 * A value left out is undefined, which counts as not measured, just like 0.
 */
const test = (totalCholesterol?: number, triglyceride?: number, hdl?: number, ldl?: number) => ({
  totalCholesterol,
  triglyceride,
  hdl,
  ldl,
})
const normal = test(4, 1, 1.3, 2)
/**
 * Splitting at "；" gives one entry per sentence. The closing "。" stays on the last one.
 */
const sentences = (selected: LipidTest[], compared: LipidTest[]) =>
  buildLipidConclusion(compareLipids(selected, compared)).split('；')
/**
 * Each start is used as a regular expression, so ".*" in it is a wildcard.
 */
const starting = (starts: string[]) => starts.map(start => expect.stringMatching(`^${start}`))

// The first row averages 5 and 6 to 5.50, which is 0.30 below 5.80. HDL has only 0 and undefined
// in the selected period, so it has no average.
it('averages and compares only what was measured', () => {
  const rows = compareLipids([test(5, 1.2, 0, 3), test(6, 0, undefined, 3.4)], [test(5.8, 1.2, 1.1, 0)])
  expect(rows.map(({ select, change, compare }) => [select, change, compare])).toEqual([
    ['5.50', '↓ 0.30', '5.80'],
    ['1.20', '无变化', '1.20'],
    ['--', '--', '1.10'],
    ['3.20', '--', '--'],
  ])
})

it('concludes with a sentence for each value and one for all', () => {
  expect(sentences([test(5.5, 1.2, 1.3, 3)], [test(5.8, 1.2, 1.1, 3.2)])).toEqual(
    starting([
      '总胆固醇水平较前下降',
      '甘油三酯水平保持稳定',
      '高密度.*较前升高',
      '低密度.*较前下降',
      '整体血脂处于边缘升高.*。$',
    ]),
  )
})

// Both figures show as 5.20, so there is no change. The shown 5.20 also reaches the borderline
// limit, which 5.196 itself does not.
it('judges the figures as they are shown', () => {
  const [first, ...rest] = sentences([test(5.196, 1, 1.3, 2)], [test(5.204, 1, 1.3, 2)])
  expect([first, rest.at(-1)]).toEqual(starting(['总胆固醇水平保持稳定', '整体血脂处于边缘升高']))
})

// The count is one sentence for each value measured in both periods, plus the overall one. In the
// third case a triglyceride of 2.3 is already too high, so the missing values go unmentioned.
it.each([
  [normal, 5, '整体血脂水平正常'],
  [test(4, 1, 0.9, 2), 5, '整体血脂处于边缘升高'],
  [test(0, 2.3), 2, '整体血脂水平偏高'],
  [test(4, 1, 0), 3, '缺少高密度脂蛋白、低密度脂蛋白的数据，暂时无法判断'],
])('sums up %j in %i sentences: %s', (selected, count, overall) => {
  const all = sentences([selected], [normal])
  expect(all).toHaveLength(count)
  expect(all.at(-1)).toContain(overall)
})

it.each([
  [[], [normal]],
  [[normal], []],
  [[test(0, 0, 0, 0)], [normal]],
])('concludes nothing from a period without values', (selected, compared) => {
  expect(sentences(selected, compared)).toEqual(['选择的时间段没有数据，请重新选择有数据的时间段'])
})
