import { oneDecimal } from '@/lib/numbers'
import { above, below, type Scale } from '../levels'
import { bmiLimits, calcBmi, weightStatusOf, type WeightStatus } from './bmi'

/** An unknown number is 0. */
export interface BodyFacts {
  gender: string
  /** Kilograms. */
  weight: number
  /** Centimetres. */
  height: number
  waist: number
  actualAge: number
}

/** What follows from a person's height, weight and age. A number that can't be computed is 0. */
export interface Body {
  isMale: boolean
  weight: number
  weightStatus: WeightStatus
  waist: number
  hasNormalWaist: boolean
  /** Also 0 when height and weight can't both be right; body fat and BMR are then 0 too. */
  bmi: number
  /** Percent. */
  bodyFat: number
  hasNormalFat: boolean
  /** Kilocalories a day at rest. */
  bmr: number
  hasNormalBmr: boolean
  /** Kilograms: the normal range for this height, and the ideal weight within it. */
  lightest: number
  ideal: number
  heaviest: number
}

const idealBmi = 22

/** Kilocalories a day at rest (the Mifflin-St Jeor equation), not rounded. */
export const basalMetabolicRate = ({ kg, cm, age, isMale }: { kg: number; cm: number; age: number; isMale: boolean }) =>
  10 * kg + 6.25 * cm - 5 * age + (isMale ? 5 : -161)

/** Percent (the Deurenberg estimate), not rounded. */
export const estimatedBodyFat = ({ bmi, age, isMale }: { bmi: number; age: number; isMale: boolean }) =>
  1.2 * bmi + 0.23 * age - (isMale ? 16.2 : 5.4)

export const weightAtBmi = (bmi: number, cm: number) => (cm / 100) ** 2 * bmi

export function measureBody({ gender, weight, height, waist, actualAge: age }: BodyFacts): Body {
  const isMale = gender === '男'
  const { bmi: known, heightCm } = calcBmi(height, weight)
  const bmi = known ?? 0
  const cm = heightCm ?? 0
  const bmr = bmi && age ? Math.round(basalMetabolicRate({ kg: weight, cm, age, isMale })) : 0
  const bodyFat = bmi && age ? oneDecimal(estimatedBodyFat({ bmi, age, isMale })) : 0
  return {
    isMale,
    weight,
    weightStatus: weightStatusOf(bmi),
    waist,
    hasNormalWaist: waist > 0 && waist < (isMale ? 90 : 85),
    bmi,
    bodyFat,
    hasNormalFat: bodyFat > 0 && bodyFat <= (isMale ? 24 : 29),
    bmr,
    hasNormalBmr: bmr >= (isMale ? 1500 : 1300),
    lightest: weightAtBmi(bmiLimits.normal, cm),
    ideal: weightAtBmi(idealBmi, cm),
    heaviest: weightAtBmi(bmiLimits.overweight, cm),
  }
}

export const hasHighFat = ({ bodyFat, hasNormalFat }: Body) => bodyFat > 0 && !hasNormalFat
export const hasHighWaist = ({ waist, hasNormalWaist }: Body) => waist > 0 && !hasNormalWaist

/** Kilograms above the ideal weight; negative below it. */
export const idealWeightGap = ({ weight, ideal }: Body) => oneDecimal(weight - oneDecimal(ideal))

/** By that gap. Used by the home tab's ideal-weight tile; narrower than the normal range of the BMI. */
export const idealWeightStatuses: Scale<number, 'above' | 'below' | 'reached'> = {
  steps: [
    [above(3), 'above'],
    [below(-3), 'below'],
  ],
  otherwise: 'reached',
}

/** The distance to a limit, as text. At least "0.1": a person exactly at the limit has not crossed it yet. */
export const leftToGo = (gap: number) => Math.max(0.1, gap).toFixed(1)
