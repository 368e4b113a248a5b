import type { CheckinEntry } from '@/health/record'
import { objectsOf, textOf } from '@/lib/json'
import { clockOf, newestFirst } from './moments'

/** Entries with the same key hold the same values on the same day. */
type KeyOf = (entry: CheckinEntry) => string
export type KeepTest = (entry: CheckinEntry) => boolean

/** The server's row that an entry stands for; empty while only the phone knows it. */
export const rowIdOf = ({ _serverId, _scaleId }: CheckinEntry) =>
  textOf(_scaleId) ? `scale_${_scaleId}` : textOf(_serverId)

const isSameRow = (entry: CheckinEntry, row: CheckinEntry) => rowIdOf(entry) !== '' && rowIdOf(entry) === rowIdOf(row)

function secondsOf(clock: string): number {
  const [hours = 0, minutes = 0, seconds = 0] = clock.split(':').map(Number)
  return hours * 3600 + minutes * 60 + seconds
}

/** The app uploads most readings with their day alone, which the server keeps as midnight. */
function isSameTime(entry: CheckinEntry, row: CheckinEntry): boolean {
  // The time on a workout's row is that of the upload.
  const measured = row.type === 'sport' ? 0 : secondsOf(clockOf(row))
  if (!measured) return true
  const clock = clockOf(entry)
  return clock !== '' && Math.abs(secondsOf(clock) - measured) <= 300
}

function groupByKey(entries: Iterable<CheckinEntry>, keyOf: KeyOf): Map<string, CheckinEntry[]> {
  const groups = new Map<string, CheckinEntry[]>()
  for (const entry of entries) {
    const key = keyOf(entry)
    const group = groups.get(key)
    if (group) group.push(entry)
    else groups.set(key, [entry])
  }
  return groups
}

/**
 * Finds the phone's entry of each row and takes it out of `open`: one row answers one entry. Both go from the oldest on,
 * since of equal readings the newest is the one that may still be on its way.
 */
function pairRows(open: Set<CheckinEntry>, rows: CheckinEntry[], keyOf: KeyOf): Map<CheckinEntry, CheckinEntry> {
  const pairs = new Map<CheckinEntry, CheckinEntry>()
  const groups = groupByKey(open, keyOf)
  const alike = [...rows].reverse().map(row => ({ row, entries: groups.get(keyOf(row)) ?? [] }))
  for (const isSame of [isSameRow, isSameTime]) {
    for (const { row, entries } of alike) {
      const entry = pairs.has(row) ? undefined : entries.find(local => open.has(local) && isSame(local, row))
      if (entry && open.delete(entry)) pairs.set(row, entry)
    }
  }
  return pairs
}

/** A copy of an earlier row has nothing of its own to keep. */
function isCopy({ id, _serverId, _scaleId }: CheckinEntry): boolean {
  return [textOf(_serverId), `w_${_serverId}`, `scale_${_scaleId}`].includes(textOf(id))
}

function joinRow(entry: CheckinEntry | undefined, row: CheckinEntry): CheckinEntry {
  if (!entry || isCopy(entry)) return row
  return isSameRow(entry, row) ? entry : { ...entry, _serverId: row._serverId, _scaleId: row._scaleId }
}

/** A reading that the phone and the server both have stays as the phone noted it, with its time and details. */
export function mergeCheckinRows(
  local: unknown,
  server: CheckinEntry[],
  keyOf: KeyOf,
  keep: KeepTest = () => true,
): CheckinEntry[] {
  const open = new Set(objectsOf<CheckinEntry>(local).filter(keep).reverse())
  const pairs = pairRows(open, server, keyOf)
  const rowIds = new Set(server.map(rowIdOf).filter(Boolean))
  const others = [...open].filter(entry => !rowIds.has(rowIdOf(entry)))
  return newestFirst([...server.map(row => joinRow(pairs.get(row), row)), ...others])
}

/** For kinds that are known by their day: what the server has of it, if anything. */
export function mergeDays(local: unknown, server: CheckinEntry[]): CheckinEntry[] {
  const days = new Set(server.map(({ date }) => date))
  const others = objectsOf<CheckinEntry>(local).filter(({ date }) => !days.has(date))
  return newestFirst([...server, ...others])
}
