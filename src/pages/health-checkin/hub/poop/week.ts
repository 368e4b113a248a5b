import { toDateText } from '@/utils/dates'

const names = ['一', '二', '三', '四', '五', '六', '日']

/** The days from Monday to Sunday around a day. */
export function weekOf(day: Date): { name: string; day: number; date: string }[] {
  const monday = day.getDate() - ((day.getDay() + 6) % 7)
  return names.map((name, index) => {
    const date = new Date(day.getFullYear(), day.getMonth(), monday + index)
    return { name, day: date.getDate(), date: toDateText(date) }
  })
}
