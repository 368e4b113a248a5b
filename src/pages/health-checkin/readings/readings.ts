import type { RowEntry } from '@/services/checkinRows'
import type { ListEntries } from '@/utils/checkinLists'
import { isDayOnly, newestFirst } from '@/utils/checkinTimes'
import { parseDate } from '@/lib/dates'
import { kindOfList, type ListKind } from '@/utils/healthRecord/checkinKinds'
import type { Level } from '@/health/levels'
import { pairCheckins, type Noted } from '@/utils/sameCheckin'

/** A row of the server or an entry of the phone's list. */
export type Reading<List extends ListKind = ListKind> = ListEntries[List] & Noted

/** What sets the record list of one kind apart. */
export interface ListedKind<List extends ListKind> {
  list: List
  isUsable: (reading: Reading<List>) => boolean
  /** Readings that agree in this, and whose times agree to so many milliseconds, are one. */
  sameness: (reading: Reading<List>) => string
  timeStep: number
  card: (reading: Reading<List>) => Level<string> & { value: string; unit: string; tags: string[] }
  question: (reading: Reading<List>) => string
  /** When it can't be deleted and the server gives no reason. */
  notDeleted: string
}

/** A reading with the copies that aren't shown, which go when it is deleted. */
export type Listed<List extends ListKind> = Reading<List> & { doubles: Reading<List>[] }

/** The server knows only the day of most readings. The phone that recorded one still knows the time. */
export function withOwnTimes<List extends ListKind>(
  list: List,
  rows: RowEntry<List>[],
  entries: ListEntries[List][],
): Reading<List>[] {
  const copies = pairCheckins(kindOfList(list).kind, rows, entries)
  return rows.map(row => {
    const { id, createTime } = copies.get(row) ?? {}
    return { ...row, id, ...(createTime && isDayOnly(row.createTime) && { createTime }) }
  })
}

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

export const uploadTimeOf = ({ uploadTime, createTime, date }: Noted) => uploadTime || createTime || date

/** Within a day whose times aren't known, the upload tells the order. */
export const latestMeasuredFirst = <Item extends Noted>(readings: readonly Item[]) =>
  newestFirst(readings, reading => (isDayOnly(reading.createTime) ? uploadTimeOf(reading) : reading.createTime))

export function latestUploadedFirst<Item extends Noted>(readings: readonly Item[]): Item[] {
  const timeOf = (reading: Item) => parseDate(uploadTimeOf(reading))?.getTime() ?? 0
  return readings.toSorted((one, other) => timeOf(other) - timeOf(one))
}
