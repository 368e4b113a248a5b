import { removeFile } from '@/kit/files'
import { settled } from '@/kit/storage'
import { withTimeout } from '@/kit/withTimeout'
import { dayInMs } from '@/lib/dates'
import { isFilled, textOf } from '@/lib/json'
import { isAnswer, replyText, type ReplyEnvelope } from '@/services/http'
import { scaleApi } from '@/services/scale'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { Refusal } from '@/utils/refusal'
import { deleteServerCheckin } from './api'
import { readList, writeList } from './device'
import { rowsOfMeals } from './diet'
import { deleteCheckinRecord, getCheckinHistory, removeFromDevice } from './history'
import { kindOfList, type ListKind } from './kinds'
import { hasServerId, matchCheckins } from './match'
import { fetchAllRows, type RowEntry } from './rows'
import type { DietEntry, ListEntry } from './types'
import { countPendingUploads, sendPendingUploads } from './uploads'
import { fetchAllScaleRecords, fetchAllWeights, forgetWeights } from './weight'

const networkFailure = '网络异常，删除未生效'

/**
 * Deletes a check-in on the server, then on the device. When the server can't be reached nothing is deleted, and it
 * throws a `Refusal` with the server's reason or else with `failed`.
 */
export async function removeCheckin(list: ListKind, checkin: ListEntry, failed?: string): Promise<void> {
  if (list === 'weight') await deleteWeight(checkin, failed)
  else await deleteRows(list, await findRowIds(list, checkin, failed), failed)
  removeLocalCopies(list, checkin)
  if (list === 'weight') forgetWeights(weight => matchCheckins(list, [checkin], [weight]).size > 0)
  const { photo }: DietEntry = checkin
  if (photo) await removeFile(photo).catch((error: unknown) => console.warn('[checkin-delete]', error))
  await settled()
}

type RowId = RowEntry['_serverId']
const idsOf = (rows: RowEntry[]) => rows.map(({ _serverId }) => _serverId).filter(isFilled)

async function deleteRows(list: ListKind, ids: RowId[], failed?: string) {
  for (const id of ids) expectDeleted(await deleteServerCheckin(kindOfList(list).path, id), failed)
}

async function deleteScaleRecords(ids: RowId[], failed?: string) {
  for (const id of ids) expectDeleted(await scaleApi.scaleDeleteRecord(id), failed)
}

/** The scale record goes first: the server may take an equal check-in along, which must be this one and no other. */
async function deleteWeight(weight: ListEntry, failed?: string) {
  const found = await findWeight(weight, failed)
  const [rowId, scaleId] = [found?._serverId, found?._scaleId ?? weight._scaleId]
  if (isFilled(scaleId)) await deleteScaleRecords([scaleId], failed)
  if (!isFilled(rowId)) return
  const rows = isFilled(scaleId) ? await fetchAllRows('weight', weight.date) : null
  if (!rows || idsOf(rows).includes(rowId)) await deleteRows('weight', [rowId], failed)
}

/**
 * The weight as the server has it, with the ids of its row and its scale record.
 * A failed request stops the deletion, unless the weight has not been uploaded yet.
 */
async function findWeight(weight: ListEntry, failed = networkFailure): Promise<ListEntry | undefined> {
  if (isGuestOpenid(currentOpenid())) return undefined
  const isUnsent = !hasServerId(weight) && (await isStillPending('weight', weight))
  const fetching = fetchAllWeights(weight.date)
  const weights = await (isUnsent ? withTimeout(fetching, 3000).catch(() => null) : fetching)
  if (!weights && !isUnsent) throw new Refusal(failed)
  return rowOf('weight', weight, weights ?? [])
}

/** A 404 is fine: another device has deleted the row before. */
function expectDeleted(reply: ReplyEnvelope | null, failed = isAnswer(reply) ? '删除失败，请重试' : networkFailure) {
  if (reply?.code !== 0 && reply?.code !== 404) throw new Refusal(textOf(reply?.msg) || replyText(reply, failed))
}

async function findRowIds(list: ListKind, checkin: ListEntry, failed = networkFailure): Promise<RowId[]> {
  const { _serverId: id } = checkin
  if (isFilled(id) && list !== 'diet') return [id]
  if (isGuestOpenid(currentOpenid()) || (!isFilled(id) && (await isStillPending(list, checkin)))) return []
  const rows = await fetchAllRows(list, checkin.date)
  if (!rows) throw new Refusal(failed)
  return idsOf(rowsOf(list, checkin, rows))
}

function rowsOf(list: ListKind, checkin: ListEntry, rows: RowEntry[]): RowEntry[] {
  if (list === 'diet') return rowsOfMeals(checkin, readList('diet'), rows)
  const row = rowOf(list, checkin, rows)
  return row ? [row] : []
}

/** The other entries are matched too, so that an equal reading of the same day keeps its own row. */
const rowOf = <Row extends ListEntry>(list: ListKind, checkin: ListEntry, rows: Row[]) =>
  matchCheckins(list, [checkin, ...otherEntries(list, checkin)], rows).get(checkin)

const copyIn = <Entry extends ListEntry>(entries: Entry[], list: ListKind, checkin: ListEntry) =>
  entries.find(({ id, date }) => id === checkin.id && textOf(date).startsWith(checkin.date)) ??
  matchCheckins(list, [checkin], entries).get(checkin)

/** The kind's list without the check-in. */
function otherEntries<List extends ListKind>(list: List, checkin: ListEntry) {
  const entries = readList(list)
  const copy = copyIn(entries, list, checkin)
  return entries.filter(entry => entry !== copy)
}

/** Retries the upload, then returns whether all of it is still pending. The meals of a day share their id. */
async function isStillPending(list: ListKind, checkin: ListEntry): Promise<boolean> {
  const { kind } = kindOfList(list)
  if (!countPendingUploads(kind, checkin)) return false
  const sending = sendPendingUploads().then(() => true)
  const hasEnded = await withTimeout(sending, 3000).catch(() => false)
  const copies = getCheckinHistory(kind).filter(({ id }) => id === checkin.id)
  const isPending = countPendingUploads(kind, checkin) >= Math.max(copies.length, 1)
  if (isPending && !hasEnded) void deleteLateRows(list, checkin, sending)
  return isPending
}

/** On a slow network the upload can arrive after the deletion. The next sync would then bring the check-in back. */
async function deleteLateRows(list: ListKind, checkin: ListEntry, sending: Promise<unknown>): Promise<void> {
  try {
    await sending
    const rows = (await fetchAllRows(list, checkin.date)) ?? []
    const kept = new Set(matchCheckins(list, readList(list), rows).values())
    const late = rows.filter(row => !kept.has(row))
    await deleteRows(list, idsOf(rowsOf(list, checkin, late)))
  } catch (error) {
    console.warn('[checkin-delete] late row', error)
  }
}

function removeLocalCopies(list: ListKind, checkin: ListEntry) {
  const { kind } = kindOfList(list)
  writeList(list, otherEntries(list, checkin))
  const inHistory = copyIn(getCheckinHistory(kind), list, checkin)
  if (inHistory) deleteCheckinRecord(kind, inHistory.id)
}

/** All records, those of the last days, or those older than that. */
export type DeleteRange = { mode: 'all' } | { mode: 'recent' | 'before'; days: number }

const rangeFailure = '云端删除失败'

/** Deletes on the server, then on the device. Both use the day of the measurement, so the same readings are removed. */
export async function removeCheckinsInRange(list: ListKind, range: DeleteRange): Promise<void> {
  // A pending upload would arrive after the deletion and stay on the server.
  await withTimeout(sendPendingUploads(), 10_000).catch(() => Promise.reject(new Refusal(rangeFailure)))
  const now = Date.now()
  await deleteServerCheckinsInRange(list, range, now)
  const isInRange = ({ date }: ListEntry) => inDeleteRange(date, range, now)
  if (list === 'weight') await deleteScaleRecordsInRange(isInRange)
  removeFromDevice(list, isInRange)
  if (list === 'weight') forgetWeights(isInRange)
  await settled()
}

/** Deletes row after row and returns how many. It throws at the first that fails. */
async function deleteServerCheckinsInRange(list: ListKind, range: DeleteRange, now: number): Promise<number> {
  const rows = await fetchAllRows(list)
  if (!rows) throw new Refusal(rangeFailure)
  const ids = idsOf(rows.filter(({ date }) => inDeleteRange(date, range, now)))
  await deleteRows(list, ids, rangeFailure)
  return ids.length
}

async function deleteScaleRecordsInRange(isInRange: (record: ListEntry) => boolean): Promise<void> {
  const failed = '体脂秤记录删除失败'
  const records = await fetchAllScaleRecords()
  if (!records) throw new Refusal(failed)
  const ids = records.filter(isInRange).map(({ _scaleId }) => _scaleId)
  await deleteScaleRecords(ids, failed)
}

/** A day is compared by its midnight. An entry without a day is in no range but "all". */
function inDeleteRange(date: string, range: DeleteRange, now: number): boolean {
  if (range.mode === 'all') return true
  const midnight = new Date(`${date}T00:00`).getTime()
  const cutoff = now - range.days * dayInMs
  return range.mode === 'recent' ? midnight >= cutoff : midnight < cutoff
}
