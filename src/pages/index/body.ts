import { calcBmi } from '@/health/body/bmi'
import { oneDecimal } from '@/lib/numbers'
import type { CurrentMember } from './currentMember'

/** A person's body, with what follows from height, weight and age. What can't be told is 0. */
export interface Body {
  isMale: boolean
  weight: number
  waist: number
  hasNormalWaist: boolean
  /** 0 as well when height and weight can't both be right; then nothing else is computed. */
  bmi: number
  /** Percent. */
  bodyFat: number
  hasNormalFat: boolean
  /** Kilocalories a day at rest. */
  bmr: number
  hasNormalBmr: boolean
  /** Kilograms at a BMI of 18.5, 22 and 24. */
  lightest: number
  ideal: number
  heaviest: number
}

/** Of a table's rows, the first whose test holds counts. */
export type Rule<Result> = [when: (body: Body) => boolean, then: (body: Body) => Result]

export const isObese = ({ bmi }: Body) => bmi >= 28
export const isOverweight = ({ bmi }: Body) => bmi >= 24
export const isUnderweight = ({ bmi }: Body) => bmi < 18.5
export const hasHighFat = ({ bodyFat, hasNormalFat }: Body) => bodyFat > 0 && !hasNormalFat

/** How far a limit still is, for texts. Whoever stands on it isn't across yet, and rounding may put them there early. */
export const leftToGo = (gap: number) => Math.max(0.1, gap).toFixed(1)

export const firstThatHolds = <Result>(rules: Rule<Result>[], body: Body): Result | undefined =>
  body.bmi ? rules.find(([when]) => when(body))?.[1](body) : undefined

export function measure({ gender, weight, height, waist, actualAge: age }: CurrentMember): Body {
  const isMale = gender === '男'
  const { bmi: known, heightCm } = calcBmi(height, weight)
  const bmi = known ?? 0
  const cm = heightCm ?? 0
  const weightAt = (wanted: number) => (cm / 100) ** 2 * wanted
  const bmr = bmi && age ? Math.round(10 * weight + 6.25 * cm - 5 * age + (isMale ? 5 : -161)) : 0
  const bodyFat = bmi && age ? oneDecimal(1.2 * bmi + 0.23 * age - (isMale ? 16.2 : 5.4)) : 0
  return {
    isMale,
    weight,
    waist,
    hasNormalWaist: waist > 0 && waist < (isMale ? 90 : 85),
    bmi,
    bodyFat,
    hasNormalFat: bodyFat > 0 && bodyFat <= (isMale ? 24 : 29),
    bmr,
    hasNormalBmr: bmr >= (isMale ? 1500 : 1300),
    lightest: weightAt(18.5),
    ideal: weightAt(22),
    heaviest: weightAt(24),
  }
}
