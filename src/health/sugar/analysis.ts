/*
 * Analyses one blood sugar reading and builds the dialog for a dangerous one. The band comes from
 * the same limits as the hub's levels, so the two agree on where a band starts. sugarAlert takes
 * the finished analysis and shows its first three tips; personal tips come last, so they appear
 * there only if the band has fewer than three.
 */
import { gatherAdvice } from '../advice/rules'
import { isMinorAge } from '../levels'
import {
  atOtherTimes,
  beforeMeal,
  personalTips,
  raisedInMinor,
  veryHigh,
  type BloodSugarAnalysis,
  type SugarProfile,
} from './analysis.content'
import { isLowSugar, isVeryHighSugar, periodWord, sugarBand } from './levels'

export function analyzeBloodSugar(value: number, period: string, profile: SugarProfile = {}): BloodSugarAnalysis {
  const band = sugarBand(value, period)
  const ofAdult = (atOtherTimes.get(periodWord(period)) ?? beforeMeal)[band]
  // A fasting 6.5 at age 15 gets the minor's text, but 7.2 is in the high band and keeps the adult
  // one.
  const analysis = band === 'raised' && isMinorAge(profile.age) ? raisedInMinor : ofAdult
  const tips = [...analysis.tips, ...gatherAdvice(profile, ['tips'], personalTips).tips]
  if (!isVeryHighSugar(value)) return { ...analysis, tips }
  // Filtering comes after the personal tips are added, because the relaxed target for the elderly
  // is one of them.
  return { ...analysis, warning: veryHigh.warning, tips: tips.filter(tip => !veryHigh.omittedTips.includes(tip)) }
}

/** The dialog about a dangerous reading. */
export const sugarAlert = (value: number, { warning, tips }: BloodSugarAnalysis) => ({
  title: isLowSugar(value) ? '低血糖提醒' : '高血糖提醒',
  urgent: [warning],
  lines: [
    ...tips.slice(0, 3).map((tip, index) => `${index + 1}. ${tip}`),
    '已为您保存本次记录，建议按提示处理并及时复测。',
  ],
})
