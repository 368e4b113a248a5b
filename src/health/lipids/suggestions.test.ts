/*
 * Checks the advice built from a test and a profile: which warning and abnormal items appear, how
 * many texts the rules contribute, and in what order the tips come.
 */
import { expect, it } from 'vitest'
import { buildLipidSuggestions } from './suggestions'

const healthy = { hasHypertension: false, hasDiabetes: false, ageGroup: 'middle' } as const
const normal = { totalCholesterol: 4, triglyceride: 1, hdl: 1.3, ldl: 2 }

// The last two numbers count foods to avoid and tips. Both start at 5 for a healthy person; a low
// HDL adds 4 tips, hence 9.
it.each([
  [{}, '', [], 5, 5],
  [{ hdl: 0 }, '', [], 5, 5],
  [{ hdl: 0.8 }, '⚠️ 血脂偏高，需要注意饮食和运动', ['高密度脂蛋白降低'], 5, 9],
  [{ triglyceride: 1.7 }, '⚠️ 血脂偏高，需要注意饮食和运动', ['甘油三酯边缘升高'], 7, 8],
  [{ totalCholesterol: 6.2 }, '⚠️ 血脂明显升高，建议就医检查', ['总胆固醇升高'], 5, 7],
])('advises on %j', (values, warning, items, foodCount, tipCount) => {
  const advice = buildLipidSuggestions({ ...normal, ...values }, healthy)
  expect(advice.warning).toBe(warning)
  expect(advice.abnormalItems.map(({ level }) => level)).toEqual(items)
  expect([advice.avoidFoods.length, advice.tips.length]).toEqual([foodCount, tipCount])
})

it('goes from the values to the person, and ends with the doctor', () => {
  const { abnormalItems, tips } = buildLipidSuggestions(
    { totalCholesterol: 5.2, triglyceride: 2.3, hdl: 0.9, ldl: 3.4 },
    { hasHypertension: true, hasDiabetes: true, ageGroup: 'elderly' },
  )
  expect(abnormalItems.map(({ level }) => level).join(' ')).toBe(
    '总胆固醇边缘升高 甘油三酯升高 低密度脂蛋白边缘升高 高密度脂蛋白降低',
  )
  // The `$` requires the tip on medication to be the very last.
  expect(tips.join()).toMatch(/甘油三酯高.*坏胆固醇.*好胆固醇.*您有高血压.*您有糖尿病.*老年人.*150分钟.*药物治疗$/)
})
