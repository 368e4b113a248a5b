import { isPlausibleWeight } from '@/health/body/bmi'
import type { CheckinEntry, HealthRecord } from '@/health/record'
import { dayOf, todayText } from '@/lib/dates'
import { objectsOf, textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import type { ServerArchive, VitalKind, VitalRows } from '@/services/healthArchive'
import { getHealthRecord } from '@/utils/healthRecord/record'
import { takeServerWater } from './dayTotals'
import { listsWithRemoteDeletion, removeDeletedElsewhere } from './deletedElsewhere'
import { readDay, readList, writeDay, writeList } from './device'
import { dietDays, mergeDietDays, mergeDietHistory } from './diet'
import { checkinKinds, kindOfList, type ListKind } from './kinds'
import { mergeCheckinRows } from './match'
import { entriesOfRows, isWorkout, newestOfEach } from './rows'
import { newestFirst } from './times'
import type { WaterEntry } from './types'
import { changedSince } from './uploads'
import { weightEntries } from './weight'

const rowsOf = <Kind extends VitalKind>({ vitals }: ServerArchive, kind: Kind) =>
  objectsOf<VitalRows[Kind]>(vitals?.[kind]?.recent)

/** The archive's rows of a kind as entries. Rows without a day are left out. */
export function entriesOfArchive(archive: ServerArchive, list: ListKind): CheckinEntry[] {
  if (list === 'weight') return weightEntries(archive).filter(({ date }) => date)
  if (list === 'diet') return dietDays(rowsOf(archive, 'diet'))
  const rows =
    list === 'water'
      ? newestOfEach(rowsOf(archive, 'water'), row => dayOf(row.record_date))
      : rowsOf(archive, list === 'sport' ? 'exercise' : (kindOfList(list).kind as VitalKind))
  return entriesOfRows(list, rows).filter(({ date }) => date) as CheckinEntry[]
}

/** Call this before `mergeArchive`, which doesn't notice rows that were deleted on the server. */
export async function removeMissingFromArchive(archive: ServerArchive): Promise<void> {
  const record = getHealthRecord()
  await Promise.all(
    listsWithRemoteDeletion.map(list => removeDeletedElsewhere(list, entriesOfArchive(archive, list), record)),
  )
}

/** For these kinds the server's entries of a day replace the local ones, unless those changed after the request. */
const replacedByDay = new Set<ListKind>(['sleep', 'water'])

/** The latest entry of these kinds is the archive's current value, not the newest of the history. */
export const listsWithCurrentValue = ['blood-pressure', 'blood-sugar', 'blood-lipid', 'weight'] as const

/** Merges the archive's check-ins into the lists, today's water and steps, and `record`. The caller saves `record`. */
export function mergeArchive(record: HealthRecord, archive: ServerArchive, requestedAt: number, height = 0): void {
  const histories = (record.checkinHistory ??= {})
  for (const { kind, list } of checkinKinds) {
    if (!list) continue
    const hasChanged = changedSince(requestedAt, kind)
    const rows = entriesOfArchive(archive, list).filter(({ date }) => !replacedByDay.has(list) || !hasChanged(date))
    if (!rows.length) continue

    const plausible = (entries: CheckinEntry[]) =>
      list === 'weight' ? entries.filter(hasPlausibleWeight(height)) : entries
    writeList(list, merge(list, plausible(readList(list) as CheckinEntry[]), rows) as never[])
    const before = histories[kind] ?? []
    const history =
      list === 'diet' ? mergeDietHistory(before, rows) : merge(list, height ? plausible(before) : before, rows)
    histories[kind] = history
    if (!listsWithCurrentValue.some(other => other === list)) takeNewest(record, kind, history)
    if (list === 'water') takeTodaysWater(rows as WaterEntry[])
  }
  takeTodaysSteps(archive)
}

function merge(list: ListKind, local: CheckinEntry[], rows: CheckinEntry[]): CheckinEntry[] {
  if (list === 'diet') return mergeDietDays(local, rows)
  if (!replacedByDay.has(list)) return mergeCheckinRows(list, local, rows, keepLocalEntry)
  const days = new Set(rows.map(({ date }) => date))
  return newestFirst([...rows.map(toStored), ...local.filter(({ date }) => !days.has(date))])
}

/** An entry that was recorded here keeps its time and details. One that is only a copy of the row is replaced. */
function keepLocalEntry(row: CheckinEntry, entry?: CheckinEntry): CheckinEntry {
  const copyIds = [textOf(entry?._serverId), `w_${entry?._serverId}`, `scale_${entry?._scaleId}`]
  if (!entry || copyIds.includes(textOf(entry.id))) return toStored(row)
  return { ...entry, _serverId: row._serverId, _scaleId: row._scaleId }
}

/** In storage a missing number is 0, and there is no upload time. */
function toStored(row: CheckinEntry): CheckinEntry {
  const stored = { ...row }
  for (const field in row) if (row[field] === undefined && field !== '_serverId' && field !== 'id') stored[field] = 0
  stored.uploadTime = undefined
  return stored
}

const hasPlausibleWeight = (knownHeight: number) => (entry: CheckinEntry) =>
  isPlausibleWeight(numberOf(entry.weight ?? entry.value), numberOf(entry.height) || knownHeight)

function takeNewest(record: HealthRecord, kind: string, [newest]: CheckinEntry[]): void {
  const latest = (record.checkinData ??= {})
  if (newest && textOf(newest.date) >= textOf(latest[kind]?.date)) latest[kind] = newest
}

function takeTodaysWater(days: WaterEntry[]): void {
  const { date, records = [], totalMl, totalCups = 0 } = days.find(day => day.date === todayText()) ?? {}
  if (date && totalMl !== undefined) takeServerWater({ date, records, totalMl, totalCups })
}

function takeTodaysSteps(archive: ServerArchive): void {
  const date = todayText()
  const rows = rowsOf(archive, 'exercise').filter(row => dayOf(row.exercise_date) === date && !isWorkout(row))
  const steps = Math.max(0, ...rows.map(row => numberOf(row.steps)))
  if (steps > (readDay('werun', date)?.steps ?? 0))
    writeDay('werun', { date, steps, stepInfo: { step: steps }, source: 'server' })
}
