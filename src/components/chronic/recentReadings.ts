import { dayInMs, parseLocalDate } from '@/lib/dates'

/** A report or a trend asks the server for this many readings, the newest. */
export const readingLimit = 200

interface Timed {
  formattedTime: string
}

/**
 * The readings of the last `days` times 24 hours, and those without a readable time.
 * `cutNote` is set when the list ends before that span does, so that older readings of the span may be missing.
 */
export function recentReadings<Reading extends Timed>(fetched: readonly Reading[], days: number, now: number) {
  const start = now - days * dayInMs
  const readings = fetched.filter(reading => (parseLocalDate(reading.formattedTime)?.getTime() ?? start) >= start)
  const isCut = readings.length >= readingLimit
  return { readings, cutNote: isCut ? `记录较多，仅包含最近 ${readings.length} 条，更早的记录未计入` : undefined }
}
