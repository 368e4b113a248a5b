/*
 * Brings readings from the server into the phone's data, kind by kind. `mergeCheckins` takes the
 * server's entries by kind and looks up in `merges` how that kind tells equal readings apart. It
 * merges them twice, into the kind's separate list if it has one and into `record.checkinHistory`.
 * Kinds outside `currentKinds` then also get their newest entry into `record.checkinData`. The
 * record is changed in place, and kinds missing from the map are left alone.
 */
import { numberOf } from '@/lib/numbers'
import { readCheckinList, writeCheckinList } from '@/utils/checkinLists'
import { checkinKinds } from '@/utils/healthRecord/checkinKinds'
import type { CheckinEntry, HealthRecord } from '@/health/record'
import { textOf } from '@/lib/json'
import { currentKinds } from './current'
import { mergeDietDays, mergeDietHistory } from './diet'
import { mergeCheckinRows, mergeDays, type KeepTest } from './merge'
import type { ArchivedKind } from './rows'
import { isPlausibleWeight } from './weight'

type Merge = (local: unknown, server: CheckinEntry[], keep?: KeepTest) => CheckinEntry[]

/** Merges readings that are the same when these values and the day are. */
const byValues =
  (valuesOf: (entry: CheckinEntry) => unknown[]): Merge =>
  (local, server, keep) =>
    mergeCheckinRows(local, server, entry => [entry.date, ...valuesOf(entry)].join('_'), keep)

/**
 * Rounding lets readings match that differ only beyond the given decimals: with one decimal, 5.64
 * and 5.6 both become "5.6".
 */
const fixed = (value: unknown, decimals: number) => numberOf(value).toFixed(decimals)

const merges: Record<ArchivedKind, Merge> = {
  bloodPressure: byValues(({ systolic, diastolic }) => [systolic, diastolic]),
  bloodSugar: byValues(({ value }) => [fixed(value, 1)]),
  bloodLipid: byValues(({ totalCholesterol }) => [fixed(totalCholesterol, 2)]),
  heartRate: byValues(({ value }) => [value]),
  weight: byValues(({ weight, value }) => [fixed(weight ?? value, 1)]),
  sport: byValues(({ sportName, duration }) => [sportName, duration]),
  poop: byValues(({ shapeId, typeId, shape, colorId, color }) => [
    numberOf(shapeId ?? typeId ?? shape),
    numberOf(colorId ?? color),
  ]),
  diet: mergeDietDays,
  sleep: mergeDays,
  water: mergeDays,
}

/** In the history nobody edits the server's days, so they are copied anew. */
const historyMerges = { ...merges, diet: mergeDietHistory }

const listOf = new Map(checkinKinds.map(({ kind, list }) => [kind, list]))
const withCurrentValue = new Set<ArchivedKind>(currentKinds)

/**
 * The entry's own height counts first, and the known height steps in when that is 0. If both are
 * 0, only the range of the weight itself is tested.
 */
const hasPlausibleWeight =
  (knownHeight: number): KeepTest =>
  ({ weight, value, height }) =>
    isPlausibleWeight(numberOf(weight ?? value), numberOf(height) || knownHeight)

/** Brings the server's entries into the record's history and into the lists beside the record. */
export function mergeCheckins(record: HealthRecord, server: Map<ArchivedKind, CheckinEntry[]>, height = 0): void {
  const history = (record.checkinHistory ??= {})
  for (const [kind, entries] of server) {
    const keep = kind === 'weight' ? hasPlausibleWeight(height) : undefined
    const list = listOf.get(kind)
    if (list) writeCheckinList(list, merges[kind](readCheckinList(list), entries, keep) as never[])
    // Without a known height the history is merged unfiltered, whereas the list above is filtered
    // by weight in both cases.
    history[kind] = historyMerges[kind](history[kind], entries, height ? keep : undefined)
    if (!withCurrentValue.has(kind)) takeNewest(record, kind, history[kind])
  }
}

function takeNewest(record: HealthRecord, kind: ArchivedKind, [newest]: CheckinEntry[]): void {
  const latest = (record.checkinData ??= {})
  // Days compare as texts. On the same day the merged entry replaces the stored one, and an empty
  // history changes nothing. The first element is taken as the newest, so a merge must return its
  // entries newest first.
  if (newest && textOf(newest.date) >= textOf(latest[kind]?.date)) latest[kind] = newest
}
