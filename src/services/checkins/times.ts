import { dayOf, descending, isDayOnly, localDateTimeText, parseDate, shortTime } from '@/lib/dates'
import { isFilled, textOf, type Fields } from '@/lib/json'
import type { ListEntry } from './types'

/** Local text, ISO text or milliseconds as 2024-05-01 09:05:00, which sorts as a time. Empty when it is unreadable. */
export function localTimeText(time: unknown): string {
  const text = textOf(time)
  if (/^\d{4}-\d{2}-\d{2}([ T][\d:]+)?$/.test(text)) return text.replace('T', ' ')
  const date = parseDate(text)
  return date ? localDateTimeText(date) : ''
}

const timeFields = ['createTime', 'time', 'measure_time', 'record_time', 'created_at', 'date']

/** When an entry was recorded, from whichever field its writer used. */
export function extractRecordTime(entry: ListEntry): string {
  const fields = entry as ListEntry & Fields
  return localTimeText(fields[timeFields.find(name => isFilled(fields[name])) ?? 'date'])
}

/** The time of day of the measurement, 09:05 or 09:05:00. Empty when unknown, as for an entry added on a later day. */
export function clockOf(entry: ListEntry): string {
  const time = /^\d{2}:\d{2}/.test(textOf(entry.time)) ? `${entry.date} ${entry.time}` : extractRecordTime(entry)
  return time.startsWith(entry.date) && !isDayOnly(time) ? time.slice(11) : ''
}

/** 09:05, or empty. The server stores only the day; if it received the row on that day, that time is the best known. */
export function bestKnownClock(entry: ListEntry): string {
  return (clockOf(entry) || clockOf({ date: entry.date, createTime: entry.uploadTime })).slice(0, 5)
}

/** Newest day first, and within a day the newest time. A row that has only its day goes by its upload. */
export function newestFirst<Entry extends ListEntry>(entries: readonly Entry[]): Entry[] {
  function orderOf(entry: Entry) {
    const time = extractRecordTime(entry)
    return `${entry.date} ${entry.uploadTime && isDayOnly(time) ? entry.uploadTime : time}`
  }
  return entries
    .map(entry => ({ entry, order: orderOf(entry) }))
    .sort((one, other) => descending(one.order, other.order))
    .map(({ entry }) => entry)
}

/** An entry that was added on a later day shows its own day, not the time of saving. */
export function formattedTime(entry: ListEntry): string {
  const [time, date] = [extractRecordTime(entry), localTimeText(entry.date)]
  return shortTime(time.startsWith(dayOf(date)) ? time : date) || '--'
}
