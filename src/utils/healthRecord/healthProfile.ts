import { calcBmi } from '@/health/body/bmi'
import { toNumberOrNull } from '@/lib/numbers'
import { ageOf, genderOf } from './basicInfo'
import { deriveHealthConditions } from './conditions'
import { fitnessAgeOf } from './fitnessAge'
import { getHealthRecord } from './record'
import type { AgeGroup, HealthConditions, HealthProfile, HealthRecord, ProfileContext } from './types'

export function buildHealthProfile(record: HealthRecord, person: ProfileContext): HealthProfile {
  const conditions = deriveHealthConditions(record)
  const ageGroup = ageGroupOf(person.age)
  return {
    ...person,
    ...conditions,
    ageGroup,
    exerciseLevel: ageGroup === 'elderly' || hasToTakeCare(conditions) ? 'low' : 'normal',
    ...fitnessAgeOf(record, conditions, person),
  }
}

export function ageGroupOf(age: number | null): AgeGroup {
  if (age === null) return 'unknown'
  if (age >= 65) return 'elderly'
  return age >= 45 ? 'middle' : 'young'
}

const hasToTakeCare = ({ weightStatus, hasHypertension, hasDiabetes, hasHeartDisease }: HealthConditions) =>
  weightStatus === 'obese' || hasHypertension || hasDiabetes || hasHeartDisease

export function profileOf(record: HealthRecord): HealthProfile {
  const basic = record.basicInfo ?? {}
  return buildHealthProfile(record, {
    age: ageOf(basic),
    gender: genderOf(basic),
    bmi: calcBmi(basic.height, basic.weight).bmi,
    height: toNumberOrNull(basic.height) || null,
    weight: toNumberOrNull(basic.weight) || null,
  })
}

export const getUserHealthProfile = (): HealthProfile => profileOf(getHealthRecord())
