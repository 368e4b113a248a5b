/*
 * Builds the profile of a person from the health record. `profileOf` reads age, gender and body
 * values from the record and hands them to `buildHealthProfile`, which adds conditions, age group,
 * exercise level and fitness age. The conditions come first because the last two are worked out
 * from them.
 */
import { toNumberOrNull } from '@/lib/numbers'
import { calcBmi } from '../body/bmi'
import { fitnessAgeOf } from '../fitnessAge/fitnessAge'
import { from, judge, type Scale } from '../levels'
import type { HealthRecord } from '../record'
import { deriveHealthConditions } from './conditions'
import { ageOf, genderOf } from './person'
import type { AgeGroup, HealthConditions, HealthProfile, ProfileContext } from './types'

export function buildHealthProfile(record: HealthRecord, person: ProfileContext): HealthProfile {
  const conditions = deriveHealthConditions(record)
  const ageGroup = ageGroupOf(person.age)
  return {
    ...person,
    ...conditions,
    ageGroup,
    exerciseLevel: ageGroup === 'elderly' || needsLightExercise(conditions) ? 'low' : 'normal',
    ...fitnessAgeOf(record, conditions, person),
  }
}

/**
 * The first match wins, so the higher age has to stand first: otherwise 70 would be middle.
 */
const ageGroups: Scale<number, AgeGroup> = {
  steps: [
    [from(65), 'elderly'],
    [from(45), 'middle'],
  ],
  otherwise: 'young',
}

export const ageGroupOf = (age: number | null): AgeGroup => (age === null ? 'unknown' : judge(ageGroups, age))

/**
 * Being overweight alone doesn't lower the exercise level; obesity does.
 */
const needsLightExercise = ({ weightStatus, hasHypertension, hasDiabetes, hasHeartDisease }: HealthConditions) =>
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
