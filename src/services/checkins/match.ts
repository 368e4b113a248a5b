import { parseDate } from '@/lib/dates'
import { groupBy } from '@/lib/groupBy'
import { isFilled, textOf, type Fields } from '@/lib/json'
import { oneDecimal, toNumberOrNull } from '@/lib/numbers'
import { kindOfList, type ListKind } from './kinds'
import { clockOf, extractRecordTime, newestFirst } from './times'
import type { ListEntry } from './types'
import { readUploadState } from './uploads'

/**
 * The only rule for matching check-ins. Two entries are the same when they carry the same server id, or else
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
  const { pending } = readUploadState()
  for (const checkin of newestFirst(checkins.filter(one => byDay.has(one.date) && !matches.has(one))).reverse()) {
    const isPending = pending.has(String(checkin.id))
    const ofDay = byDay.get(checkin.date)?.filter(other => unmatched.has(other)) ?? []
    const alike = ofDay.filter(other => isAlike(list, checkin, other) && !(isPending && isOlderRow(other, checkin)))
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
  const matchedRows = new Set(matches.values())
  const findRow = indexByServerId(rows)
  const known = local.flatMap(entry => {
    const row = matches.get(entry)
    // An entry that has a row's id but didn't get the row is a second copy of it.
    if (!row) return findRow(entry) ? [] : entry
    // Where a row was corrected on the server, it replaces the local entry.
    return entry.date === row.date && hasSameValues(list, entry, row) ? join(row, entry) : join(row)
  })
  return newestFirst([...rows.filter(row => !matchedRows.has(row)).map(row => join(row)), ...known])
}

const idFields = ['_serverId', '_scaleId'] as const

export const hasServerId = (entry: ListEntry) => idFields.some(field => isFilled(entry[field]))

function indexByServerId<Entry extends ListEntry>(entries: readonly Entry[]) {
  const [byRow, byScale] = idFields.map(field => {
    const withId = entries.filter(entry => isFilled(entry[field]))
    return new Map(withId.map(entry => [String(entry[field]), entry]))
  })
  return ({ _serverId, _scaleId }: ListEntry) => byRow?.get(String(_serverId)) ?? byScale?.get(String(_scaleId))
}

function isAlike(list: ListKind, one: ListEntry, other: ListEntry): boolean {
  const areTwoRows = idFields.some(field => isFilled(one[field]) && isFilled(other[field]))
  return !areTwoRows && hasSameValues(list, one, other) && isSameTime(list, one, other)
}

/** Uploaded, but not measured. The BMI is computed, and rounded differently here and there. */
const notCompared = new Set(['date', 'time', 'remark', 'foods', 'mealCount', 'bmi'])

/** The field names that the assistant and the stool page use instead. */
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
  return shared.length > 0 && shared.every(([mine, theirs]) => isEqual(mine, theirs, !one._scaleId && !other._scaleId))
}

/** A scale's weights differ by 0.01 at times, and the server may round a check-in's value to one decimal. */
function isEqual(own: unknown, other: unknown, mayBeRounded: boolean): boolean {
  const [mine, theirs] = [toNumberOrNull(own), toNumberOrNull(other)]
  if (mine === null || theirs === null) return textOf(own) === textOf(other)
  return Math.abs(mine - theirs) < 0.011 || (mayBeRounded && oneDecimal(mine) === theirs)
}

const fiveMinutes = 5 * 60_000

/** The only time on the rows of these kinds is that of the upload, which may be hours later. */
const timedByUpload = new Set<ListKind>(['sport', 'weight'])

/** An unknown time agrees with any. */
function isSameTime(list: ListKind, one: ListEntry, other: ListEntry): boolean {
  if (timedByUpload.has(list)) return true
  const [mine, theirs] = [one, other].map(entry => clockOf(entry) && parseDate(`${entry.date}T${clockOf(entry)}`))
  return !mine || !theirs || Math.abs(mine.getTime() - theirs.getTime()) <= fiveMinutes
}

const savedAt = (entry: ListEntry) => parseDate(entry.uploadTime || extractRecordTime(entry))?.getTime() ?? 0

/** A row that the server had before an entry was even saved is another device's reading, however equal. */
const isOlderRow = (row: ListEntry, entry: ListEntry) => row.uploadTime && savedAt(row) < savedAt(entry) - fiveMinutes
