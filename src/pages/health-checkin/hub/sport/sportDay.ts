import { todayText } from '@/lib/dates'
import { numberOf } from '@/lib/numbers'
import { formattedTime, type SportEntry } from '@/services/checkins'
import { sportTypes } from '../../sport/sportTypes.content'
import { readTodaysSteps } from './steps'

/** A workout, or today's steps. */
type SportRecord = SportEntry & { steps?: number }

/** What the tab shows: today's workouts and steps, and every record. */
export function sportDay(entries: readonly SportEntry[]) {
  const date = todayText()
  const walk = { id: `werun_${date}`, sportName: '微信运动', icon: '👟', date, ...readTodaysSteps() }
  const workouts = entries.filter(({ id }) => id !== walk.id)
  const todaySports = workouts.filter(entry => entry.date === date)
  const records: SportRecord[] = walk.steps ? [walk, ...workouts] : workouts
  return {
    walk,
    todaySports,
    calorie: todaySports.reduce((sum, { calorie }) => sum + numberOf(calorie), walk.calorie),
    records,
  }
}

const icons = new Map(sportTypes.map(({ label, icon }) => [label, icon]))

/** Workouts from the server and from the assistant have only their name. */
export const iconOf = ({ icon, sportName = '' }: SportRecord) => icon || icons.get(sportName) || '🏃'

export const caloriesOf = ({ calorie }: SportRecord) => `${calorie ?? '--'}千卡`

/** How long or how far, where that is known. */
export function amountOf({ steps, duration }: SportRecord): string {
  if (steps) return `${steps}步`
  return duration ? `${duration}分钟` : ''
}

/** 30分钟 · 18:05 */
export const todaysNote = (record: SportRecord) =>
  [amountOf(record), formattedTime(record).slice(11)].filter(Boolean).join(' · ')
