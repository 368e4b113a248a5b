import { dayInMs, toDateText } from './dates'

// A day is a text such as 2024-05-01. One that can't be read stays as it is.

export type Period = 'day' | 'week' | 'month' | 'year'

export const periodTabs: readonly { value: Period; label: string }[] = [
  { value: 'day', label: '日' },
  { value: 'week', label: '周' },
  { value: 'month', label: '月' },
  { value: 'year', label: '年' },
]

export const weekDays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

/** Months count from 1. */
export function partsOfDay(day: string): { year: number; month: number; date: number } {
  const [year = NaN, month = NaN, date = NaN] = day.split('-').map(Number)
  return { year, month, date }
}

const isReadable = (day: string) => !Number.isNaN(partsOfDay(day).date)

/** Runs over into the neighbouring months and years: date 0 is the last day of the month before. */
const dayAt = (year: number, month: number, date: number) => toDateText(new Date(year, month - 1, date))

/** Monday is 0, Sunday 6. */
export function weekdayOf(day: string): number {
  const { year, month, date } = partsOfDay(day)
  return (new Date(year, month - 1, date).getDay() + 6) % 7
}

/** The day so many periods later; earlier for a negative count. A month before 31 March is the end of February. */
export function shiftDay(day: string, period: Period, count: number): string {
  if (!isReadable(day)) return day
  const { year, month, date } = partsOfDay(day)
  if (period === 'day' || period === 'week') return dayAt(year, month, date + count * (period === 'week' ? 7 : 1))
  const wanted = month + count * (period === 'year' ? 12 : 1)
  return dayAt(year, wanted, Math.min(date, new Date(year, wanted, 0).getDate()))
}

/** Both days are included. */
export interface DayRange {
  start: string
  end: string
}

/** The period that holds a day. A week runs from Monday to Sunday. */
export function periodRange(day: string, period: Period): DayRange {
  if (period === 'day' || !isReadable(day)) return { start: day, end: day }
  const { year, month } = partsOfDay(day)
  if (period === 'year') return { start: dayAt(year, 1, 1), end: dayAt(year, 12, 31) }
  if (period === 'month') return { start: dayAt(year, month, 1), end: dayAt(year, month + 1, 0) }
  const start = shiftDay(day, 'day', -weekdayOf(day))
  return { start, end: shiftDay(start, 'day', 6) }
}

/** The items of the period that holds a day, in their order. */
export function inPeriod<Item extends { date: string }>(items: readonly Item[], day: string, period: Period): Item[] {
  const { start, end } = periodRange(day, period)
  return items.filter(({ date }) => date >= start && date <= end)
}

/** 2024-05-01, 2024年第18周, 2024年5月 or 2024年. */
export function periodLabel(day: string, period: Period): string {
  if (period === 'day' || !isReadable(day)) return day
  const { year, month, date } = partsOfDay(day)
  if (period !== 'week') return period === 'year' ? `${year}年` : `${year}年${month}月`
  // The weeks are numbered from Sundays on, unlike their ranges.
  const daysSinceNewYear = (Date.UTC(year, month - 1, date) - Date.UTC(year, 0, 1)) / dayInMs
  return `${year}年第${Math.ceil((daysSinceNewYear + new Date(year, 0, 1).getDay() + 1) / 7)}周`
}
