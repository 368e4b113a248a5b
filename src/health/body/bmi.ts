import { numberOf, oneDecimal, roundOrNull } from '@/lib/numbers'

/** Centimetres between 50 and 250; 0.5 to 2.5 are metres. */
export function normalizeHeightCm(height: unknown): number | null {
  const typed = numberOf(height)
  const cm = typed >= 0.5 && typed <= 2.5 ? typed * 100 : typed
  return cm >= 50 && cm <= 250 ? oneDecimal(cm) : null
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
  /** One decimal; null when out of the believable range. */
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

/** Whether a weight was probably typed in jin: far too heavy as kilograms, believable as half of them. */
export function looksLikeJin(height: unknown, weight: unknown): boolean {
  const asKg = rawBmiOf(height, weight)
  const asJin = rawBmiOf(height, numberOf(weight) / 2)
  return asKg !== null && asJin !== null && asKg >= 40 && asJin >= 14 && asJin < 40
}

export function getBmiCategoryText(bmi: number | null | undefined): string {
  if (!bmi || bmi < 0) return '--'
  if (bmi < 18.5) return '偏瘦'
  if (bmi < 24) return '正常'
  return bmi < 28 ? '超重' : '肥胖'
}
