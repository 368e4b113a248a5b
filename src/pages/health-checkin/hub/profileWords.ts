/*
 * Turns the coded fields of a health profile into short Chinese tags by looking each code up in a
 * table. The tables are typed by the profile's own unions, so a new age group or weight status
 * without a word fails to compile.
 */
import type { HealthProfile } from '@/utils/healthRecord'

const ageGroups: { [Group in HealthProfile['ageGroup']]: string } = {
  elderly: '老年人',
  middle: '中年人',
  young: '青年人',
  unknown: '未知',
}

const weightStatuses: { [Status in HealthProfile['weightStatus']]: string } = {
  obese: '肥胖',
  overweight: '超重',
  underweight: '偏瘦',
  normal: '正常',
  unknown: '待评估',
}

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
 * The order of the literal above becomes the default order of the tags.
 */
const allConditions = Object.keys(conditions) as Condition[]

/** A person in short words that can stand among others. */
export const ageTags = ({ age, ageGroup }: Pick<HealthProfile, 'age' | 'ageGroup'>) =>
  age === null ? [`年龄${ageGroups.unknown}`] : [`${age}岁`, ageGroups[ageGroup]]

export const weightTag = ({ weightStatus }: Pick<HealthProfile, 'weightStatus'>) =>
  `体重${weightStatuses[weightStatus]}`

/**
 * The tags follow the order of `shown`, and somebody without any of these conditions gets an empty
 * array.
 */
export const conditionTags = (person: Pick<HealthProfile, Condition>, shown = allConditions) =>
  shown.filter(condition => person[condition]).map(condition => conditions[condition])
