import { periodRange, type Period } from '@/lib/periods'
import { sideOfBloodPressure, type Pressure } from './levels'

export interface DatedPressure extends Pressure {
  /** 2024-05-01, or empty when it is unknown. */
  date: string
}

/** Counts from the start of the period that holds `today`. A reading of a later or an unknown day counts too. */
export function countBpLevels(readings: readonly DatedPressure[], period: Period, today: string) {
  const { start } = periodRange(today, period)
  const counts = { normal: 0, high: 0, low: 0 }
  for (const { systolic, diastolic } of readings.filter(({ date }) => !date || date >= start)) {
    const side = sideOfBloodPressure(systolic, diastolic)
    counts[side === 'neither' ? 'normal' : side]++
  }
  return counts
}

/** The last reading of a day, from readings that are newest first. */
export const readingOn = (readings: readonly DatedPressure[], day: string) => readings.find(({ date }) => date === day)
