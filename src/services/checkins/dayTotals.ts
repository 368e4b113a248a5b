import type { CheckinValues } from '@/health/record'
import { readItem, writeItem } from '@/kit/storage'
import { dayOf, todayText, toTimeText } from '@/lib/dates'
import { isObject, textOf, type Fields } from '@/lib/json'
import { numberOf, toNumberOrNull } from '@/lib/numbers'
import { isAnswer, replyList, type Reply } from '@/services/http'
import { _getOpenid } from '@/utils/healthRecord/context'
import { getCheckinList } from './api'
import { readDay, wholeCups, writeDay } from './device'
import type { WaterDay } from './types'

// For water and steps the server stores one total a day: the last one that it received from any device.

/** Whether a value is the whole day's, not an amount to add. */
export const isDayTotal = (values: CheckinValues) => values.replace === true || values.totalMl !== undefined

const withTotal = (day: WaterDay, totalMl: number): WaterDay => ({ ...day, totalMl, totalCups: wholeCups(totalMl) })

/** Applies an amount or a new total to the stored day, and returns the values as that day's total. */
export function addToWaterDay(values: CheckinValues): CheckinValues {
  const date = values.date || todayText()
  const day = readDay('water', date) ?? { date, records: [], totalMl: 0, totalCups: 0 }
  const [ml, now] = [numberOf(values.value), Date.now()]
  const totalMl = isDayTotal(values) ? ml : day.totalMl + ml
  if (!isDayTotal(values))
    day.records.unshift({ id: `${now}_${day.records.length}`, ml, time: toTimeText(now), createTime: now })
  if (totalMl !== day.totalMl) writeDay('water', withTotal(day, totalMl))
  return { ...values, date, value: totalMl, totalMl }
}

/** The server's water total of a day as this device last saw it. It is already part of the device's own total. */
interface LastSync {
  known: number
  /** A total that was sent without a response: it may have arrived. */
  sent: number | null
}

const lastSyncKey = (date: string) => `water_told_${_getOpenid()}_${date}`
const writeLastSync = (date: string, known: number, sent: number | null = null) =>
  writeItem(lastSyncKey(date), { known, sent })

function readLastSync(date: string): LastSync | null {
  const stored = readItem(lastSyncKey(date))
  return isObject(stored) ? { known: numberOf(stored.known), sent: toNumberOrNull(stored.sent) } : null
}

/** The local day plus what other devices have added or deleted since the last sync. */
function mergeWater(day: WaterDay, { known, sent }: LastSync, serverMl: number): WaterDay {
  const hasArrived = sent !== null && Math.abs(serverMl - sent) < Math.abs(serverMl - known)
  return withTotal(day, Math.max(0, day.totalMl + serverMl - (hasArrived ? sent : known)))
}

/** Merges a day of the archive. Local drinks stay; without an earlier sync the larger total wins. */
export function takeServerWater(server: WaterDay): void {
  const { date, totalMl } = server
  const own = readDay('water', date)
  const lastSync = readLastSync(date) ?? { known: Math.min(own?.totalMl ?? 0, totalMl), sent: null }
  writeDay('water', own?.records.length ? mergeWater(own, lastSync, totalMl) : server)
  writeLastSync(date, totalMl)
}

type Post = (body: Fields) => Reply<unknown>

/** First takes in what other devices have sent. Until that is known the upload waits: it returns null. */
export async function uploadWater(body: Fields, post: Post): Reply<unknown> {
  const rows = replyList(await getCheckinList('water'))
  if (!rows) return null
  const date = textOf(body.record_date)
  const day = readDay('water', date)
  if (!day) return post(body)

  const lastSync = readLastSync(date) ?? { known: 0, sent: null }
  const row = rows.find(({ record_date }) => dayOf(record_date) === date)
  const serverMl = row ? toNumberOrNull(row.total_ml) : lastSync.known
  if (serverMl === null) return null
  const merged = mergeWater(day, lastSync, serverMl)
  writeDay('water', merged)
  writeLastSync(date, serverMl, merged.totalMl)
  const reply = await post({ ...body, total_ml: merged.totalMl })
  if (isAnswer(reply)) writeLastSync(date, reply.code === 0 ? merged.totalMl : serverMl)
  return reply
}

/** The larger count of a day stays. */
export async function uploadSteps(body: Fields, post: Post): Reply<unknown> {
  const rows = replyList(await getCheckinList('exercise', 1, 50))
  if (!rows) return null
  const ofDay = rows.filter(row => textOf(row.exercise_date).startsWith(textOf(body.exercise_date)))
  return ofDay.some(({ steps }) => numberOf(steps) >= numberOf(body.steps)) ? { code: 0 } : post(body)
}
