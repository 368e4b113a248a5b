import { askUndisturbed } from '@/services/changes'
import { fetchAllRows, type RowEntry } from '@/services/checkinRows'
import { readCheckinList, type ListEntry } from '@/utils/checkinLists'
import { forgetCheckins } from '@/utils/forgetCheckins'
import { kindOfList, type CheckinKind, type ListKind } from '@/utils/healthRecord/checkinKinds'
import { _getOpenid } from '@/utils/healthRecord/context'
import { takenEntryIds } from '@/utils/healthRecord/pendingUploads'
import { getHealthRecord } from '@/utils/healthRecord/record'
import { currentOpenid } from '@/utils/identity'
import { textOf } from '@/lib/json'
import { pairCheckins, serverIdOf } from '@/utils/sameCheckin'

/** Entries older than what the server sends unasked, which it was found to have in this run. */
const stillThere = new Set<string>()

/** What the server has certainly had. Anything else on the phone may be the only copy. */
function onceOnServer(entries: ListEntry[]): ListEntry[] {
  const taken = takenEntryIds()
  return entries.filter(entry => serverIdOf(entry) || taken.has(textOf(entry.id)))
}

function withoutRow(kind: CheckinKind, entries: ListEntry[], rows: RowEntry[]): ListEntry[] {
  const rowIds = new Set(rows.map(serverIdOf).filter(Boolean))
  const others = entries.filter(entry => !rowIds.has(serverIdOf(entry)))
  if (!others.length) return []
  const pairs = pairCheckins(kind, entries, rows)
  return others.filter(entry => !pairs.has(entry))
}

/**
 * Takes off this phone what was deleted on another one. `newest` are rows that the server has just sent. They may be a
 * part only, so for an entry that isn't among them the whole list is asked, and only its absence there counts.
 */
export async function forgetDeletedElsewhere(
  list: ListKind,
  newest: RowEntry[],
  record = getHealthRecord(),
): Promise<void> {
  // Another window has signed in somebody else, and the rows are theirs.
  if (_getOpenid() !== currentOpenid()) return
  const { kind } = kindOfList(list)
  const markOf = ({ id }: ListEntry) => `${_getOpenid()} ${list} ${id}`
  const places = [readCheckinList(list), record.checkinHistory?.[kind] ?? []].map(onceOnServer)
  const missingIn = (rows: RowEntry[]) => places.flatMap(entries => withoutRow(kind, entries, rows))

  const oldestDay = newest.at(-1)?.date ?? ''
  const doubtful = missingIn(newest).filter(entry => entry.date > oldestDay || !stillThere.has(markOf(entry)))
  const all = doubtful.length ? await askUndisturbed(() => fetchAllRows(list)) : null
  if (!all) return
  const gone = new Set(missingIn(all).map(markOf))
  const isGone = (entry: ListEntry) => gone.has(markOf(entry))
  for (const entry of doubtful) if (!isGone(entry)) stillThere.add(markOf(entry))
  if (gone.size) forgetCheckins(list, isGone)
}
