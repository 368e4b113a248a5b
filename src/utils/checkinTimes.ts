import type { ListEntry } from './checkinLists'
import { descending, isDayText, parseDate, toDateText, toDateTimeText } from '@/lib/dates'
import { isFilled, textOf, type Fields } from '@/lib/json'

const timeFields = ['createTime', 'time', 'measure_time', 'record_time', 'created_at', 'date']

/** When something was recorded, in whatever field its writer has put it. */
export function extractRecordTime(entry: ListEntry): unknown {
  const fields = entry as ListEntry & Fields
  return timeFields.map(name => fields[name]).find(isFilled) ?? ''
}

/** Most readings reach the server with their day alone, which it keeps as midnight. */
export const isDayOnly = (time: unknown) => /^\d{4}-\d{2}-\d{2}([ T]00:00(:00)?)?$/.test(textOf(time))

/** Newest day first and on each day the newest time; what has no readable time comes last. */
export function newestFirst<Entry extends ListEntry>(
  entries: readonly Entry[],
  timeOf: (entry: Entry) => unknown = extractRecordTime,
): Entry[] {
  return entries
    .map(entry => ({ entry, time: parseDate(timeOf(entry))?.getTime() ?? 0 }))
    .sort((one, other) => descending(one.entry.date, other.entry.date) || other.time - one.time)
    .map(({ entry }) => entry)
}

/** 2024-05-01 09:05, or the day alone where nothing else is known. */
function formatDateTime(time: unknown, fallbackDate = ''): string {
  const known = parseDate(time) ? time : fallbackDate
  if (isDayText(String(known))) return String(known)
  return parseDate(known) ? toDateTimeText(known).replace(/ 00:00$/, '') : '--'
}

/** What was written down on a later day shows its own day, not the time of writing. */
export function formattedTime(entry: ListEntry): string {
  const time = extractRecordTime(entry)
  const isOfDay = !entry.date || toDateText(time) === toDateText(entry.date)
  return formatDateTime(isOfDay ? time : '', entry.date)
}
