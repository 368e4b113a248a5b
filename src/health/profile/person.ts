import { yearsSince } from '@/lib/dates'
import { textOf } from '@/lib/json'
import { toNumberOrNull } from '@/lib/numbers'
import type { BasicInfo } from '../record'

/** From the birthday, else the age that the person entered; null when neither is known. */
export function ageOf({ birthday, age }: BasicInfo): number | null {
  const isPlausible = (years: number | null) => years !== null && years > 0 && years < 150
  const years = yearsSince(textOf(birthday))
  if (isPlausible(years)) return years
  const given = toNumberOrNull(age)
  return isPlausible(given) ? given : null
}

export const genderOf = ({ gender }: BasicInfo): string => textOf(gender) || '男'
