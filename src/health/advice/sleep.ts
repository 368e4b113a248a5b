/*
 * Builds the sleep `Suggestion` by joining the gathered tips with the times for the person's age
 * group. `present` also shapes the fallback, which needs no profile.
 */
import { ageTags, conditionTags } from '../profile/tags'
import type { HealthProfile } from '../profile/types'
import { gatherAdvice } from './rules'
import { simpleSleepTips, sleepParts, sleepRules, sleepTimes, type SleepTimes } from './sleep.content'
import type { Suggestion } from './suggestion'

export function suggestSleep(person: HealthProfile): Suggestion {
  const { warning, tips } = gatherAdvice(person, sleepParts, sleepRules)
  const conditions = conditionTags(person, ['hasHypertension', 'hasDiabetes', 'hasMentalIssue'])
  // Joining an empty list gives '', so a person whom no warning concerns gets an empty one.
  return present([...ageTags(person), ...conditions], sleepTimes[person.ageGroup], tips, warning.join(''))
}

/**
 * Uses the times of the middle group, with no tags and the default empty warning.
 */
export const sleepFallback = present([], sleepTimes.middle, simpleSleepTips)

function present(
  profile: string[],
  { recommendedHours, bedtime, wakeTime }: SleepTimes,
  tips: string[],
  warning = '',
): Suggestion {
  return {
    profile,
    warning,
    figures: [
      { label: '建议睡眠', value: recommendedHours },
      { label: '入睡时间', value: bedtime },
      { label: '起床时间', value: wakeTime },
    ],
    sections: [{ title: '温馨提示', lines: tips }],
  }
}
