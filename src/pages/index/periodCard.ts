/*
 * Picks at most one card from a period prediction. A cycle of more than 35 days comes first and
 * hides the card for a period in progress.
 */
import type { PeriodPrediction } from '@/services/period'

interface PeriodCard {
  level: 'warn' | 'normal'
  emoji: string
  title: string
  sub: string
}

/** Today's card for the prediction; null on most days. */
export function periodCardOf({ avgCycle, isInPeriod, periodDay }: PeriodPrediction): PeriodCard | null {
  if (avgCycle && avgCycle > 35) {
    const sub = `平均周期约${Math.round(avgCycle)}天偏长（>35天），如持续建议妇科就诊`
    return { level: 'warn', emoji: '🔔', title: '经期健康提醒', sub }
  }
  if (!isInPeriod) return null
  // A periodDay that is missing or 0 is shown as a question mark.
  return { level: 'normal', emoji: '🌸', title: '经期进行中', sub: `今日为经期第${periodDay || '?'}天，注意保暖休息` }
}
