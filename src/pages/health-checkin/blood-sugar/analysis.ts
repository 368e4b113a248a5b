/*
 * Picks the advice for one blood sugar reading and shortens it for an alert. The band of the value
 * and the word for its period select a prepared text, to which tips from the person's profile are
 * added. `sugarAlert` then takes the finished analysis.
 */
import { gatherAdvice } from '@/health/advice/rules'
import { isMinorAge } from '@/health/levels'
import {
  atOtherTimes,
  beforeMeal,
  personalTips,
  raisedInMinor,
  type BloodSugarAnalysis,
  type SugarProfile,
} from './analysis.content'
import { isLowSugar, periodWord, sugarBand } from './levels'

export function analyzeBloodSugar(value: number, period: string, profile: SugarProfile = {}): BloodSugarAnalysis {
  const band = sugarBand(value, period)
  // A period without texts of its own gets those for before a meal.
  const ofAdult = (atOtherTimes.get(periodWord(period)) ?? beforeMeal)[band]
  // The text for minors replaces the adult one in the raised band only, whatever the period.
  const analysis = band === 'raised' && isMinorAge(profile.age) ? raisedInMinor : ofAdult
  // Copies, because the prepared texts are shared between calls. Personal tips go last, so the
  // alert, which shows three tips, has them only when the prepared ones are fewer.
  return { ...analysis, tips: [...analysis.tips, ...gatherAdvice(profile, ['tips'], personalTips).tips] }
}

/** The dialog on a dangerous reading. */
export const sugarAlert = (value: number, { warning, tips }: BloodSugarAnalysis) => ({
  title: isLowSugar(value) ? '低血糖提醒' : '高血糖提醒',
  lines: [
    warning,
    ...tips.slice(0, 3).map((tip, index) => `${index + 1}. ${tip}`),
    '已为您保存本次记录，建议按提示处理并及时复测。',
  ],
})
