import type { HealthRecord } from '@/health/record'
import { refetchIfChanged } from '@/services/changes'
import { _getOpenid } from '@/utils/healthRecord/context'
import { getHealthRecord } from '@/utils/healthRecord/record'
import { currentOpenid } from '@/utils/identity'
import { readList } from './device'
import { removeFromDevice } from './history'
import { kindOfList, type ListKind } from './kinds'
import { hasServerId, matchCheckins } from './match'
import { fetchAllRows } from './rows'
import type { ListEntry } from './types'
import { readUploadState } from './uploads'
import { fetchAllWeights, forgetWeights } from './weight'

/** Meals don't map one to one onto rows, so a missing row proves nothing there. */
export const listsWithRemoteDeletion: readonly ListKind[] = ['blood-pressure', 'blood-sugar', 'blood-lipid', 'weight']

/** A weight is still there as long as the server has its check-in or its scale record. */
const fetchEverything = (list: ListKind): Promise<ListEntry[] | null> =>
  list === 'weight' ? fetchAllWeights() : fetchAllRows(list)

/** Entries older than the newest rows that were found in the server's full list during this run. */
const confirmed = new Set<string>()

/** The entries that are known to have reached the server. Any other entry may be the only copy and must stay. */
function onceOnServer(entries: ListEntry[]): ListEntry[] {
  const { accepted, pending } = readUploadState()
  return entries.filter(
    entry => !pending.has(String(entry.id)) && (hasServerId(entry) || accepted.has(String(entry.id))),
  )
}

/**
 * Removes from this device what was deleted on another one. `newest` are rows that the server has just sent. They may
 * be only a part, so an entry that isn't among them is looked up in the full list, and removed only if missing there.
 */
export async function removeDeletedElsewhere(
  list: ListKind,
  newest: ListEntry[],
  record?: HealthRecord,
): Promise<void> {
  // If another window has signed in somebody else, the rows are theirs.
  if (!listsWithRemoteDeletion.includes(list) || _getOpenid() !== currentOpenid()) return
  const history = (record ?? getHealthRecord()).checkinHistory?.[kindOfList(list).kind] ?? []
  const places = [readList(list), history].map(onceOnServer)
  const keyOf = ({ id }: ListEntry) => `${_getOpenid()} ${list} ${id}`
  const missingIn = (rows: ListEntry[]) =>
    places.flatMap(entries => {
      const matches = matchCheckins(list, entries, rows)
      return entries.filter(entry => !matches.has(entry))
    })

  const oldestDay = newest.at(-1)?.date ?? ''
  const doubtful = missingIn(newest).filter(entry => entry.date > oldestDay || !confirmed.has(keyOf(entry)))
  const all = doubtful.length ? await refetchIfChanged(() => fetchEverything(list)) : null
  if (!all) return
  const missing = missingIn(all)
  const deleted = new Set(missing.map(keyOf))
  for (const key of doubtful.map(keyOf)) if (!deleted.has(key)) confirmed.add(key)
  if (!deleted.size) return
  removeFromDevice(list, entry => deleted.has(keyOf(entry)))
  if (list === 'weight') forgetWeights(weight => matchCheckins(list, missing, [weight]).size > 0)
}
