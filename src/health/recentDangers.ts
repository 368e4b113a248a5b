import { dayInMs, dayOf, descending, isDayText, parseDate, toDateText, toTimeText } from '@/lib/dates'
import { textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import type { Level } from './levels'
import { gradeBloodPressureForHub } from './pressure/levels'
import { readingsOf } from './profile/readings'
import type { CheckinEntry, HealthRecord } from './record'
import { classifyBloodSugar } from './sugar/levels'

export interface GradedReading extends Level {
  name: string
  /** With its unit. */
  value: string
  date: string
}

const maxAgeInDays = 7

/** The latest blood pressure and blood sugar, each only if it is dangerous by the hub's levels and recent. */
export function recentDangers(record: HealthRecord, today: string): GradedReading[] {
  const isRecent = (date: string) => Date.parse(today) - Date.parse(date) <= maxAgeInDays * dayInMs
  return [
    possiblyLatest(readingsOf(record, 'bloodPressure')).map(gradePressure),
    possiblyLatest(readingsOf(record, 'bloodSugar')).map(gradeSugar),
  ].flatMap(readings => readings.find(({ levelType, date }) => levelType === 'danger' && isRecent(date)) ?? [])
}

const gradePressure = (entry: CheckinEntry): GradedReading => ({
  name: '血压',
  value: `${entry.systolic || '--'}/${entry.diastolic || '--'} mmHg`,
  date: dayOf(entry.date),
  ...gradeBloodPressureForHub(numberOf(entry.systolic), numberOf(entry.diastolic)),
})

const gradeSugar = (entry: CheckinEntry): GradedReading => ({
  name: '血糖',
  value: `${entry.value} mmol/L`,
  date: dayOf(entry.date),
  // The archive writes 0 for a missing value, which must not count as low sugar.
  ...classifyBloodSugar(numberOf(entry.value) || NaN, textOf(entry.period)),
})

/** The last reading of the latest day, and that day's readings without a time, since any of them may be later. */
function possiblyLatest(readings: CheckinEntry[]): CheckinEntry[] {
  const [latestDay] = readings.map(({ date }) => dayOf(date)).sort(descending)
  const ofDay = readings.filter(reading => dayOf(reading.date) === latestDay)
  const lastTime = Math.max(...ofDay.map(timeMeasured))
  const last = ofDay.find(reading => timeMeasured(reading) === lastTime)
  return ofDay.filter(reading => reading === last || !timeMeasured(reading))
}

/** In milliseconds. 0 if unknown: the entry was saved on a later day, or the server has only the day, as midnight. */
function timeMeasured(entry: CheckinEntry): number {
  const saved = isDayText(textOf(entry.createTime)) ? null : parseDate(entry.createTime)
  const isKnown = saved && toDateText(saved) === dayOf(entry.date) && toTimeText(saved) !== '00:00'
  return isKnown ? saved.getTime() : 0
}
