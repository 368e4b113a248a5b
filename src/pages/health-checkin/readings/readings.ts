import type { Level } from '@/health/levels'
import { descending, parseDate, isDayOnly } from '@/lib/dates'
import { textOf } from '@/lib/json'
import type { ListEntries, ListEntry, ListKind } from '@/services/checkins'

export type Reading<List extends ListKind = ListKind> = ListEntries[List]

/** What differs between the record lists of the kinds. */
export interface ListedKind<List extends ListKind> {
  list: List
  isUsable: (reading: Reading<List>) => boolean
  /** Readings are duplicates if this is equal and their times are within the given milliseconds. */
  sameness: (reading: Reading<List>) => string
  timeStep: number
  card: (reading: Reading<List>) => Level<string> & { value: string; unit: string; tags: string[] }
  question: (reading: Reading<List>) => string
  /** Shown when a deletion fails without a message from the server. */
  notDeleted: string
}

/** A reading with its hidden duplicates, which are deleted with it. */
export type Listed<List extends ListKind> = Reading<List> & { doubles: Reading<List>[] }

/** Equal values of one day are two readings unless their time says otherwise: people measure morning and evening. */
export function withoutDoubles<List extends ListKind>(
  { sameness, timeStep }: Pick<ListedKind<List>, 'sameness' | 'timeStep'>,
  readings: Reading<List>[],
): Listed<List>[] {
  const shown = new Map<string, Listed<List>>()
  for (const [index, reading] of readings.entries()) {
    const time = isDayOnly(reading.createTime) ? null : parseDate(reading.createTime)
    const key = time ? `${reading.date} ${Math.floor(time.getTime() / timeStep)} ${sameness(reading)}` : String(index)
    const first = shown.get(key)
    if (first) first.doubles.push(reading)
    else shown.set(key, { ...reading, doubles: [] })
  }
  return [...shown.values()]
}

export const uploadTimeOf = ({ uploadTime, createTime, date }: ListEntry) => uploadTime || textOf(createTime) || date

export const latestUploadedFirst = <Item extends ListEntry>(readings: readonly Item[]) =>
  readings.toSorted((one, other) => descending(uploadTimeOf(one), uploadTimeOf(other)))
