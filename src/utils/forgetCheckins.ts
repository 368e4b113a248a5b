import { readCheckinList, writeCheckinList, type ListEntry } from './checkinLists'
import { kindOfList, type ListKind } from './healthRecord/checkinKinds'
import { removeCheckins } from './healthRecord/checkins'

/** Takes the entries that pass the test off this phone: out of their list and out of the health record. */
export function forgetCheckins(list: ListKind, isGone: (entry: ListEntry) => boolean): void {
  const entries = readCheckinList(list)
  const left = entries.filter(entry => !isGone(entry))
  if (left.length < entries.length) writeCheckinList(list, left)
  removeCheckins(kindOfList(list).kind, isGone)
}
