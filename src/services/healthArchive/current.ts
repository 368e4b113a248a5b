import type { ServerArchive } from '@/services/healthArchive'
import { toNumberOrNull } from '@/lib/numbers'
import type { BasicInfo, CheckinEntry, HealthRecord } from '@/health/record'
import { textOf, type Fields } from '@/lib/json'
import { dayOf } from './columns'
import { rowIdOf } from './merge'
import { momentOf } from './moments'

/** The latest entry of these kinds is the archive's current value, whatever the history says. */
export const currentKinds = ['bloodPressure', 'bloodSugar', 'bloodLipid', 'weight'] as const
type CurrentKind = (typeof currentKinds)[number]

const dayMeasured = ({ current }: ServerArchive): Record<CurrentKind, string> => ({
  bloodPressure: dayOf(current?.bloodPressure?.measureTime),
  bloodSugar: dayOf(current?.bloodSugar?.measureTime),
  bloodLipid: dayOf(current?.bloodLipid?.measureDate),
  weight: dayOf(current?.weightMeasureTime),
})

/** Whether the phone's latest entry is later than everything that the server has of its kind. */
export function hasNewer(
  record: HealthRecord,
  kind: CurrentKind,
  archive: ServerArchive,
  rows: CheckinEntry[],
): boolean {
  const latest = record.checkinData?.[kind]
  // Without an id it is a current value of an earlier archive.
  if (!latest?.id) return false
  const kept = record.checkinHistory?.[kind]?.find(({ id }) => id === latest.id)
  if (kept && rowIdOf(kept)) return false
  const moment = momentOf(latest)
  return moment > dayMeasured(archive)[kind] && rows.every(row => moment > momentOf(row))
}

function currentValues({ current }: ServerArchive, basic: BasicInfo): Record<CurrentKind, Fields> {
  const { bloodPressure, bloodSugar, bloodLipid } = current ?? {}
  return {
    bloodPressure: {
      systolic: toNumberOrNull(bloodPressure?.systolic),
      diastolic: toNumberOrNull(bloodPressure?.diastolic),
      pulse: toNumberOrNull(bloodPressure?.heartRate),
    },
    bloodSugar: { value: toNumberOrNull(bloodSugar?.value), period: textOf(bloodSugar?.period) },
    bloodLipid: {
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

/** Makes the archive's current value the latest entry, unless that says the same already, with more details. */
export function takeCurrent(record: HealthRecord, kind: CurrentKind, archive: ServerArchive): void {
  const values = currentValues(archive, record.basicInfo ?? {})[kind]
  if (!Object.values(values).some(value => textOf(value))) return
  const entry = { ...values, date: dayMeasured(archive)[kind] }
  const latest = (record.checkinData ??= {})
  const isKnown = Object.entries(entry).every(([field, value]) => textOf(latest[kind]?.[field]) === textOf(value))
  if (!isKnown) latest[kind] = { ...entry, updateTime: Date.now() } as CheckinEntry
}
