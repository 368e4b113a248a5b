import { dayInMs, parseLocalDate } from '@/lib/dates'

export interface TimeWindow {
  name: string
  days?: number
}

export const allTime: TimeWindow = { name: '全部' }

export const timeWindows: TimeWindow[] = [
  allTime,
  { name: '近30天', days: 30 },
  { name: '近3个月', days: 90 },
  { name: '近半年', days: 182 },
  { name: '近1年', days: 365 },
]

/** A day counts as its local midnight. A record without a readable date is in no window but "全部". */
export function isInWindow(date: string, { days }: TimeWindow): boolean {
  if (!days) return true
  const time = parseLocalDate(date)
  return time !== null && time.getTime() >= Date.now() - days * dayInMs
}
