import { toDateText } from './dates'

/** From Monday on. */
export const weekdays = ['一', '二', '三', '四', '五', '六', '日']

interface DayCell {
  /** Of the month; 0 for the empty cells before its first day. */
  day: number
  /** 2024-05-01 */
  date: string
}

/** The days of a month (1 to 12) in weeks that begin with a Monday, or with a Sunday. */
export function monthGrid(year: number, month: number, firstDay: 'monday' | 'sunday' = 'monday'): DayCell[] {
  const weekday = new Date(year, month - 1, 1).getDay()
  const empty = firstDay === 'sunday' ? weekday : (weekday + 6) % 7
  const length = new Date(year, month, 0).getDate()
  return Array.from({ length: empty + length }, (_, index) => {
    const day = index - empty + 1
    return day < 1 ? { day: 0, date: '' } : { day, date: toDateText(new Date(year, month - 1, day)) }
  })
}
