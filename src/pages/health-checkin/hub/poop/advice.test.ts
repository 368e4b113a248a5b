/*
 * Checks the warning, the level and the number of tips for the same elderly, obese person under
 * different conditions. With both conditions, only the constipation warning is expected. The tips
 * are read as the last section.
 */
import { expect, it } from 'vitest'
import type { HealthProfile } from '@/utils/healthRecord'
import { suggestPoop } from './advice'

const person = { age: 66, ageGroup: 'elderly', weightStatus: 'obese' } as HealthProfile

it.each([
  [{ hasConstipation: true, hasDiarrhea: true }, '💡 您有便秘倾向，需要注意调理', '需要关注', 13],
  [{ hasConstipation: false, hasDiarrhea: true }, '💡 您有腹泻倾向，需要注意调理', '需要关注', 10],
  [{ hasConstipation: false, hasDiarrhea: false }, '', '很健康', 6],
])('advises an elderly, heavy person: %j', (conditions, warning, level, tips) => {
  const advice = suggestPoop({ ...person, ...conditions })
  expect(advice).toMatchObject({ warning, figures: [{ value: level }] })
  expect(advice.sections.at(-1)?.lines).toHaveLength(tips)
})
