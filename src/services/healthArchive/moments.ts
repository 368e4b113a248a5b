import { descending, localDateTimeText, parseDate } from '@/lib/dates'
import type { CheckinEntry } from '@/health/record'
import { textOf } from '@/lib/json'
import { dayOf } from './columns'

/** Pages, the health record and the server write a time in three ways; here it is 2024-05-01 09:05:00. */
export function localTimeText(time: unknown): string {
  const text = textOf(time)
  if (/^\d{4}-.*[^Z]$/.test(text)) return text.replace('T', ' ')
  const date = parseDate(text)
  return date ? localDateTimeText(date) : text
}

/** When on its day something was measured, 09:05 or 09:05:00; empty when only the day is known. */
export function clockOf(entry: CheckinEntry): string {
  const time = textOf(entry.time)
  if (/^\d{2}:\d{2}/.test(time)) return time
  const saved = localTimeText(entry.createTime)
  return saved.startsWith(entry.date) ? saved.slice(11, 19) : ''
}

/** Such texts sort as times. */
export const momentOf = (entry: CheckinEntry) => `${dayOf(entry.date)} ${clockOf(entry) || '00:00'}`

export function newestFirst(entries: CheckinEntry[]): CheckinEntry[] {
  return entries
    .map(entry => ({ entry, time: `${entry.date} ${localTimeText(entry.createTime)}` }))
    .sort((one, other) => descending(one.time, other.time))
    .map(({ entry }) => entry)
}
