import { textOf } from './json'

export const dayInMs = 86_400_000

const twoDigits = (value: number) => String(value).padStart(2, '0')

function validOrNull(date: Date): Date | null {
  return Number.isNaN(date.getTime()) ? null : date
}

/** A date alone is midnight UTC, a date and time without an offset is local time. */
export function parseDate(value: unknown): Date | null {
  if (!value) return null
  if (value instanceof Date) return validOrNull(value)
  if (typeof value === 'number') return validOrNull(new Date(value))
  const text = String(value).trim()
  if (/^\d{10,13}$/.test(text)) return new Date(Number(text))
  return readDateText(text) ?? findDateTime(text)
}

/** Like `parseDate`, but a date alone is local midnight. */
export const parseLocalDate = (text: string) => parseDate(isDayText(text) ? `${text} 00:00:00` : text)

function readDateText(text: string): Date | null {
  // JavaScript engines parse other formats inconsistently: "day 5" becomes a date in 2001.
  if (!/^\d{4}[-/]/.test(text)) return null
  const iso = text.replace(/^(\d{4}-\d{2}-\d{2}) (\d{2}:\d{2}:\d{2})/, '$1T$2').replace(/Z\d{2}:\d{2}:\d{2}$/, 'Z')
  return validOrNull(new Date(iso))
}

function findDateTime(text: string): Date | null {
  const found = /(\d{4}-\d{2}-\d{2})[T\s](\d{2}:\d{2})(?::?(\d{2}))?/.exec(text)
  return found && validOrNull(new Date(`${found[1]}T${found[2]}:${found[3] ?? '00'}`))
}

function dayText(date: Date): string {
  const year = String(date.getFullYear()).padStart(4, '0')
  return `${year}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
}

function clockText(date: Date): string {
  return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
}

/** 2024-05-01 09:05 */
export function toDateTimeText(value: unknown): string {
  const date = parseDate(value)
  return date ? `${dayText(date)} ${clockText(date)}` : String(value || '').slice(0, 16)
}

/** 2024-05-01 */
export function toDateText(value: unknown): string {
  const date = parseDate(value)
  return date ? dayText(date) : String(value || '').slice(0, 10)
}

/** 09:05 */
export function toTimeText(value: unknown): string {
  const date = parseDate(value)
  return date ? clockText(date) : '--:--'
}

/** Whether a text is a day and nothing more, such as 2024-05-01. */
export const isDayText = (text: string) => /^\d{4}-\d{2}-\d{2}$/.test(text)

/** The device's local date, 2024-05-01. */
export function todayText(): string {
  return dayText(new Date())
}

/** 2024-05-01 09:05:00: these texts sort chronologically. */
export function localDateTimeText(date = new Date()): string {
  return `${dayText(date)} ${clockText(date)}:${twoDigits(date.getSeconds())}`
}

/** Orders texts such as dates, the latest first. */
export const descending = (one: string, other: string) => (one === other ? 0 : one < other ? 1 : -1)

/** Whole years since a birthday such as 1970-12-31; null when it isn't a date. */
export function yearsSince(birthday: string): number | null {
  const born = validOrNull(new Date(birthday.slice(0, 10).replaceAll('-', '/')))
  if (!born) return null
  const now = new Date()
  const months = now.getMonth() - born.getMonth()
  const isBeforeBirthday = months < 0 || (months === 0 && now.getDate() < born.getDate())
  return now.getFullYear() - born.getFullYear() - (isBeforeBirthday ? 1 : 0)
}

/** The day that a text begins with, 2024-05-01, or empty. Unlike `toDateText` it converts no time zone. */
export const dayOf = (time: unknown) => /^\d{4}-\d{2}-\d{2}/.exec(textOf(time))?.[0] ?? ''

/** Most check-ins are uploaded with their day alone, which the server stores as midnight. */
export const isDayOnly = (time: unknown) => /^\d{4}-\d{2}-\d{2}( 00:00(:00)?)?$/.test(textOf(time))

/** If a measurement has only its day and was uploaded on that day, the upload tells the time. Both are local texts. */
export const measuredTime = (measured: string, uploaded: string) =>
  isDayOnly(measured) && uploaded.startsWith(dayOf(measured)) ? uploaded : measured

/** A local text as 2024-05-01 09:05, or as its day alone where the time is unknown. */
export const shortTime = (time: string) => (isDayOnly(time) ? dayOf(time) : time.slice(0, 16))
