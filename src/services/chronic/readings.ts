// The sugar and lipid check-ins as the disease pages read them: from the server alone, under either set of names.
import type { LipidTest } from '@/health/lipids/levels'
import { periodWord } from '@/health/sugar/levels'
import { descending, measuredTime, shortTime } from '@/lib/dates'
import { isFilled, isObject, textOf, type Fields } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import { addServerCheckin } from '@/services/checkins/api'
import { localTimeText } from '@/services/checkins/times'
import { apiClient, replyListOrEmpty } from '@/services/http'

interface Timed {
  /** When it was measured: 2024-05-01 09:05, the day alone, or empty. */
  formattedTime: string
}

export interface SugarReading extends Timed {
  /** In mmol/L; missing unless it is above 0. */
  value?: number
  /** A word such as 餐后, or empty. */
  period: string
  note: string
}

/** A value that wasn't measured is missing. */
export type LipidReading = LipidTest & Timed

export interface NewSugar {
  value: number
  type: string
  note: string
  extra: { value: number; period: string; note: string }
}

type ShortLipidName = 'tc' | 'tg' | 'ldl' | 'hdl'

export type NewLipids = Record<ShortLipidName, number | null> & {
  note: string
  /** The texts as they were typed. */
  extra: Record<ShortLipidName | 'note', string>
}

const silent = { silent: true }

const firstFilled = (row: Fields, ...names: string[]) => names.map(name => row[name]).find(isFilled)

/** Some rows hold a value only in their `extra`. */
function amountOf(row: Fields, ...names: string[]): number | undefined {
  const found = firstFilled(row, ...names) ?? firstFilled(isObject(row.extra) ? row.extra : {}, ...names)
  const amount = numberOf(isObject(found) ? found.value : found)
  return amount > 0 ? amount : undefined
}

function timeOf(row: Fields): string {
  const uploaded = localTimeText(firstFilled(row, 'created_at', 'time', 'date'))
  const time = measuredTime(localTimeText(firstFilled(row, 'measure_time', 'measure_date')) || uploaded, uploaded)
  return shortTime(time)
}

/** Newest first; undefined when the request fails. */
async function fetchReadings<Values>(kind: string, limit: number, valuesOf: (row: Fields) => Values) {
  const reply = await apiClient.get<Fields[]>(`/checkin/${kind}/list?limit=${limit}`, silent)
  const rows = replyListOrEmpty(reply)
  // The server orders by the measured time, where most check-ins have only their day.
  return rows
    ?.map(row => ({ ...valuesOf(row), formattedTime: timeOf(row) }))
    .sort((one, other) => descending(one.formattedTime, other.formattedTime))
}

export const getBloodSugarList = (limit = 200): Promise<SugarReading[] | undefined> =>
  fetchReadings('blood-sugar', limit, row => {
    const period = textOf(firstFilled(row, 'period', 'type'))
    const note = textOf(firstFilled(row, 'note', 'notes'))
    return { value: amountOf(row, 'value', 'glucose'), period: period && periodWord(period), note }
  })

export const getBloodLipidList = (limit = 14): Promise<LipidReading[] | undefined> =>
  fetchReadings('blood-lipid', limit, row => ({
    totalCholesterol: amountOf(row, 'tc', 'totalCholesterol', 'total_cholesterol'),
    triglyceride: amountOf(row, 'tg', 'triglyceride', 'triglycerides'),
    ldl: amountOf(row, 'ldl', 'ldlCholesterol'),
    hdl: amountOf(row, 'hdl'),
  }))

export const addBloodSugar = (reading: NewSugar, idempotencyKey: string) =>
  addServerCheckin('blood-sugar', reading, { idempotencyKey })

export const addBloodLipids = (test: NewLipids, idempotencyKey: string) =>
  addServerCheckin('blood-lipid', test, { idempotencyKey })
