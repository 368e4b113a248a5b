import { derivedFromItem } from '@/kit/storage'
import { dayOf } from '@/lib/dates'
import { isFilled } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import { changeCount, refetchIfChanged } from '@/services/changes'
import { removeDeletedElsewhere } from './deletedElsewhere'
import { listKey, readDay, readList } from './device'
import { getCheckinData, getCheckinHistory } from './history'
import { kindOfList, type ListKind } from './kinds'
import { mergeCheckinRows } from './match'
import { fetchRows } from './rows'
import { extractRecordTime, newestFirst } from './times'
import type { ListEntries, ListEntry } from './types'
import { sendPendingUploads } from './uploads'
import { fetchWeights } from './weight'

interface ReadOptions {
  /** Reads the health record's history where that has any entries, as the hub does. */
  preferHistory?: boolean
}

const normalize = <Entry extends ListEntry>(entry: Entry): Entry => ({
  ...entry,
  date: dayOf(entry.date),
  createTime: extractRecordTime(entry),
})

const inOrder = (entries: ListEntry[]) => newestFirst(entries.map(normalize))

const listReaders = new Map<ListKind, (key: string) => ListEntry[]>()

/** One page after another reads the same list, which may hold thousands of entries. */
function readOrderedList(list: ListKind): ListEntry[] {
  const read = listReaders.get(list) ?? derivedFromItem(() => inOrder(readList(list)))
  listReaders.set(list, read)
  return [...read(listKey(list))]
}

/**
 * What the device has of a kind, newest first. Each entry has an id, a plain day and a local time.
 * Callers share the entries, so they must not change them.
 */
export function readCheckins<List extends ListKind>(list: List, options: ReadOptions = {}): ListEntries[List][] {
  const history: ListEntry[] = options.preferHistory ? getCheckinHistory(kindOfList(list).kind) : []
  return history.length ? inOrder(history) : readOrderedList(list)
}

export interface ServerRows {
  rows: ListEntry[]
  /** `changeCount()` when the rows arrived. After a later deletion they are outdated, and are ignored. */
  changes: number
}

/** The server's newest rows of a kind, weights joined with the scale's records. Null when the request fails. */
export async function fetchCheckins(list: ListKind): Promise<ServerRows | null> {
  const rows = await refetchIfChanged<ListEntry[] | null>(() =>
    list === 'weight' ? fetchWeights(200) : fetchRows(list, 200),
  )
  return rows && { rows: rows.map(normalize), changes: changeCount() }
}

/** The same, but it also retries the pending uploads and removes from the device what was deleted elsewhere. */
export async function syncCheckins(list: ListKind): Promise<ServerRows | null> {
  void sendPendingUploads()
  const server = await fetchCheckins(list)
  if (server) await removeDeletedElsewhere(list, server.rows)
  return server
}

/** The device's entries together with the server's rows, each check-in once, newest first. */
export function withServerRows<Entry extends ListEntry>(
  list: ListKind,
  entries: Entry[],
  server: ServerRows | null,
): Entry[] {
  return server?.changes === changeCount()
    ? (mergeCheckinRows(list, entries, server.rows, fillFromRow) as Entry[])
    : entries
}

/** An entry that was recorded here has more details, such as the time of day. The row adds its id and what it lacks. */
function fillFromRow(row: ListEntry, entry?: ListEntry): ListEntry {
  if (!entry || entry.id === row.id) return row
  return { ...row, ...Object.fromEntries(Object.entries(entry).filter(([, value]) => isFilled(value))) }
}

/** A day's steps: what was entered here, or what another device has sent since if that is more. */
export function readSteps(date: string): number {
  const walk = getCheckinData('walk')
  const entered = walk?.date === date ? numberOf(walk.value) : 0
  const day = readDay('werun', date)
  return !entered || day?.source === 'server' ? Math.max(entered, day?.steps ?? 0) : entered
}
