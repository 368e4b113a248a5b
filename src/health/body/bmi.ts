import { numberOf, oneDecimal, roundOrNull } from '@/lib/numbers'
import { above, from, judge, type Scale } from '../levels'

export const isPlausibleHeight = (cm: number) => cm >= 50 && cm <= 250

/** Centimetres between 50 and 250; 0.5 to 2.5 are metres. */
export function normalizeHeightCm(height: unknown): number | null {
  const typed = numberOf(height)
  const cm = typed >= 0.5 && typed <= 2.5 ? typed * 100 : typed
  return isPlausibleHeight(cm) ? oneDecimal(cm) : null
}

/** Kilograms between 20 and 300. */
export function normalizeWeightKg(weight: unknown): number | null {
  const kg = numberOf(weight)
  return kg >= 20 && kg <= 300 ? oneDecimal(kg) : null
}

function rawBmiOf(height: unknown, weight: unknown): number | null {
  const cm = normalizeHeightCm(height)
  const kg = normalizeWeightKg(weight)
  return cm && kg && kg / (cm / 100) ** 2
}

export interface BmiResult {
  valid: boolean
  /** One decimal; null when out of the plausible range. */
  bmi: number | null
  rawBmi: number | null
  heightCm: number | null
  weightKg: number | null
  suspectJin: boolean
}

export function calcBmi(height: unknown, weight: unknown): BmiResult {
  const rawBmi = roundOrNull(rawBmiOf(height, weight), 1)
  const valid = rawBmi !== null && rawBmi >= 10 && rawBmi <= 60
  return {
    valid,
    bmi: valid ? rawBmi : null,
    rawBmi,
    heightCm: normalizeHeightCm(height),
    weightKg: normalizeWeightKg(weight),
    suspectJin: looksLikeJin(height, weight),
  }
}

/** The BMI that was recorded with a weight, else the computed one, else 0. */
export const knownBmi = (recorded: unknown, height: unknown, weight: unknown) =>
  numberOf(recorded) || (calcBmi(height, weight).bmi ?? 0)

/** Whether a weight was probably typed in jin: far too heavy as kilograms, plausible as half of them. */
export function looksLikeJin(height: unknown, weight: unknown): boolean {
  const asKg = rawBmiOf(height, weight)
  const asJin = rawBmiOf(height, numberOf(weight) / 2)
  return asKg !== null && asJin !== null && asKg >= 40 && asJin >= 14 && asJin < 40
}

export type WeightStatus = 'unknown' | 'underweight' | 'normal' | 'overweight' | 'obese'

/** The BMI at which each status begins. */
export const bmiLimits = { normal: 18.5, overweight: 24, obese: 28 }

const weightStatuses: Scale<number, WeightStatus> = {
  steps: [
    [from(bmiLimits.obese), 'obese'],
    [from(bmiLimits.overweight), 'overweight'],
    [from(bmiLimits.normal), 'normal'],
    [above(0), 'underweight'],
  ],
  otherwise: 'unknown',
}

export const weightStatusOf = (bmi: number | null | undefined) => judge(weightStatuses, bmi ?? 0)

export const weightStatusTexts: Record<WeightStatus, string> = {
  unknown: '--',
  underweight: '偏瘦',
  normal: '正常',
  overweight: '超重',
  obese: '肥胖',
}

export const getBmiCategoryText = (bmi: number | null | undefined) => weightStatusTexts[weightStatusOf(bmi)]

type Weighed = { weightStatus: WeightStatus }

export const isBmiUnknown = ({ weightStatus }: Weighed) => weightStatus === 'unknown'
export const isUnderweight = ({ weightStatus }: Weighed) => weightStatus === 'underweight'
export const isObese = ({ weightStatus }: Weighed) => weightStatus === 'obese'
/** Includes the obese. */
export const isOverweight = (person: Weighed) => person.weightStatus === 'overweight' || isObese(person)

/** Whether a stored weight can be a real one. A height of 0 is unknown. */
export function isPlausibleWeight(weight: number, height: number): boolean {
  if (!(weight >= 30 && weight <= 300)) return false
  const bmi = weight / (height / 100) ** 2
  return !(height > 0) || (bmi >= 10 && bmi <= 55)
}
