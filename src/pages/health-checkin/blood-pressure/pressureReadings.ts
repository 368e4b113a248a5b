import type { Pressure } from '@/health/pressure/levels'
import { numberOf } from '@/lib/numbers'
import { partsOfDay } from '@/lib/periods'
import type { BloodPressureEntry } from '@/services/checkins'

export type PressureReading = BloodPressureEntry & Pressure

/** A missing value is NaN, so that it is neither high nor low. */
export const valuesOf = ({ systolic, diastolic }: BloodPressureEntry) =>
  [numberOf(systolic) || NaN, numberOf(diastolic) || NaN] as const

/** The entries that have a systolic pressure, with their values as numbers. */
export const pressureReadings = (entries: readonly BloodPressureEntry[]): PressureReading[] =>
  entries.flatMap(entry => {
    const [systolic, diastolic] = valuesOf(entry)
    return systolic > 0 ? { ...entry, systolic, diastolic } : []
  })

/** 128/82 */
export const figureOf = ({ systolic, diastolic }: Partial<Pressure> = {}) => `${systolic || '--'}/${diastolic || '--'}`

/** The third of May is 5-3. */
export function shortDay(day: string): string {
  const { month, date } = partsOfDay(day)
  return date ? `${month}-${date}` : ''
}
