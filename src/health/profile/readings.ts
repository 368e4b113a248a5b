import { textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import { mentionsSymptom } from '../pressure/symptoms'
import type { CheckinEntry, HealthRecord } from '../record'

const interference = /运动|锻炼|跑步|爬楼|快走|健身|吸烟|抽烟|饮酒|喝酒|熬夜|咖啡|浓茶|激动|紧张|生气|焦虑|情绪/

/** A reading with a symptom always counts, whatever went before it. */
function isAtRest({ remark, note }: CheckinEntry): boolean {
  const text = `${textOf(remark)} ${textOf(note)}`
  return !interference.test(text) || mentionsSymptom(text)
}

/** `uricAcid` is the former name of `bloodUric`. */
type ReadingKind = 'bloodPressure' | 'bloodSugar' | 'bloodUric' | 'uricAcid'

/** The latest value may have come with the server's archive and have no entry in the history. */
export function readingsOf({ checkinHistory, checkinData }: HealthRecord, kind: ReadingKind): CheckinEntry[] {
  const history = checkinHistory?.[kind] ?? []
  const latest = checkinData?.[kind]
  const isKnown = !latest || history.some(({ date }) => textOf(date) === textOf(latest.date))
  return isKnown ? history : [...history, latest]
}

/** Leaves out readings taken after exercise, coffee and the like: they say little about a disease. */
export const restingReadingsOf = (record: HealthRecord, kind: ReadingKind) => readingsOf(record, kind).filter(isAtRest)

export const restingUricAcidOf = (record: HealthRecord) => [
  ...restingReadingsOf(record, 'uricAcid'),
  ...restingReadingsOf(record, 'bloodUric'),
]

export const countDays = (readings: CheckinEntry[]) =>
  new Set(readings.map(reading => reading.date || JSON.stringify(reading))).size

export const isElevated = ({ systolic, diastolic }: CheckinEntry) =>
  numberOf(systolic) >= 140 || numberOf(diastolic) >= 90

/** Used for the health conditions and the fitness age. Single readings are judged by the tables in `health/sugar`. */
const fastingSugar = { borderline: 6.1, high: 7, severe: 11.1 }
const otherSugar = { borderline: 7.8, high: 11.1, severe: 16.7 }

/** Whether a blood sugar has reached a limit, which depends on when it was taken. */
export const hasSugar =
  (level: keyof typeof fastingSugar) =>
  ({ value, period }: CheckinEntry): boolean => {
    const limits = period === '空腹' || period === 'fasting' ? fastingSugar : otherSugar
    return numberOf(value) >= limits[level]
  }
