/*
 * Turns a health profile into the advice shown on the stool tab. The gathered texts and the fixed
 * fallback both go through `present`, so they have the same sections in the same order.
 */
import { gatherAdvice } from '@/utils/advice'
import type { HealthProfile } from '@/utils/healthRecord'
import { ageTags, conditionTags, weightTag } from '../profileWords'
import type { Suggestion } from '../useSuggestion'
import { poopParts, poopRules, simplePoopAdvice, type PoopAdvice } from './advice.content'

/** `alarm` says what may be a bleeding; it comes before everything else. */
export function suggestPoop(person: HealthProfile, alarm = ''): Suggestion {
  // The rules learn only that there is an alarm, not its text. That text then replaces the
  // gathered warnings instead of joining them, and it sets the level even without a condition.
  const { warning, ...advice } = gatherAdvice({ ...person, alarmed: alarm !== '' }, poopParts, poopRules)
  const conditions = conditionTags(person, ['hasConstipation', 'hasDiarrhea'])
  const level = conditions.length || alarm ? '需要关注' : '很健康'
  return present([...ageTags(person), ...conditions, weightTag(person)], level, advice, alarm || warning.join(''))
}

/**
 * Runs while the module loads, which works because `present` is a hoisted function declaration.
 */
export const poopFallback = present([weightTag({ weightStatus: 'normal' })], '正常', simplePoopAdvice)

function present(
  profile: string[],
  level: string,
  { principles, recommendedFoods, avoidFoods, tips }: PoopAdvice,
  warning = '',
): Suggestion {
  return {
    profile,
    warning,
    figures: [{ label: '排便状况', value: level }],
    sections: [
      { title: '调理原则', lines: principles },
      { title: '推荐食物', lines: recommendedFoods },
      { title: '少吃或不吃', lines: avoidFoods },
      { title: '温馨提示', lines: tips },
    ],
  }
}
