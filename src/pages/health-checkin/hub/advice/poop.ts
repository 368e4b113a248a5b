/*
 * Builds the advice on bowel habits from the profile and the analysis of the last recorded day.
 * suggestPoop gathers the rules, with the analysis reduced to whether there is trouble, then
 * settles the warning, the tags and the state. present lays them out, for the fallback too.
 */
import { gatherAdvice } from '@/health/advice/rules'
import type { HealthProfile } from '@/utils/healthRecord'
import { ageTags, conditionTags, weightTag } from '../profileWords'
import { poopParts, poopRules, simplePoopAdvice, type PoopRule } from './poop.content'
import type { Suggestion } from './useSuggestion'

/** What the records say of the last day; null while there is none. */
export type PoopAnalysis = { level: string; summary: string; alarming: boolean } | null

export function suggestPoop(person: HealthProfile, analysis: PoopAnalysis): Suggestion {
  // Empty both for a normal day and without records; wellOrUnknown below tells these two apart.
  const trouble = analysis && analysis.level !== 'normal' ? analysis.summary : ''
  const lists = gatherAdvice({ ...person, troubled: trouble !== '' }, poopParts, poopRules)
  const conditions = conditionTags(person, ['hasConstipation', 'hasDiarrhea'])
  const wellOrUnknown = analysis ? '很健康' : ''
  // What may be a bleeding comes before everything else.
  const warning = analysis?.alarming || !lists.warning.length ? [trouble] : lists.warning
  const tags = [...ageTags(person), ...conditions, weightTag(person)]
  // A known condition calls for attention even after a normal day. Without conditions or records
  // the state stays empty, so that nobody is called healthy unseen.
  return present(tags, conditions.length || trouble ? '需要关注' : wellOrUnknown, { ...lists, warning })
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
