/*
 * Combines the advice for a person's bowel conditions with the analysis of their latest day into a
 * `Suggestion`. The analysis decides the status shown, and its summary fills the warning when the
 * rules give none. `present` shapes both this result and the fallback.
 */
import { ageTags, conditionTags, weightTag } from '../profile/tags'
import type { HealthProfile } from '../profile/types'
import { poopParts, poopRules, simplePoopAdvice, type PoopRule } from './poop.content'
import { gatherAdvice } from './rules'
import type { Suggestion } from './suggestion'

/** The analysis of the latest day; null without records. */
export type PoopAnalysis = { level: string; summary: string; alarming: boolean } | null

export function suggestPoop(person: HealthProfile, analysis: PoopAnalysis): Suggestion {
  // Empty both without records and for a normal day, so either way `hasProblem` is false.
  const problem = analysis && analysis.level !== 'normal' ? analysis.summary : ''
  const lists = gatherAdvice({ ...person, hasProblem: problem !== '' }, poopParts, poopRules)
  const conditions = conditionTags(person, ['hasConstipation', 'hasDiarrhea'])
  const healthyOrUnknown = analysis ? '很健康' : ''
  // A possible bleeding replaces any other warning.
  const warning = analysis?.alarming || !lists.warning.length ? [problem] : lists.warning
  const tags = [...ageTags(person), ...conditions, weightTag(person)]
  // A condition or a problem outranks a good analysis. With neither, a missing analysis gives an
  // empty value, which isn't shown. `warning` must follow the spread to replace the gathered one.
  return present(tags, conditions.length || problem ? '需要关注' : healthyOrUnknown, { ...lists, warning })
}

/**
 * The simple advice names no foods to avoid, so that section gets the default empty list and stays
 * hidden.
 */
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
