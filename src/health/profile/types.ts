import type { WeightStatus } from '../body/bmi'
import type { FitnessAge } from '../fitnessAge/types'

export type DietRestriction = 'low-salt' | 'low-sugar' | 'low-fat' | 'low-calorie' | 'high-fiber'

/** A person's conditions: declared by them, or shown by repeated readings. */
export interface HealthConditions {
  hasHypertension: boolean
  hasDiabetes: boolean
  hasHyperlipidemia: boolean
  hasHyperuricemia: boolean
  hasHeartDisease: boolean
  hasCoronaryHeartDisease: boolean
  hasConstipation: boolean
  hasDiarrhea: boolean
  hasSleepProblem: boolean
  hasDepression: boolean
  hasAnxiety: boolean
  hasMentalIssue: boolean
  weightStatus: WeightStatus
  dietRestrictions: DietRestriction[]
  /** The averages are those of the elevated readings; 0 when there are none. */
  bp: {
    elevatedDays: number
    avgSystolic: number
    avgDiastolic: number
    /** Elevated only after exercise, coffee and the like. */
    interfereOnly: boolean
  }
  /** High on a single day. */
  glucoseSingle: boolean
  uricSingle: boolean
}

export interface ProfileContext {
  age: number | null
  gender: string
  bmi: number | null
  height: number | null
  weight: number | null
}

export type AgeGroup = 'unknown' | 'young' | 'middle' | 'elderly'

export interface HealthProfile extends ProfileContext, HealthConditions, FitnessAge {
  ageGroup: AgeGroup
  exerciseLevel: 'low' | 'normal'
}
