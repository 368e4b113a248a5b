/*
 * Rates a profile by a table of conditions. healthScoreOf starts at 100 and goes through the
 * table, taking off the points of each row whose test the person passes; the rows don't affect one
 * another.
 */
import type { HealthProfile } from './types'

/**
 * A person has one weight status, so at most one of the two weight rows applies. With everything
 * else true and obesity, 75 points come off, so the score stays from 25 to 100.
 */
const deductions: readonly { when: (person: HealthProfile) => boolean; points: number }[] = [
  { when: ({ hasHypertension }) => hasHypertension, points: 15 },
  { when: ({ hasDiabetes }) => hasDiabetes, points: 15 },
  { when: ({ hasHyperlipidemia }) => hasHyperlipidemia, points: 10 },
  { when: ({ weightStatus }) => weightStatus === 'obese', points: 15 },
  { when: ({ weightStatus }) => weightStatus === 'overweight', points: 8 },
  { when: ({ hasConstipation }) => hasConstipation, points: 5 },
  { when: ({ hasSleepProblem }) => hasSleepProblem, points: 5 },
  { when: ({ hasMentalIssue }) => hasMentalIssue, points: 10 },
]

/** 100 less the points for each condition. */
export const healthScoreOf = (person: HealthProfile) =>
  deductions.reduce((score, { when, points }) => (when(person) ? score - points : score), 100)
