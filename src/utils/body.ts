import { dialog } from '@/kit/overlay'

/** Reads a number, or a text that holds one. */
export function toNumberOrNull(value: unknown): number | null {
  if (typeof value !== 'number' && (typeof value !== 'string' || !value.trim())) return null
  const number = Number(value)
  return Number.isFinite(number) ? number : null
}

/** The same, but 0 for what is no number. */
export const numberOf = (value: unknown) => toNumberOrNull(value) ?? 0

/** Numbers may differ in their last digits, and be texts. A missing value is the same as nothing. */
export function isSameValue(one: unknown, other: unknown): boolean {
  if (one === undefined || one === null) return false
  const [number, wanted] = [toNumberOrNull(one), toNumberOrNull(other)]
  return number !== null && wanted !== null ? Math.abs(number - wanted) < 1e-6 : String(one) === String(other)
}

/** Halves go up. */
function round(value: number, decimals: number): number {
  return Math.round(value * 10 ** decimals) / 10 ** decimals
}

export const oneDecimal = (value: number) => round(value, 1)

export function roundOrNull(value: number | null, decimals: number): number | null {
  return value === null ? null : round(value, decimals)
}

export function formatFixed2(value: unknown): string {
  return toNumberOrNull(value)?.toFixed(2) ?? ''
}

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

export interface WeightUnitAnswer {
  weightKg: number
  cancelled: false
  suspected: boolean
  converted?: boolean
}

/** Asks a person who seems to have typed jin. Not answering keeps the kilograms. */
export async function confirmWeightUnit(height: unknown, weight: number): Promise<WeightUnitAnswer> {
  const { heightCm, weightKg, rawBmi, suspectJin } = calcBmi(height, weight)
  if (!weightKg || !suspectJin) return { weightKg: weightKg ?? weight, cancelled: false, suspected: false }

  const half = oneDecimal(weightKg / 2)
  const converted = await asksToConvert(
    `您输入的体重为 ${weightKg}kg，按身高 ${heightCm}cm 计算 BMI 约 ${rawBmi}，疑似把「斤」当成了 kg。\n` +
      `是否按 ${weightKg} 斤 = ${half}kg 保存？`,
  )
  return { weightKg: converted ? half : weightKg, cancelled: false, suspected: true, converted }
}

async function asksToConvert(text: string): Promise<boolean> {
  try {
    const question = { title: '体重单位确认', text, confirm: '换算', cancel: '保留kg', dismissable: false }
    return (await dialog(question)).answer === 'confirm'
  } catch (error) {
    console.warn('[body] dialog failed:', error)
    return false
  }
}
