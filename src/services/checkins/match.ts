import { parseDate } from '@/lib/dates'
import { groupBy } from '@/lib/groupBy'
import { isFilled, textOf, type Fields } from '@/lib/json'
import { toNumberOrNull } from '@/lib/numbers'
import { kindOfList, type ListKind } from './kinds'
import { clockOf, extractRecordTime, newestFirst } from './times'
import type { ListEntry } from './types'

/**
 * The one answer to "is this the same check-in?". Two entries are the same when they carry the same server id, or else
 * when day, measured values and time of day agree. Each of `others` is used once.
 */
export function matchCheckins<One extends ListEntry, Other extends ListEntry>(
  list: ListKind,
  checkins: readonly One[],
  others: readonly Other[],
): Map<One, Other> {
  const matches = new Map<One, Other>()
  const unmatched = new Set(others)
  const match = (checkin: One, other?: Other) => other && unmatched.delete(other) && matches.set(checkin, other)

  const findById = indexByServerId(others)
  for (const checkin of checkins) match(checkin, findById(checkin))

  // Oldest first: of several equal readings, the newest is the one that may not be uploaded yet.
  const byDay = groupBy([...unmatched].reverse(), ({ date }) => date)
  for (const checkin of newestFirst(checkins.filter(one => !matches.has(one))).reverse()) {
    const alike = byDay.get(checkin.date)?.filter(other => unmatched.has(other) && isAlike(list, checkin, other)) ?? []
    const distance = (other: Other) => Math.abs(savedAt(checkin) - savedAt(other))
    match(checkin, alike.sort((one, other) => distance(one) - distance(other))[0])
  }
  return matches
}

/** Every row, joined with its local entry if it has one, and the local entries that have no row. Newest first. */
export function mergeCheckinRows<Entry extends ListEntry>(
  list: ListKind,
  local: readonly Entry[],
  rows: readonly Entry[],
  join: (row: Entry, entry?: Entry) => Entry,
): Entry[] {
  const matches = matchCheckins(list, local, rows)
  // Where a row was corrected on the server, its values replace the local ones.
  const current = [...matches].filter(([entry, row]) => entry.date === row.date && hasSameValues(list, entry, row))
  const entryOf = new Map(current.map(([entry, row]) => [row, entry]))
  const findRow = indexByServerId(rows)
  const localOnly = local.filter(entry => !matches.has(entry) && !findRow(entry))
  return newestFirst([...rows.map(row => join(row, entryOf.get(row))), ...localOnly])
}

const idFields = ['_serverId', '_scaleId'] as const

export const hasServerId = (entry: ListEntry) => idFields.some(field => isFilled(entry[field]))

function indexByServerId<Entry extends ListEntry>(entries: readonly Entry[]) {
  const idsOf = (entry: ListEntry) =>
    idFields.filter(field => isFilled(entry[field])).map(field => field + entry[field])
  const byId = new Map(entries.flatMap(entry => idsOf(entry).map(id => [id, entry])))
  return (entry: ListEntry) => byId.get(idsOf(entry).find(id => byId.has(id)) ?? '')
}

function isAlike(list: ListKind, one: ListEntry, other: ListEntry): boolean {
  const areTwoRows = idFields.some(field => isFilled(one[field]) && isFilled(other[field]))
  return !areTwoRows && hasSameValues(list, one, other) && isSameTime(one, other)
}

/** Uploaded, but not measured. The BMI is computed, and rounded differently here and there. */
const notCompared = new Set(['date', 'time', 'remark', 'foods', 'mealCount', 'bmi'])

/** Where the assistant and the stool page put a value. */
const otherNames = new Map(Object.entries({ weight: 'value', hours: 'value', shapeId: 'typeId' }))

const valueOf = (entry: ListEntry, field: string) => {
  const fields = entry as ListEntry & Fields
  return fields[field] ?? fields[otherNames.get(field) ?? field]
}

/** All values that both have are equal, and there is at least one. */
function hasSameValues(list: ListKind, one: ListEntry, other: ListEntry): boolean {
  const shared = Object.keys(kindOfList(list).fields)
    .filter(field => !notCompared.has(field))
    .map(field => [valueOf(one, field), valueOf(other, field)])
    .filter(values => values.every(isFilled))
  return shared.length > 0 && shared.every(([mine, theirs]) => isEqual(mine, theirs))
}

/** The server may round a number to one decimal. */
function isEqual(one: unknown, other: unknown): boolean {
  const [mine, theirs] = [toNumberOrNull(one), toNumberOrNull(other)]
  return mine === null || theirs === null ? textOf(one) === textOf(other) : Math.abs(mine - theirs) < 0.051
}

/** Within five minutes. An unknown time agrees with any. */
function isSameTime(one: ListEntry, other: ListEntry): boolean {
  const [mine, theirs] = [one, other].map(measuredAt)
  return !mine || !theirs || Math.abs(mine - theirs) <= 5 * 60_000
}

/** The only time on a workout's row is that of its upload, which may be hours after the workout. */
function measuredAt(entry: ListEntry): number | undefined {
  const clock = entry.uploadTime === extractRecordTime(entry) ? '' : clockOf(entry)
  return clock ? parseDate(`${entry.date}T${clock}`)?.getTime() : undefined
}

const savedAt = (entry: ListEntry) => parseDate(entry.uploadTime || extractRecordTime(entry))?.getTime() ?? 0
