/*
 * Turns a reading, its tags and remark, and the person's age into a level with tips, and a
 * dangerous reading into the text of a dialog. `analyzeBloodPressure` judges the reading first;
 * `pressureAlert` then takes that analysis, pulls the urgent lines to the front and fills up with
 * general advice. The dialog reads the remark again, so it needs the same text that the analysis
 * got.
 */
import { gatherAdvice } from '../advice/rules'
import { isMinorAge, judge } from '../levels'
import { ageGroupOf } from '../profile/profile'
import type { AgeGroup } from '../profile/types'
import {
  analyses,
  circumstanceAdvice,
  contexts,
  emergencyTip,
  lowPressureTip,
  notesOnAge,
  symptomAdvice,
  tipsForTheElderly,
  type BloodPressureAnalysis,
} from './analysis.content'
import { reaches } from './levels'
import { mentionsSymptom } from './symptoms'

interface Circumstances {
  age?: number | null
  ageGroup?: AgeGroup
  isMinor?: boolean
  /** The selected tags and the remark. */
  contextText?: string
}

/** With a symptom, no circumstance counts as the explanation of a raised reading. */
export const detectMeasureContext = (text: string) => (mentionsSymptom(text) ? '' : judge(contexts, text))

const symptomLines = (text: string) => gatherAdvice(text, ['lines'], symptomAdvice).lines
/**
 * Opens the door to symptom tips: 110/80 gets them, 119/79 does not, however the remark reads.
 */
const isAboveNormal = reaches(120, 80)

/**
 * `age` has to stay first in the pattern, because the defaults of `ageGroup` and `isMinor` are
 * computed from it.
 */
export function analyzeBloodPressure(
  systolic: number,
  diastolic: number,
  { age = null, ageGroup = ageGroupOf(age), isMinor = isMinorAge(age), contextText = '' }: Circumstances = {},
): BloodPressureAnalysis {
  const verdict = judge(analyses, { systolic, diastolic, isMinor, context: detectMeasureContext(contextText) })
  const { level, levelType, warning = '', needDoctor = false, contextual = false, minor = false } = verdict
  // Symptom lines lead. The tips for the elderly depend on the judged type, so a raise explained
  // by exercise, which is judged normal, doesn't bring them.
  const tips = [
    ...(isAboveNormal({ systolic, diastolic }) ? symptomLines(contextText) : []),
    ...verdict.tips,
    ...(ageGroup === 'elderly' && levelType !== 'normal' ? tipsForTheElderly : []),
  ]
  return { level, levelType, tips, warning, needDoctor, contextual, minor }
}

/**
 * The order here is the order of urgency. Tips are found by comparing whole strings, so both sides
 * must use the same constants.
 */
const urgentTips = [emergencyTip, ...symptomAdvice.flatMap(({ add }) => add.lines ?? []), lowPressureTip]

/** The lines of an analysis that must not be missed, the most urgent first. */
export const urgentPressureAdvice = ({ warning, tips }: BloodPressureAnalysis) =>
  [warning, ...urgentTips.filter(tip => tips.includes(tip))].filter(Boolean)

/** The advice for a reading of grade 2 or 3. */
export function buildDangerAdvice(level: string, contextText: string, age: number | null): string[] {
  const { lines } = gatherAdvice(
    contextText,
    ['lines'],
    mentionsSymptom(contextText) ? symptomAdvice : circumstanceAdvice,
  )
  // The replacement cuts the level at its bracket: 2级高血压（中度） becomes 2级高血压. An unknown age is
  // judged as 0, which adds no note.
  return [
    ...(lines.length ? lines : ['建议休息2分钟后再次测量，确认血压情况']),
    '规律服药，定期监测血压',
    '低盐低脂饮食，戒烟限酒',
    `⚠️ 您的血压已达到${level.replace(/（.*/, '')}标准，建议及时就医，在医生指导下调整用药`,
    ...judge(notesOnAge, age ?? 0),
  ]
}

/** The dialog about a dangerous reading. */
export function pressureAlert(analysis: BloodPressureAnalysis, contextText: string, age: number | null) {
  const urgent = urgentPressureAdvice(analysis)
  // A symptom line can be in both lists, and would otherwise show twice.
  const lines = buildDangerAdvice(analysis.level, contextText, age).filter(line => !urgent.includes(line))
  return { title: '⚠️ 血压偏高提醒', urgent, lines }
}
