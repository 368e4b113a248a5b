/*
 * Translates the archive's rows into the entries that the phone uses. `readArchive` runs the
 * reader of each kind in `readers`, drops entries without a day and returns the rest by kind. The
 * readers take their rows from `rowsOf`, convert the columns one by one and finish with `stamp`,
 * which sets the ids, the day and the time that merging relies on. Weight and diet are built in
 * modules of their own.
 */
import type { ExerciseRow, ServerArchive, ServerRow, VitalKind, VitalRows } from '@/services/healthArchive'
import { numberOf } from '@/lib/numbers'
import { wholeCups } from '@/utils/checkinLists'
import type { CheckinKind } from '@/utils/healthRecord/checkinKinds'
import type { CheckinEntry } from '@/health/record'
import { objectsOf, parseJSONSafe, textOf } from '@/lib/json'
import { dayOf, newestOfEach } from './columns'
import { dietDays } from './diet'
import { localTimeText } from './moments'
import { weightEntries } from './weight'

/** The archive comes from outside: what is no row is left out. */
export function rowsOf<Kind extends VitalKind>({ vitals }: ServerArchive, kind: Kind): VitalRows[Kind][] {
  // The row type is a promise that nothing here checks, which is why the readers pass the columns
  // through `numberOf` and `textOf`.
  return objectsOf(vitals?.[kind]?.recent)
}

/** Spread last: engines then build the thousands of entries ten times faster. */
const stamp = (row: ServerRow, measured: unknown, createTime = measured) => ({
  _serverId: row.id,
  id: row.id,
  date: dayOf(measured),
  createTime: textOf(createTime),
})

/** Steps come in the same rows and have none of these. */
export const isWorkout = (row: ExerciseRow) =>
  textOf(row.exercise_type) !== '' || numberOf(row.duration) > 0 || numberOf(row.calories) > 0

/**
 * Reads the clock as written, without converting it to local time, and fills in missing seconds:
 * "2024-05-01T09:05" gives "09:05:00". A text without a clock gives an empty one.
 */
function workoutClock(time: unknown): string {
  const [, hours, minutes, seconds = '00'] = /(\d{2}):(\d{2})(?::(\d{2}))?/.exec(textOf(time)) ?? []
  return hours ? `${hours}:${minutes}:${seconds}` : ''
}

/**
 * Unlike `workoutClock` this converts to local time first and keeps hours and minutes only.
 */
const clock = (time: unknown) => /\d{2}:\d{2}/.exec(localTimeText(time))?.[0] ?? ''

/** Of steps the server keeps the day alone, and uric acid stays on the phone. */
export type ArchivedKind = Exclude<CheckinKind, 'walk' | 'bloodUric'>

const readers: Record<ArchivedKind, (archive: ServerArchive) => CheckinEntry[]> = {
  // `||` also passes over an empty `measure_time`, so the row is then dated by its upload instead
  // of being lost for want of a day.
  bloodPressure: archive =>
    rowsOf(archive, 'bloodPressure').map(row => ({
      systolic: numberOf(row.systolic),
      diastolic: numberOf(row.diastolic),
      pulse: numberOf(row.heart_rate ?? row.pulse),
      period: textOf(row.period),
      remark: textOf(row.notes),
      source: textOf(row.source),
      ...stamp(row, row.measure_time || row.created_at),
    })),
  // Without notes the period doubles as the remark.
  bloodSugar: archive =>
    rowsOf(archive, 'bloodSugar').map(row => ({
      value: numberOf(row.value),
      period: textOf(row.period),
      remark: textOf(row.notes || row.period),
      source: textOf(row.source),
      ...stamp(row, row.measure_time || row.created_at),
    })),
  // A row that gives only its day has no clock. When merging, it therefore answers a local reading
  // of that day with equal total cholesterol, whatever the hour.
  bloodLipid: archive =>
    rowsOf(archive, 'bloodLipid').map(row => ({
      totalCholesterol: numberOf(row.total_cholesterol),
      triglyceride: numberOf(row.triglyceride),
      hdl: numberOf(row.hdl),
      ldl: numberOf(row.ldl),
      remark: textOf(row.notes),
      source: textOf(row.source),
      ...stamp(row, row.measure_date || row.created_at),
    })),
  // The day and the time fall back in different orders: the day prefers `measure_date`, while
  // `createTime` prefers `measure_time`, since a bare date would lose the clock.
  heartRate: archive =>
    rowsOf(archive, 'heartRate').map(row => ({
      value: numberOf(row.heart_rate ?? row.value),
      time: clock(row.measure_time),
      remark: textOf(row.notes),
      source: textOf(row.source),
      ...stamp(
        row,
        row.measure_date || row.measure_time || row.created_at,
        row.measure_time || row.measure_date || row.created_at,
      ),
    })),
  sleep: archive =>
    rowsOf(archive, 'sleep').map(row => ({
      type: 'sleep',
      hours: numberOf(row.duration),
      quality: textOf(row.quality),
      remark: textOf(row.notes),
      ...stamp(row, row.sleep_date || row.created_at),
    })),
  // Shape and colour are given under each name that entries use. The merge key reads `shapeId`,
  // `typeId` or `shape`, and `colorId` or `color`, so these must hold the same number.
  poop: archive =>
    rowsOf(archive, 'poop').map(row => ({
      type: 'poop',
      typeId: numberOf(row.shape),
      shapeId: numberOf(row.shape),
      shape: numberOf(row.shape),
      colorId: numberOf(row.color),
      color: numberOf(row.color),
      feeling: numberOf(row.feeling),
      amount: numberOf(row.amount),
      smell: numberOf(row.smell),
      remark: textOf(row.notes),
      time: clock(row.record_time),
      ...stamp(row, row.record_time || row.created_at),
    })),
  // Step rows are filtered out here; `mergeTodaysSteps` reads them instead. The fallback name is
  // part of the merge key, so a nameless row matches only a local workout called 运动 with the same
  // duration. `createTime` prefers the upload, since `exercise_date` sets the day.
  sport: archive =>
    rowsOf(archive, 'exercise')
      .filter(isWorkout)
      .map(row => ({
        type: 'sport',
        sportId: '',
        icon: '',
        sportName: textOf(row.exercise_type) || '运动',
        duration: numberOf(row.duration),
        calorie: numberOf(row.calories),
        caloriePerMin: '',
        time: workoutClock(row.created_at),
        ...stamp(row, row.exercise_date || row.created_at, row.created_at || row.exercise_date),
      })),
  // `mergeDays` takes over all of the server's entries without comparing them with each other, so
  // several rows of one day must be cut down to the newest here. Rows without a day share the
  // empty subject, and `readArchive` drops what is left of them.
  water: archive =>
    newestOfEach(rowsOf(archive, 'water'), row => dayOf(row.record_date)).map(row => ({
      type: 'water',
      total_ml: numberOf(row.total_ml),
      totalMl: numberOf(row.total_ml),
      value: numberOf(row.total_ml),
      totalCups: wholeCups(numberOf(row.total_ml)),
      records: objectsOf(parseJSONSafe<unknown>(row.records, [])),
      ...stamp(row, row.record_date, row.created_at || row.record_date),
    })),
  weight: weightEntries,
  diet: archive => dietDays(rowsOf(archive, 'diet')),
}

/** Of these the server's entries of a day take the place of the phone's, so outdated ones are left out. */
const byDay = new Set<ArchivedKind>(['sleep', 'water'])

/** The archive's rows as entries of the phone. Rows without a day are left out, and so are kinds without rows. */
export function readArchive(
  archive: ServerArchive,
  isOutdated: (kind: ArchivedKind, date: string) => boolean,
): Map<ArchivedKind, CheckinEntry[]> {
  const kinds = Object.keys(readers) as ArchivedKind[]
  // `isOutdated` is asked for sleep and water only. For other kinds a day is enough, as their
  // merges don't replace a whole day through `mergeDays`.
  const isUsable = (kind: ArchivedKind, date: string) => date && !(byDay.has(kind) && isOutdated(kind, date))
  return new Map(
    kinds
      .map(kind => [kind, readers[kind](archive).filter(({ date }) => isUsable(kind, date))] as const)
      .filter(([, entries]) => entries.length),
  )
}
