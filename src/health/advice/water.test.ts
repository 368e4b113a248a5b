/*
 * Checks the daily goal, the rating of the amount drunk and the order of the special tips. Each
 * case starts from a neutral profile and overrides only the fields it is about.
 */
import { expect, it } from 'vitest'
import { buildHealthProfile } from '../profile/profile'
import type { HealthProfile } from '../profile/types'
import { buildWaterSuggestions } from './water'

const person = (fields: Partial<HealthProfile>): HealthProfile => ({
  ...buildHealthProfile({}, { age: 30, gender: '女', bmi: null, height: null, weight: null }),
  ...fields,
})
const elderly = { ageGroup: 'elderly', exerciseLevel: 'low' } as const

// Without a weight 65 kg is assumed: 65 × 30 = 1950, rounded to 2000. For the elderly man 65 × 25
// = 1625, the -200 and +200 cancel out, and 1600 remains.
it.each([
  [{}, 2000],
  [{ gender: '男' }, 2200],
  [{ gender: '男', ...elderly }, 1600],
  [{ hasConstipation: true }, 2200],
  [{ weight: 55 }, 1700],
  [{ weight: 80, exerciseLevel: 'low' }, 2200],
] as const)('sets a goal for %j', (fields, goal) => {
  expect(buildWaterSuggestions(person(fields), 0).dailyGoal).toBe(goal)
})

// 580 and 600 ml lie on either side of the 30 percent limit for the warning.
it.each([
  [0, 0, '💡 今天喝水还不够，记得多喝水哦', '最好的饮料是白开水'],
  [580, 29, '💡 今天喝水还不够，记得多喝水哦', '最好的饮料是白开水'],
  [600, 30, '', '最好的饮料是白开水'],
  [2000, 100, '', '今天喝水达标了，继续保持！'],
  [9000, 100, '', '今天喝水达标了，继续保持！'],
])('rates %i ml', (ml, progress, warning, lastTip) => {
  // The goal with constipation is 2200; praise comes at 2000.
  const suggestions = buildWaterSuggestions(person({ hasConstipation: true }), ml)
  expect(suggestions).toMatchObject({ progress, warning })
  expect(suggestions.tips.at(-1)).toBe(lastTip)
})

it('has a tip for each condition, in a fixed order', () => {
  // Listed in a different order from the table, to show that the table decides.
  const conditions = { hasDiabetes: true, hasHypertension: true, hasConstipation: true }
  const { specialTips } = buildWaterSuggestions(person({ ...conditions, ...elderly }), 0)
  // The emoji takes two UTF-16 units and the space one, so the text starts at 3.
  expect(specialTips.filter(tip => tip.startsWith('💡')).map(tip => tip.slice(3, 8))).toEqual([
    '您有便秘倾',
    '高血压患者',
    '糖尿病患者',
    '老年人口渴',
  ])
})
