import type { CheckinValues } from '@/health/record'
import { localDateTimeText, todayText } from '@/lib/dates'
import { useFamilyStore } from '@/stores/family'
import { saveOnDevice } from '@/utils/saveOnDevice'
import { readList, writeDay, writeList } from './device'
import { amendInHistory, saveCheckinData } from './history'
import { kindOfList, type ListKind } from './kinds'
import { newestFirst } from './times'
import type { ListEntries, StepDay, WaterDay } from './types'

// Each of these stores on the device, queues the upload, and resolves to whether the device has saved it.

let lastId = 0
const newId = () => (lastId = Math.max(Date.now(), lastId + 1))

/**
 * `entry` goes into the kind's list and replaces one with the same id. It defaults to a new id and the current time.
 * `values` go into the health record and to the server; pass them only if they differ from the entry.
 */
export function recordCheckin<List extends ListKind>(
  list: List,
  entry: Partial<ListEntries[List]>,
  values: CheckinValues = entry as CheckinValues,
): Promise<boolean> {
  const listed = { id: newId(), date: todayText(), createTime: localDateTimeText(), ...entry } as ListEntries[List]
  const { id, date } = listed
  const memberId = useFamilyStore().targetMemberId ?? ''
  return saveOnDevice(() => {
    const entries = readList(list)
    const index = entries.findIndex(other => other.id === id)
    writeList(list, index < 0 ? newestFirst([listed, ...entries]) : entries.with(index, listed))
    saveCheckinData(kindOfList(list).kind, { memberId, ...values, id, date })
  })
}

/** Adds details that arrived later to a recorded check-in. Nothing is uploaded again. */
export const amendCheckin = <List extends ListKind>(
  list: List,
  id: number | string,
  details: Partial<ListEntries[List]>,
) =>
  saveOnDevice(() => {
    const entries = readList(list).map(entry => (entry.id === id ? { ...entry, ...details } : entry))
    writeList(list, entries)
    amendInHistory(kindOfList(list).kind, id, details)
  })

/** All that was drunk on a day. */
export const recordWater = (day: WaterDay) =>
  saveOnDevice(() => {
    const { date, totalMl, totalCups } = day
    writeDay('water', day)
    saveCheckinData('water', { value: totalMl, totalMl, totalCups, date })
  })

/** All steps of a day. */
export const recordSteps = (day: StepDay) =>
  saveOnDevice(() => {
    writeDay('werun', day)
    saveCheckinData('walk', { value: day.steps, date: day.date, time: new Date().toISOString(), replace: true })
  })
