/*
 * Brings today's water and steps from the server into the phone's own day totals. Water comes from
 * the entries already read, steps straight from the archive's exercise rows. Other days are not
 * touched.
 */
import { takeServersWater } from '@/services/dayTotals'
import type { ServerArchive } from '@/services/healthArchive'
import { numberOf } from '@/lib/numbers'
import { readDay, writeDay } from '@/utils/checkinLists'
import { todayText } from '@/lib/dates'
import type { CheckinEntry } from '@/health/record'
import { objectsOf } from '@/lib/json'
import { dayOf } from './columns'
import { isWorkout, rowsOf } from './rows'

export function mergeTodaysWater(entries: CheckinEntry[] = []): void {
  const date = todayText()
  const server = entries.find(entry => entry.date === date)
  // Without an entry for today the phone's water stays as it is.
  if (!server) return
  const { records, totalMl, totalCups } = server
  takeServersWater({
    date,
    records: objectsOf(records),
    totalMl: numberOf(totalMl),
    totalCups: numberOf(totalCups),
  })
}

export function mergeTodaysSteps(archive: ServerArchive): void {
  const date = todayText()
  const rows = rowsOf(archive, 'exercise').filter(row => dayOf(row.exercise_date) === date && !isWorkout(row))
  // The largest row counts, not the sum; the 0 covers a day without rows, where `Math.max` would
  // give -Infinity.
  const steps = Math.max(0, ...rows.map(row => numberOf(row.steps)))
  const stored = readDay('werun', date)
  // Steps only ever go up: with 4000 stored, rows of 3200 and 5100 write 5100, while 3200 alone
  // writes nothing.
  if (steps > (stored?.steps || numberOf(stored?.stepInfo?.step))) {
    writeDay('werun', { date, steps, stepInfo: { step: steps }, source: 'server' })
  }
}
