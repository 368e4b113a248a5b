import { valueAxis } from '@/components/charts/geometry'
import { periodWord } from '@/health/sugar/levels'
import { textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import { clockOf, type BloodSugarEntry } from '@/services/checkins'

export interface DatedSugar {
  value: number
  period: string
  date: string
  /** 09:05; empty when the reading was entered on a later day. */
  time: string
}

/** The server stores only the day of a reading. If it was uploaded on that day, that time is the best known. */
function timeOf(entry: BloodSugarEntry): string {
  const uploaded = textOf(entry.uploadTime)
  return (clockOf(entry) || (uploaded.startsWith(entry.date) ? uploaded.slice(11) : '')).slice(0, 5)
}

/** The entries that have a value, in their order. */
export const sugarReadings = (entries: readonly BloodSugarEntry[]): DatedSugar[] =>
  entries
    .filter(({ value }) => numberOf(value) > 0)
    .map(entry => ({
      value: numberOf(entry.value),
      period: periodWord(entry.period),
      date: entry.date,
      time: timeOf(entry),
    }))

/** In mmol/L. A higher value stands at the top edge with its figure. */
export const chartTop = 12
export const sugarAxis = valueAxis(0, chartTop, 2)
