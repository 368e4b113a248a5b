import { withTimeout } from '@/kit/withTimeout'
import { expectGone } from '@/services/checkinDeletion'
import { fetchAllRows } from '@/services/checkinRows'
import { deleteServerCheckin } from '@/services/checkins'
import { forgetCheckins } from '@/utils/forgetCheckins'
import { kindOfList, type ListKind } from '@/utils/healthRecord/checkinKinds'
import { sendPendingUploads } from '@/utils/healthRecord/pendingUploads'
import { isFilled } from '@/lib/json'
import { Refusal } from '@/utils/refusal'

/** Everything, the last so many days, or what lies before them. */
export type DeleteRange = { mode: 'all' } | { mode: 'recent' | 'before'; days: number }

const failed = '云端删除失败'

/** A day counts by its midnight. What has no day lies in no range but "all". */
export function inDeleteRange(date: string, range: DeleteRange, now: number): boolean {
  if (range.mode === 'all') return true
  const midnight = new Date(`${date}T00:00`).getTime()
  const cutoff = now - range.days * 86_400_000
  return range.mode === 'recent' ? midnight >= cutoff : midnight < cutoff
}

/** Deletes row after row and tells how many. It refuses at the first that stays. */
export async function deleteServerCheckinsInRange(list: ListKind, range: DeleteRange, now: number): Promise<number> {
  const rows = await fetchAllRows(list)
  if (!rows) throw new Refusal(failed)
  const chosen = rows.filter(({ serverId, date }) => isFilled(serverId) && inDeleteRange(date, range, now))
  for (const { serverId } of chosen) expectGone(await deleteServerCheckin(kindOfList(list).path, serverId), failed)
  return chosen.length
}

/** On the server, then on the phone. Both go by the day that was measured, so that they lose the same readings. */
export async function deleteCheckinsInRange(list: ListKind, range: DeleteRange): Promise<void> {
  // What is on its way would arrive after the deletion, and stay.
  await withTimeout(sendPendingUploads(), 10_000).catch(() => Promise.reject(new Refusal(failed)))
  const now = Date.now()
  await deleteServerCheckinsInRange(list, range, now)
  forgetCheckins(list, ({ date }) => inDeleteRange(date, range, now))
}
