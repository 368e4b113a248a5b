import { numberOf } from '@/lib/numbers'
import { toDateText, yearsSince } from '@/lib/dates'
import { mergedProfile } from '@/utils/healthRecord/mergedProfile'
import type { HealthRecord } from '@/utils/healthRecord/types'
import { textOf } from '@/lib/json'
import { genderWord } from '@/utils/profile'

/** The person that the home tab speaks of. A number that isn't known is 0. */
export interface CurrentMember {
  name: string
  avatar: string
  /** "男", "女" or another word; empty when it isn't known. */
  gender: string
  /** Kilograms. */
  weight: number
  /** Centimetres. */
  height: number
  waist: number
  birthday: string
  actualAge: number
  bloodType: string
}

export function buildCurrentMember(record: HealthRecord): CurrentMember {
  const known = mergedProfile(record)
  const birthday = textOf(known.birthday) || textOf(known.birthDate)
  return {
    name: textOf(known.name) || textOf(known.nickname) || '自己',
    avatar: textOf(known.avatar),
    gender: genderWord(known.gender) ?? textOf(known.gender),
    weight: numberOf(known.weight),
    height: numberOf(known.height),
    // An emptied one stays empty, although the account may still know it.
    waist: numberOf(record.basicInfo?.waist ?? (known.waist || known.waistCircumference)),
    birthday,
    actualAge: calcAge(birthday) || numberOf(known.age),
    bloodType: textOf(known.bloodType),
  }
}

/** Whole years; 0 for a birthday that nobody alive has. */
function calcAge(birthday: string): number {
  const years = yearsSince(toDateText(birthday)) ?? 0
  return years > 0 && years < 120 ? years : 0
}
