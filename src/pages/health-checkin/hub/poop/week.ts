import { toDateText } from '@/lib/dates'
import { weekdays } from '@/lib/monthGrid'

/** The days from Monday to Sunday around a day. */
export function weekOf(day: Date): { name: string; day: number; date: string }[] {
  const monday = day.getDate() - ((day.getDay() + 6) % 7)
  return weekdays.map((name, index) => {
    const date = new Date(day.getFullYear(), day.getMonth(), monday + index)
    return { name, day: date.getDate(), date: toDateText(date) }
  })
}
