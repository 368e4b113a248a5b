import { toNumberOrNull } from '@/lib/numbers'
import { isDayText } from '@/lib/dates'
import { isFilled, type Fields } from '@/lib/json'
import { randomKey } from '@/lib/randomKey'
import { checkinServerFieldMap, type CheckinKind } from './checkinKinds'
import { context } from './context'
import { endUploads, startUpload, uploadedEntryId } from './pendingUploads'
import type { CheckinEntry, CheckinValues } from '@/health/record'

/** Whether the value is the whole day's, not an amount to add. */
export const isDayTotal = (data: CheckinValues) => data.replace === true || data.totalMl !== undefined

/** Sends what the person has just recorded; for an amount added to the day, that amount. */
export function uploadCheckin(kind: CheckinKind, entry: CheckinEntry, data: CheckinValues): void {
  try {
    const path = checkinServerFieldMap.get(kind)?.path
    const body = uploadBody(kind, data)
    if (!path || !body) return
    // A total said later holds all that was said of the day before.
    if (isDayTotal(data)) endUploads(kind, [entry])
    startUpload({ key: randomKey(), kind, entryId: uploadedEntryId(kind, entry), date: entry.date, path, body })
  } catch (error) {
    console.error('[healthRecord] 打卡同步异常:', error)
  }
}

const withTime = new Set(['measure_time', 'record_time'])

function uploadBody(kind: CheckinKind, data: CheckinValues): Fields | null {
  const body: Fields = {}
  for (const [local, server] of checkinServerFieldMap.get(kind)?.fields ?? []) {
    const value = data[local]
    if (!isFilled(value)) continue
    const isDay = withTime.has(server) && isDayText(String(value))
    body[server] = isDay ? `${value} 00:00:00` : value
  }
  if (!Object.keys(body).length) return null
  const memberId = otherMember(data.memberId)
  return memberId ? { ...body, memberId } : body
}

/** The server takes a check-in without a member as the owner's. */
function otherMember(memberId: unknown): number | null {
  const id = wholeId(memberId)
  return id === ownerId() ? null : id
}

function ownerId(): number | null {
  try {
    return wholeId(context.getOwnerMemberId())
  } catch {
    return null
  }
}

function wholeId(value: unknown): number | null {
  const id = toNumberOrNull(value)
  return id !== null && Number.isInteger(id) && id > 0 ? id : null
}
