import type { CheckinValues } from '@/health/record'
import { networkType } from '@/kit/device'
import { readItem, removeItem, settled, writeItem } from '@/kit/storage'
import { isDayText } from '@/lib/dates'
import { isFilled, isObject, objectsOf, textOf, type Fields } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import { randomKey } from '@/lib/randomKey'
import { isAnswer, type Reply } from '@/services/http'
import { _getOpenid, context } from '@/utils/healthRecord/context'
import { isGuestOpenid } from '@/utils/identity'
import { addServerCheckin } from './api'
import { uploadSteps, uploadWater } from './dayTotals'
import { checkinServerFieldMap, dailyKinds, type CheckinKind } from './kinds'
import type { ListEntry } from './types'

/** An upload stays stored on the device, and is retried, until the server has accepted or refused it. */
interface PendingUpload {
  /** The idempotency key: the same for each retry, so that the server stores the check-in once. */
  key: string
  kind: CheckinKind
  entryId: ListEntry['id']
  /** The day of the check-in. */
  date: string
  path: string
  body: object
}

/** Kinds with one entry a day are identified by the day, because a sync may replace the entry and its id. */
const entryIdOf = (kind: CheckinKind, { id, date }: ListEntry) => (dailyKinds.has(kind) ? date : id)

const queueKey = (openid: string) => `pending_uploads_${openid}`

const readQueue = (openid = _getOpenid()) =>
  objectsOf<PendingUpload>(readItem(queueKey(openid))).filter(({ key, path, body }) => key && path && isObject(body))

function dequeue(openid: string, isDone: (upload: PendingUpload) => boolean) {
  const queue = readQueue(openid)
  const left = queue.filter(upload => !isDone(upload))
  if (left.length) writeItem(queueKey(openid), left)
  else if (queue.length) removeItem(queueKey(openid))
}

export function queueUpload(kind: CheckinKind, entry: ListEntry, values: CheckinValues): void {
  const { path, fields = {} } = checkinServerFieldMap.get(kind) ?? {}
  const body = bodyOf(fields, values)
  if (!path || !Object.keys(body).length) return
  // A day's new total includes the earlier ones.
  if (dailyKinds.has(kind)) cancelUploads(kind, [entry])
  const entryId = entryIdOf(kind, entry)
  const upload = { key: randomKey(), kind, entryId, date: entry.date, path, body: { ...body, ...memberOf(values) } }
  // Nobody would sign in as this guest again, so there is no retry.
  if (isGuestOpenid(_getOpenid())) return void post(upload)
  writeItem(queueKey(_getOpenid()), [...readQueue(), upload])
  void sendPendingUploads()
}

function bodyOf(fields: Record<string, string>, values: CheckinValues): Fields {
  const withTime = (column: string, value: unknown) =>
    column.endsWith('_time') && isDayText(String(value)) ? `${value} 00:00:00` : value
  const filled = Object.entries(fields).filter(([field]) => isFilled(values[field]))
  return Object.fromEntries(filled.map(([field, column]) => [column, withTime(column, values[field])]))
}

/** The server takes a check-in without a member as the owner's. */
function memberOf(values: CheckinValues): { memberId?: number } {
  const memberId = numberOf(values.memberId)
  const isOther = Number.isInteger(memberId) && memberId > 0 && memberId !== numberOf(context.getOwnerMemberId())
  return isOther ? { memberId } : {}
}

export function cancelUploads(kind: CheckinKind, entries: ListEntry[]): void {
  const ids = new Set(entries.map(entry => entryIdOf(kind, entry)))
  dequeue(_getOpenid(), upload => upload.kind === kind && ids.has(upload.entryId))
}

/** More than one where the meals of a day share their entry. */
export const countPendingUploads = (kind: CheckinKind, entry: ListEntry) =>
  readQueue().filter(upload => upload.kind === kind && upload.entryId === entryIdOf(kind, entry)).length

/** After two accounts were merged, the remaining one sends the other's pending uploads. */
export function takeOverUploads(formerOpenid: string): void {
  const pending = readQueue(formerOpenid)
  if (_getOpenid() === formerOpenid || !pending.length) return
  writeItem(queueKey(_getOpenid()), [...readQueue(), ...pending])
  removeItem(queueKey(formerOpenid))
}

const acceptedKey = (openid: string) => `taken_uploads_${openid}`

function readAcceptedIds(openid: string): Set<string> {
  const ids = readItem(acceptedKey(openid))
  return new Set(Array.isArray(ids) ? ids.map(textOf) : [])
}

/** The next sync gives these entries the ids of their rows, so the latest 200 are enough. */
function markAccepted(openid: string, { kind, entryId, body }: PendingUpload) {
  if (dailyKinds.has(kind) || 'memberId' in body) return
  writeItem(acceptedKey(openid), [...readAcceptedIds(openid).add(textOf(entryId))].slice(-200))
}

/** The ids of the entries that the server has accepted from this device, and of those that are still pending. */
export const readUploadState = () => ({
  accepted: readAcceptedIds(_getOpenid()),
  pending: new Set(readQueue().map(({ entryId }) => textOf(entryId))),
})

/** When the server last responded to an upload during this run, by kind and day. */
const respondedAt = new Map<string, number>()

/** Whether the device's data of a day may be newer than the response to a request sent at `time`. */
export function changedSince(time: number, kind: CheckinKind): (date: string) => boolean {
  const pendingDays = new Set(readQueue().flatMap(upload => (upload.kind === kind ? [upload.date] : [])))
  return date => pendingDays.has(date) || (respondedAt.get(`${kind} ${date}`) ?? 0) > time
}

let sending: Promise<void> | undefined

/** Sends the signed-in person's pending uploads one after the other, from one window at a time. */
export function sendPendingUploads(): Promise<void> {
  const send = () => sendNext([])
  sending ??= (navigator.locks?.request('pending_uploads', send) ?? send()).finally(() => (sending = undefined))
  return sending
}

async function sendNext(tried: string[]): Promise<void> {
  // What the device fails to store isn't sent either: the person sees that it wasn't saved.
  await settled().catch(() => undefined)
  const openid = _getOpenid()
  const upload = readQueue(openid).find(({ key }) => !tried.includes(key))
  if (!upload) return
  const reply = await post(upload)
  // After a 401 the upload is retried once the person has signed in again.
  if (isAnswer(reply) && reply.code !== 401) {
    respondedAt.set(`${upload.kind} ${upload.date}`, Date.now())
    dequeue(openid, ({ key }) => key === upload.key)
    if (reply.code === 0) markAccepted(openid, upload)
  } else if ((await networkType()) === 'none') return
  await sendNext([...tried, upload.key])
}

async function post({ kind, path, body, key }: PendingUpload): Promise<unknown> {
  try {
    return await context.syncCheckin?.(path, body, { idempotencyKey: key })
  } catch (error) {
    console.error('[healthRecord] 打卡同步服务器失败:', kind, error instanceof Error ? error.message : error)
    return null
  }
}

/** The request for one upload; `launch.ts` makes it the context's `syncCheckin`. */
export function uploadCheckin(path: string, body: object, options: { idempotencyKey: string }): Reply<unknown> {
  const post = (sent: object) => addServerCheckin(path, sent, options)
  if ('total_ml' in body) return uploadWater(body, post)
  return 'steps' in body ? uploadSteps(body, post) : post(body)
}
