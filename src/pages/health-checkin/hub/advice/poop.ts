import { gatherAdvice } from '@/utils/advice'
import type { HealthProfile } from '@/utils/healthRecord'
import { ageTags, conditionTags, weightTag } from '../profileWords'
import { poopParts, poopRules, simplePoopAdvice, type PoopRule } from './poop.content'
import type { Suggestion } from './useSuggestion'

/** `alarm` says what may be a bleeding; it comes before everything else. */
export function suggestPoop(person: HealthProfile, alarm = ''): Suggestion {
  const lists = gatherAdvice({ ...person, alarmed: alarm !== '' }, poopParts, poopRules)
  const conditions = conditionTags(person, ['hasConstipation', 'hasDiarrhea'])
  const level = conditions.length || alarm ? '需要关注' : '很健康'
  const tags = [...ageTags(person), ...conditions, weightTag(person)]
  return present(tags, level, alarm ? { ...lists, warning: [alarm] } : lists)
}

export const poopFallback = present([weightTag({ weightStatus: 'normal' })], '正常', simplePoopAdvice)

function present(
  profile: string[],
  level: string,
  { warning = [], principles = [], recommendedFoods = [], avoidFoods = [], tips = [] }: PoopRule['add'],
): Suggestion {
  return {
    profile,
    warning: warning.join(''),
    figures: [{ label: '排便状况', value: level }],
    sections: [
      { title: '调理原则', lines: principles },
      { title: '推荐食物', lines: recommendedFoods },
      { title: '少吃或不吃', lines: avoidFoods },
      { title: '温馨提示', lines: tips },
    ],
  }
}
