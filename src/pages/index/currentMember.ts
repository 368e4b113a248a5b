import type { HealthRecord } from '@/health/record'
import { toDateText, yearsSince } from '@/lib/dates'
import { textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import { mergedProfile } from '@/utils/healthRecord/mergedProfile'
import { genderWord } from '@/utils/profile'

/** The person shown on the home tab. An unknown number is 0. */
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
    // A cleared waist stays empty, even if the account still has a value.
    waist: numberOf(record.basicInfo?.waist ?? (known.waist || known.waistCircumference)),
    birthday,
    actualAge: calcAge(birthday) || numberOf(known.age),
    bloodType: textOf(known.bloodType),
  }
}

/** Whole years; 0 for an impossible birthday. */
function calcAge(birthday: string): number {
  const years = yearsSince(toDateText(birthday)) ?? 0
  return years > 0 && years < 120 ? years : 0
}
