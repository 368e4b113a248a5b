/*
 * Turns parts of a health profile into short Chinese tags. Each function looks its texts up in a
 * table here and asks only for the fields it reads, so a partial profile will do.
 */
import { weightStatusTexts } from '../body/bmi'
import type { AgeGroup, HealthProfile } from './types'

const ageGroups: Record<AgeGroup, string> = {
  elderly: '老年人',
  middle: '中年人',
  young: '青年人',
  unknown: '未知',
}

/**
 * `unknown` comes after the spread, so its text wins over one the shared table may have for that
 * key.
 */
const weightStatuses = { ...weightStatusTexts, unknown: '待评估' }

/**
 * `satisfies` checks that the keys are profile fields, yet keeps the exact set of keys for
 * `Condition`.
 */
const conditions = {
  hasHypertension: '高血压',
  hasDiabetes: '糖尿病',
  hasHyperlipidemia: '高血脂',
  hasConstipation: '便秘',
  hasDiarrhea: '腹泻',
  hasSleepProblem: '睡眠问题',
  hasMentalIssue: '心理困扰',
} satisfies { [Flag in keyof HealthProfile]?: string }

type Condition = keyof typeof conditions
/**
 * The order of the table is the default order of the tags.
 */
const allConditions = Object.keys(conditions) as Condition[]

/**
 * Without an age the group is ignored and there is one tag; age 70 in the elderly group gives 70岁
 * and 老年人.
 */
export const ageTags = ({ age, ageGroup }: Pick<HealthProfile, 'age' | 'ageGroup'>) =>
  age === null ? [`年龄${ageGroups.unknown}`] : [`${age}岁`, ageGroups[ageGroup]]

export const weightTag = ({ weightStatus }: Pick<HealthProfile, 'weightStatus'>) =>
  `体重${weightStatuses[weightStatus]}`

export const conditionTags = (person: Pick<HealthProfile, Condition>, shown = allConditions) =>
  shown.filter(condition => person[condition]).map(condition => conditions[condition])
