/*
 * Settles which is the latest value of a kind: the one on the device or the current one in the
 * server's archive. `hasNewer` tells whether the device's entry is later than all that the archive
 * holds, and `takeCurrent` writes the archive's value into `record.checkinData`. Both compare by
 * way of `dayMeasured`, which knows the archive's current values by their day alone.
 */
import type { BasicInfo, CheckinEntry, HealthRecord } from '@/health/record'
import { dayOf } from '@/lib/dates'
import { textOf, type Fields } from '@/lib/json'
import { toNumberOrNull } from '@/lib/numbers'
import { entriesOfArchive, type listsWithCurrentValue } from '@/services/checkins/archive'
import { kindOfList } from '@/services/checkins/kinds'
import { hasServerId } from '@/services/checkins/match'
import { clockOf } from '@/services/checkins/times'
import type { ServerArchive } from '@/services/healthArchive'

type CurrentList = (typeof listsWithCurrentValue)[number]

const dayMeasured = ({ current }: ServerArchive): Record<CurrentList, string> => ({
  'blood-pressure': dayOf(current?.bloodPressure?.measureTime),
  'blood-sugar': dayOf(current?.bloodSugar?.measureTime),
  'blood-lipid': dayOf(current?.bloodLipid?.measureDate),
  weight: dayOf(current?.weightMeasureTime),
})

/**
 * An entry without a clock time counts as midnight, so the texts compare as times.
 */
const measuredAt = (entry: CheckinEntry) => `${dayOf(entry.date)} ${clockOf(entry) || '00:00'}`

/** Whether the device's latest entry is later than everything that the server has of its kind. */
export function hasNewer(record: HealthRecord, list: CurrentList, archive: ServerArchive): boolean {
  const { kind } = kindOfList(list)
  const latest = record.checkinData?.[kind]
  // Without an id it is a current value of an earlier archive.
  if (!latest?.id) return false
  // `checkinData` may hold an entry without its server id, so the same reading is looked up in the
  // history. If it has a server id there, the server knows it already.
  const inHistory = record.checkinHistory?.[kind]?.find(({ id }) => id === latest.id)
  if (inHistory && hasServerId(inHistory)) return false
  const time = measuredAt(latest)
  // The first comparison sets a time against a bare day: "2024-05-01 00:00" is greater than
  // "2024-05-01", so an entry of the same day passes. The rows then decide by the clock, and a row
  // of the same minute means not newer.
  return time > dayMeasured(archive)[list] && entriesOfArchive(archive, list).every(row => time > measuredAt(row))
}

/**
 * Weight and height come from the record's `basicInfo`, not from the archive, so the entry gets
 * what `basicInfo` holds at the time of the call. Without a weight in the archive the object stays
 * empty, and `takeCurrent` stops there.
 */
function currentValues({ current }: ServerArchive, basic: BasicInfo): Record<CurrentList, Fields> {
  const { bloodPressure, bloodSugar, bloodLipid } = current ?? {}
  return {
    'blood-pressure': {
      systolic: toNumberOrNull(bloodPressure?.systolic),
      diastolic: toNumberOrNull(bloodPressure?.diastolic),
      pulse: toNumberOrNull(bloodPressure?.heartRate),
    },
    'blood-sugar': { value: toNumberOrNull(bloodSugar?.value), period: textOf(bloodSugar?.period) },
    'blood-lipid': {
      totalCholesterol: toNumberOrNull(bloodLipid?.totalCholesterol),
      triglyceride: toNumberOrNull(bloodLipid?.triglyceride),
      hdl: toNumberOrNull(bloodLipid?.hdlCholesterol),
      ldl: toNumberOrNull(bloodLipid?.ldlCholesterol),
    },
    weight: textOf(current?.weight)
      ? { weight: basic.weight, height: basic.height ?? '', bmi: textOf(current?.bmi) ? current?.bmi : basic.bmi }
      : {},
  }
}

/** Makes the archive's current value the latest entry, unless that entry already has the same values. */
export function takeCurrent(record: HealthRecord, list: CurrentList, archive: ServerArchive): void {
  const values = currentValues(archive, record.basicInfo ?? {})[list]
  if (!Object.values(values).some(value => textOf(value))) return
  const entry = { ...values, date: dayMeasured(archive)[list] }
  const { kind } = kindOfList(list)
  const latest = (record.checkinData ??= {})
  // Only the archive's fields and the day are compared, as texts. An entry that agrees in these
  // stays as it is, with its id and details; otherwise it is replaced whole by one without an id.
  const isKnown = Object.entries(entry).every(([field, value]) => textOf(latest[kind]?.[field]) === textOf(value))
  if (!isKnown) latest[kind] = { ...entry, updateTime: Date.now() } as CheckinEntry
}
