import { removeFile } from '@/kit/files'
import { withTimeout } from '@/kit/withTimeout'
import { fetchAllRows, type RowEntry } from '@/services/checkinRows'
import { deleteServerCheckin } from '@/services/checkins'
import { isAnswer, replyText, type ReplyEnvelope } from '@/services/http'
import { scaleApi } from '@/services/scale'
import { useUserStore } from '@/stores/user'
import { readCheckinList, writeCheckinList, type DietEntry, type ListEntry } from '@/utils/checkinLists'
import { deleteCheckinRecord, getBasicInfo, getCheckinHistory } from '@/utils/healthRecord'
import { kindOfList, type ListKind } from '@/utils/healthRecord/checkinKinds'
import { countOwed, sendPendingUploads } from '@/utils/healthRecord/pendingUploads'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { textOf } from '@/lib/json'
import { Refusal } from '@/utils/refusal'
import { pairCheckins, serverIdOf } from '@/utils/sameCheckin'

/** A check-in as a page shows it. */
export interface ShownCheckin extends ListEntry {
  serverId?: number | string | null
  /** The weighing on the scale that it stands for. */
  scaleId?: number | string | null
  _scaleId?: number | string | null
  /** The address of a meal's photo. */
  photo?: string
}

const notDeleted = '网络异常，删除未生效'

/**
 * Deletes a check-in on the server, then on the phone. It refuses, and nothing is gone, when the server can't be asked.
 * `failed` is what a page says then, unless the server gives its own reason.
 */
export async function deleteCheckin(list: ListKind, checkin: ShownCheckin, failed?: string): Promise<void> {
  const { path } = kindOfList(list)
  const rowIds = await rowsBehind(list, checkin, failed)
  const scaleId = textOf(checkin.scaleId) || textOf(checkin._scaleId)
  if (scaleId) expectGone(await scaleApi.scaleDeleteRecord(scaleId), failed)
  for (const id of rowIds) expectGone(await deleteServerCheckin(path, id), failed)
  forgetCheckin(list, checkin)
  if (checkin.photo) await removeFile(checkin.photo).catch((error: unknown) => console.warn('[checkin-delete]', error))
}

/** What another phone has deleted before is gone as well. */
export function expectGone(reply: ReplyEnvelope | null, failed = isAnswer(reply) ? '删除失败，请重试' : notDeleted) {
  if (reply?.code !== 0 && reply?.code !== 404) throw new Refusal(textOf(reply?.msg) || replyText(reply, failed))
}

/** The ids of the server's rows that a check-in stands for. */
async function rowsBehind(list: ListKind, checkin: ShownCheckin, failed?: string): Promise<(number | string)[]> {
  const id = serverIdOf(checkin)
  if (id && list !== 'diet') return [id]
  if (isGuestOpenid(currentOpenid()) || (!id && (await neverArrived(list, checkin)))) return []
  const rows = await fetchRowsOfDay(list, checkin.date, failed)
  return choose(list, checkin, rows).map(({ serverId }) => serverId)
}

/** A meal is a check-in of its own, and the meals of a day share their id. */
async function neverArrived(list: ListKind, checkin: ShownCheckin): Promise<boolean> {
  const { id = '', date } = checkin
  const { kind } = kindOfList(list)
  if (!countOwed(kind, { id, date })) return false
  const sending = sendPendingUploads()
  const isOnItsWay = await withTimeout(sending, 3000).then(
    () => false,
    () => true,
  )
  const copies = getCheckinHistory(kind).filter(copy => copy.id === id)
  const isOwed = countOwed(kind, { id, date }) >= Math.max(copies.length, 1)
  if (isOwed && isOnItsWay) void deleteLateRows(list, checkin, sending)
  return isOwed
}

/** In a slow network a check-in can reach the server after it was deleted here. It must not come back from there. */
async function deleteLateRows(list: ListKind, checkin: ShownCheckin, sending: Promise<void>): Promise<void> {
  const { kind, path } = kindOfList(list)
  try {
    await sending
    const rows = await fetchRowsOfDay(list, checkin.date)
    const kept = new Set(pairCheckins(kind, readCheckinList(list), rows).values())
    const late = rows.filter(row => !kept.has(row))
    for (const { serverId } of choose(list, checkin, late)) await deleteServerCheckin(path, serverId)
  } catch (error) {
    console.warn('[checkin-delete] late row', error)
  }
}

async function fetchRowsOfDay(list: ListKind, date: string, failed = notDeleted): Promise<RowEntry[]> {
  const rows = await fetchAllRows(list, date)
  if (!rows) throw new Refusal(failed)
  return rows.filter(row => row.date === date)
}

function choose(list: ListKind, checkin: ShownCheckin, rows: RowEntry[]): RowEntry[] {
  if (list === 'diet') return chooseMeals(checkin, rows)
  return [...pairCheckins(kindOfList(list).kind, [checkin], rows).values()]
}

/** A day that came from the server stands for all its rows, but for those of photos that are records of their own. */
function chooseMeals(checkin: DietEntry, rows: RowEntry[]): RowEntry[] {
  const { id, date, meals } = checkin
  const rowsOf = (singles: DietEntry[]) => [
    ...pairCheckins(
      'diet',
      singles.map(single => ({ ...single, mealType: single.meal, calorie: single.totalCalorie ?? 0 })),
      rows,
    ).values(),
  ]
  if (!meals) return rowsOf([checkin])
  const photos = new Set(rowsOf(readCheckinList('diet').filter(entry => entry.photo && entry.date === date)))
  const isOfDay = textOf(id).startsWith('diet_')
  return rows.filter(row => !photos.has(row) && (isOfDay || Object.keys(meals).includes(textOf(row.mealType))))
}

function forgetCheckin(list: ListKind, checkin: ShownCheckin) {
  const { kind } = kindOfList(list)
  const entries = readCheckinList(list)
  const listed = pairCheckins(kind, [checkin], entries).get(checkin)
  const others = entries.filter(entry => entry !== listed)
  if (listed) writeCheckinList(list, others)
  const copy = pairCheckins(kind, [checkin], getCheckinHistory(kind)).get(checkin)
  if (copy) deleteCheckinRecord(kind, copy.id)
  if (kind === 'weight') useUserStore().setUserInfo({ weight: getBasicInfo().weight ?? '' })
}
