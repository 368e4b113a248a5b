/*
 * Builds the exercise `Suggestion`. The chosen plan supplies the figures and the first lines, the
 * additions extend those lines, and the plan's effort with the person's age gives a target heart
 * rate. `present` also shapes the fallback.
 */
import { judge } from '../levels'
import { ageTags, conditionTags, weightTag } from '../profile/tags'
import type { HealthProfile } from '../profile/types'
import { gatherAdvice } from './rules'
import { simpleSportPlan, sportAdditions, sportParts, sportPlans, type SportPlan } from './sport.content'
import type { Suggestion } from './suggestion'

export function suggestSport(person: HealthProfile): Suggestion {
  const plan = judge(sportPlans, person)
  // The plan goes in as the first row, so its lines lead except where an addition is marked
  // `first`.
  const lists = gatherAdvice(person, sportParts, [plan, ...sportAdditions])
  const tags = [...ageTags(person), weightTag(person), ...conditionTags(person, ['hasHypertension', 'hasDiabetes'])]
  return present(tags, plan, lists, heartRateRange(person.age, plan.effort))
}

/** Empty when the age is unknown. */
function heartRateRange(age: number | null, effort: readonly number[] = []): string {
  if (age === null) return ''
  const maximum = 220 - age
  // At 70 the maximum is 150, so an effort of 50 to 60 percent gives '75 - 90 次/分'.
  return `${effort.map(percent => Math.round((maximum * percent) / 100)).join(' - ')} 次/分`
}

/**
 * The simple plan serves twice, for the figures and for the lists. No heart rate is passed, so
 * that figure stays empty.
 */
export const sportFallback = present(['体重正常'], simpleSportPlan, simpleSportPlan.add)

function present(
  profile: string[],
  { duration, frequency, intensity }: SportPlan,
  { warning = [], suitable = [], unsuitable = [], tips = [] }: SportPlan['add'],
  targetHeartRate = '',
): Suggestion {
  return {
    profile,
    warning: warning.join(''),
    figures: [
      { label: '运动时长', value: duration },
      { label: '目标心率', value: targetHeartRate },
      { label: '运动强度', value: intensity },
      { label: '运动频率', value: frequency },
    ],
    sections: [
      { title: '适合的运动', lines: suitable, inline: true },
      { title: '不适合的运动', lines: unsuitable, inline: true },
      { title: '温馨提示', lines: tips },
    ],
  }
}
