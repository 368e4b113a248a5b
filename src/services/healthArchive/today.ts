import type { ServerArchive } from '@/services/healthArchive'
import { numberOf } from '@/utils/body'
import { readDay, writeDay } from '@/utils/checkinLists'
import { todayText } from '@/utils/dates'
import type { CheckinEntry } from '@/utils/healthRecord/types'
import { objectsOf } from '@/utils/json'
import { dayOf } from './columns'
import { isWorkout, rowsOf } from './rows'

/** The phone's own cups stay, with the larger total. A day without any is an earlier copy of the server's. */
export function mergeTodaysWater(entries: CheckinEntry[] = []): void {
  const date = todayText()
  const server = entries.find(entry => entry.date === date)
  if (!server) return
  const stored = readDay('water', date)
  const own = stored?.records.length ? stored : null
  const totalMl = Math.max(numberOf(server.totalMl), own?.totalMl ?? 0)
  const records = own?.records ?? objectsOf(server.records)
  writeDay('water', { date, records, totalMl, totalCups: Math.ceil(totalMl / 250) })
}

export function mergeTodaysSteps(archive: ServerArchive): void {
  const date = todayText()
  const rows = rowsOf(archive, 'exercise').filter(row => dayOf(row.exercise_date) === date && !isWorkout(row))
  const steps = Math.max(0, ...rows.map(row => numberOf(row.steps)))
  const stored = readDay('werun', date)
  if (steps > (stored?.steps || numberOf(stored?.stepInfo?.step))) {
    writeDay('werun', { date, steps, stepInfo: { step: steps }, source: 'server' })
  }
}
