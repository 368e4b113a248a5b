import { readItem, writeItem } from '@/kit/storage'
import { isObject, objectsOf, textOf, type Fields } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import { _getOpenid } from '@/utils/healthRecord/context'
import type { ListKind } from './kinds'
import type { ListEntries, PoopEntry, StepDay, WaterDay } from './types'

export const listKey = (list: ListKind) => `health_checkin_${_getOpenid()}_${list}`

/** The signed-in person's stored entries of a kind, newest first. */
export function readList<List extends ListKind>(list: List): ListEntries[List][] {
  return objectsOf<ListEntries[List]>(readItem(listKey(list))).map(repairEntry)
}

export function writeList<List extends ListKind>(list: List, entries: ListEntries[List][]): void {
  writeItem(listKey(list), entries)
}

/** Maps the stool page's colours 1 to 6 to the numbers that the hub, the health record and the server use. */
export const hubPoopColorId = (pageColorId: number | undefined) => [3, 4, 6, 7, 8, 1][Number(pageColorId) - 1]

/** The assistant stores entries without an id, and the stool page stores colour numbers of its own. */
function repairEntry<Entry extends ListEntries[ListKind]>(entry: Entry): Entry {
  const { id, date, time, createTime, colorId, colorNormal } = entry as PoopEntry
  if (id !== undefined && typeof date === 'string' && colorNormal === undefined) return entry
  return {
    ...entry,
    id: id ?? `noted_${textOf(time) || textOf(createTime) || textOf(date)}`,
    date: textOf(date),
    ...(colorNormal !== undefined && { colorId: hubPoopColorId(colorId), colorNormal: undefined }),
  }
}

export const cupMl = 250

/** The number of cups that an amount in millilitres needs. */
export const wholeCups = (ml: number) => Math.ceil(ml / cupMl)

interface Days {
  water: WaterDay
  werun: StepDay
}

const dayReaders: { [Kind in keyof Days]: (day: Fields, date: string) => Days[Kind] } = {
  water: ({ records, totalMl, totalCups }, date) => ({
    date,
    records: objectsOf(records),
    totalMl: numberOf(totalMl),
    totalCups: numberOf(totalCups),
  }),
  werun: (day, date) => ({
    ...day,
    date,
    steps: numberOf(day.steps) || numberOf((day as Partial<StepDay>).stepInfo?.step),
  }),
}

const dayKey = (kind: keyof Days, date: string) => `${kind}_${_getOpenid()}_${date}`

/** The water or the steps of a day; null when none are stored. */
export function readDay<Kind extends keyof Days>(kind: Kind, date: string): Days[Kind] | null {
  const day = readItem(dayKey(kind, date))
  return isObject(day) ? dayReaders[kind](day, date) : null
}

export function writeDay<Kind extends keyof Days>(kind: Kind, day: Days[Kind]): void {
  writeItem(dayKey(kind, day.date), day)
}
