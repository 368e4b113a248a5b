import { networkType } from '@/kit/device'
import { readItem, removeItem, settled, writeItem } from '@/kit/storage'
import { isAnswer } from '@/services/http'
import { isGuestOpenid } from '../identity'
import { isObject, objectsOf, textOf } from '@/lib/json'
import { dailyKinds, type CheckinKind } from './checkinKinds'
import { _getOpenid, context } from './context'
import type { CheckinEntry } from '@/health/record'

/** A check-in on its way to the server. It stays noted on the phone until the server has answered. */
export interface PendingUpload {
  /** The same at each repeat, so that the server takes the check-in once. */
  key: string
  kind: CheckinKind
  entryId: CheckinEntry['id']
  /** The day that the check-in speaks of. */
  date: string
  path: string
  body: object
}

/** Kinds with one entry a day go by the day: the archive may have put the server's entry in its place. */
export const uploadedEntryId = (kind: CheckinKind, { id, date }: Pick<CheckinEntry, 'id' | 'date'>) =>
  dailyKinds.has(kind) ? date : id

const notesKey = (openid: string) => `pending_uploads_${openid}`

function notesOf(openid: string): PendingUpload[] {
  const notes = objectsOf<PendingUpload>(readItem(notesKey(openid)))
  return notes.filter(({ key, path, body }) => key && path && isObject(body))
}

function endNotes(openid: string, isOver: (note: PendingUpload) => boolean) {
  const notes = notesOf(openid)
  const left = notes.filter(note => !isOver(note))
  if (left.length) writeItem(notesKey(openid), left)
  else if (notes.length) removeItem(notesKey(openid))
}

/** These entries are gone, or said anew: nothing more of them is sent. */
export function endUploads(kind: CheckinKind, entries: CheckinEntry[]): void {
  const ids = new Set(entries.map(entry => uploadedEntryId(kind, entry)))
  endNotes(_getOpenid(), note => note.kind === kind && ids.has(note.entryId))
}

/** How many check-ins of this entry the server hasn't got yet. The meals of a day share theirs. */
export function countOwed(kind: CheckinKind, entry: Pick<CheckinEntry, 'id' | 'date'>): number {
  const id = uploadedEntryId(kind, entry)
  return notesOf(_getOpenid()).filter(note => note.kind === kind && note.entryId === id).length
}

export function startUpload(upload: PendingUpload): void {
  const openid = _getOpenid()
  if (isGuestOpenid(openid)) {
    void post(upload)
    return
  }
  writeItem(notesKey(openid), [...notesOf(openid), upload])
  void sendPendingUploads()
}

const dayOf = (kind: CheckinKind, date: string) => `${kind} ${date}`

/** When the server last took a check-in of a day, in this run. */
const takenAt = new Map<string, number>()

/** Tells of which days the phone may know more than an archive that was asked for at that time. */
export function saidSince(time: number): (kind: CheckinKind, date: string) => boolean {
  const owed = new Set(notesOf(_getOpenid()).map(({ kind, date }) => dayOf(kind, date)))
  return (kind, date) => owed.has(dayOf(kind, date)) || (takenAt.get(dayOf(kind, date)) ?? 0) > time
}

const takenKey = (openid: string) => `taken_uploads_${openid}`

/** The next sync gives them the ids of their rows, so only the latest are needed. */
const mostTaken = 200

/** The person's own entries that the server has accepted from this phone. */
export function takenEntryIds(openid = _getOpenid()): Set<string> {
  const ids = readItem(takenKey(openid))
  return new Set(Array.isArray(ids) ? ids.map(textOf) : [])
}

function noteTaken(openid: string, { kind, entryId, body }: PendingUpload) {
  if (dailyKinds.has(kind) || 'memberId' in body) return
  writeItem(takenKey(openid), [...takenEntryIds(openid).add(textOf(entryId))].slice(-mostTaken))
}

let sending: Promise<void> | undefined

/** After two accounts were joined, the one that remains sends what the other still owes. */
export function takeOverUploads(formerOpenid: string): void {
  const openid = _getOpenid()
  const owed = notesOf(formerOpenid)
  if (openid === formerOpenid || !owed.length) return
  writeItem(notesKey(openid), [...notesOf(openid), ...owed])
  removeItem(notesKey(formerOpenid))
}

/** Sends what the signed-in person's check-ins still owe the server, one after the other. */
export function sendPendingUploads(): Promise<void> {
  sending ??= oneWindowAtATime(() => sendNext([])).finally(() => (sending = undefined))
  return sending
}

function oneWindowAtATime(work: () => Promise<void>): Promise<void> {
  return navigator.locks ? navigator.locks.request('pending_uploads', work) : work()
}

async function sendNext(tried: string[]): Promise<void> {
  // What the device refuses isn't sent either: the person is told that it wasn't saved.
  await settled().catch(() => undefined)
  const openid = _getOpenid()
  const note = notesOf(openid).find(({ key }) => !tried.includes(key))
  if (!note) return
  const reply = await post(note)
  // Whoever has to sign in again still owes the server this check-in.
  if (isAnswer(reply) && reply.code !== 401) {
    takenAt.set(dayOf(note.kind, note.date), Date.now())
    endNotes(openid, ({ key }) => key === note.key)
    if (reply.code === 0) noteTaken(openid, note)
  } else if ((await networkType()) === 'none') return
  await sendNext([...tried, note.key])
}

async function post({ kind, path, body, key }: PendingUpload): Promise<unknown> {
  try {
    return await context.syncCheckin?.(path, body, { idempotencyKey: key })
  } catch (error) {
    console.error('[healthRecord] 打卡同步服务器失败:', kind, error instanceof Error ? error.message : error)
    return null
  }
}
