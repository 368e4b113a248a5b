import { readItem, writeItem } from '@/kit/storage'
import { getCheckinList } from '@/services/checkins'
import { isAnswer } from '@/services/http'
import { numberOf, toNumberOrNull } from '@/lib/numbers'
import { readDay, wholeCups, writeDay, type WaterDay } from '@/utils/checkinLists'
import { _getOpenid } from '@/utils/healthRecord/context'
import { isObject, objectsOf, textOf, type Fields } from '@/lib/json'

// Of water and steps the server keeps one total a day: the last that it was told, by whichever phone.

/** What the server has of a day's water, as far as this phone knows. All of it is part of the phone's own total. */
interface Told {
  known: number
  /** A total that was sent and never answered: it may have arrived. */
  sent: number | null
}

const toldKey = (date: string) => `water_told_${_getOpenid()}_${date}`
const writeTold = (date: string, known: number, sent: number | null = null) => writeItem(toldKey(date), { known, sent })

function readTold(date: string): Told | null {
  const told = readItem(toldKey(date))
  return isObject(told) ? { known: numberOf(told.known), sent: toNumberOrNull(told.sent) } : null
}

/** An unanswered total has arrived when the server's is nearer to it than to the one before. */
function countedOf({ known, sent }: Told, server: number): number {
  return sent !== null && Math.abs(server - sent) < Math.abs(server - known) ? sent : known
}

/** The phone's day with what other phones have drunk or taken back since. */
function joinWater(day: WaterDay, told: Told, server: number): WaterDay {
  const totalMl = Math.max(0, day.totalMl + server - countedOf(told, server))
  return { ...day, totalMl, totalCups: wholeCups(totalMl) }
}

/**
 * Takes over the day that the archive has told. The phone's own drinks stay; a day without any is an earlier copy.
 * Without earlier word from the server the larger total counts.
 */
export function takeServersWater(server: WaterDay): void {
  const { date, totalMl } = server
  const own = readDay('water', date)
  const told = readTold(date) ?? { known: Math.min(own?.totalMl ?? 0, totalMl), sent: null }
  writeDay('water', own?.records.length ? joinWater(own, told, totalMl) : server)
  writeTold(date, totalMl)
}

type Post = (body: object) => Promise<unknown>

async function sendWater(body: Fields, post: Post): Promise<unknown> {
  const reply = await getCheckinList('water')
  if (!isAnswer(reply)) return null
  const date = textOf(body.record_date)
  const day = readDay('water', date)
  if (!day) return post(body)

  const told = readTold(date) ?? { known: 0, sent: null }
  const row = objectsOf(reply.data?.list).find(({ record_date }) => textOf(record_date).startsWith(date))
  const server = row ? numberOf(row.total_ml) : told.known
  const joined = joinWater(day, told, server)
  writeDay('water', joined)
  writeTold(date, server, joined.totalMl)
  const answer = await post({ ...body, total_ml: joined.totalMl })
  if (isAnswer(answer)) writeTold(date, joined.totalMl)
  return answer
}

/** The larger count of a day stays. */
async function sendSteps(body: Fields, post: Post): Promise<unknown> {
  const reply = await getCheckinList('exercise', 1, 50)
  if (!isAnswer(reply)) return null
  const ofDay = objectsOf(reply.data?.list).filter(row =>
    textOf(row.exercise_date).startsWith(textOf(body.exercise_date)),
  )
  const isKnown = ofDay.some(({ steps }) => numberOf(steps) >= numberOf(body.steps))
  return isKnown ? reply : post(body)
}

/** Sends the total of a day together with what other phones have added to it. */
export const sendDayTotal = (body: object, post: Post): Promise<unknown> =>
  'steps' in body ? sendSteps({ ...body }, post) : sendWater({ ...body }, post)
