/*
 * Turns a blood pressure reading and what is known about the person into a grade, tips and a
 * warning. The rules sit in content tables that `judge` picks from; `detectMeasureContext` first
 * reduces the free text to the context that the table of analyses is judged by.
 * `buildDangerAdvice` writes the separate dialog lines from the same kind of text.
 */
import { gatherAdvice } from '@/health/advice/rules'
import { ageGroupOf, type AgeGroup } from '@/utils/healthRecord'
import { isMinorAge, judge } from '@/health/levels'
import {
  analyses,
  circumstanceAdvice,
  contexts,
  notesOnAge,
  tipsForTheElderly,
  type BloodPressureAnalysis,
} from './analysis.content'

interface Circumstances {
  age?: number | null
  ageGroup?: AgeGroup
  isMinor?: boolean
  /** What the person has said about the measuring. */
  contextText?: string
}

export const detectMeasureContext = (text: string) => judge(contexts, text)

/**
 * A given `ageGroup` or `isMinor` wins over the one derived from `age`.
 */
export function analyzeBloodPressure(
  systolic: number,
  diastolic: number,
  { age = null, ageGroup = ageGroupOf(age), isMinor = isMinorAge(age), contextText = '' }: Circumstances = {},
): BloodPressureAnalysis {
  const verdict = judge(analyses, { systolic, diastolic, isMinor, context: detectMeasureContext(contextText) })
  const { level, levelType, warning = '', needDoctor = false, contextual = false, minor = false } = verdict
  // A new array leaves the table's own tips untouched.
  const tips = [...verdict.tips, ...(ageGroup === 'elderly' && levelType !== 'normal' ? tipsForTheElderly : [])]
  return { level, levelType, tips, warning, needDoctor, contextual, minor }
}

/** The lines of the dialog on a reading of the second or third grade. */
export function buildDangerAdvice(level: string, contextText: string, age: number | null): string[] {
  // Without a matching circumstance the advice to rest and measure again leads. The bracketed part
  // of the level is cut, as in 1级高血压（轻度） to 1级高血压, and an unknown age counts as 0.
  const { lines } = gatherAdvice(contextText, ['lines'], circumstanceAdvice)
  return [
    ...(lines.length ? lines : ['建议休息2分钟后再次测量，确认血压情况']),
    '规律服药，定期监测血压',
    '低盐低脂饮食，戒烟限酒',
    `⚠️ 您的血压已达到${level.replace(/（.*/, '')}标准，建议及时就医，在医生指导下调整用药`,
    ...judge(notesOnAge, age ?? 0),
  ]
}
