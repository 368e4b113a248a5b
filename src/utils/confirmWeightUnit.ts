/*
 * Checks a typed weight against the height and asks about the unit only when calcBmi suspects jin.
 * The answer is in kilograms on every path, so a caller can use weightKg without looking at the
 * flags, which only tell how it came about.
 */
import { calcBmi } from '@/health/body/bmi'
import { dialog } from '@/kit/overlay'
import { oneDecimal } from '@/lib/numbers'

export interface WeightUnitAnswer {
  weightKg: number
  /**
   * Declining the conversion is an answer too, so there is no cancelled outcome to handle.
   */
  cancelled: false
  suspected: boolean
  /**
   * Left out when no question was asked.
   */
  converted?: boolean
}

/** Offers to convert a weight that seems to be in jin (half kilograms). Without an answer it stays as typed. */
export async function confirmWeightUnit(height: unknown, weight: number): Promise<WeightUnitAnswer> {
  const { heightCm, weightKg, rawBmi, suspectJin } = calcBmi(height, weight)
  // Where calcBmi finds no usable weight, the typed number goes back unchanged, so the caller may
  // still get one out of range.
  if (!weightKg || !suspectJin) return { weightKg: weightKg ?? weight, cancelled: false, suspected: false }

  // One jin is half a kilogram: 131 typed becomes 65.5.
  const half = oneDecimal(weightKg / 2)
  const converted = await confirmConversion(
    `您输入的体重为 ${weightKg}kg，按身高 ${heightCm}cm 计算 BMI 约 ${rawBmi}，疑似把「斤」当成了 kg。\n` +
      `是否按 ${weightKg} 斤 = ${half}kg 保存？`,
  )
  return { weightKg: converted ? half : weightKg, cancelled: false, suspected: true, converted }
}

async function confirmConversion(text: string): Promise<boolean> {
  try {
    const question = { title: '体重单位确认', text, confirm: '换算', cancel: '保留kg', dismissable: false }
    return (await dialog(question)).answer === 'confirm'
  } catch (error) {
    // A dialog that fails counts as a no, so the caller still gets its kilograms instead of a
    // rejected promise.
    console.warn('[body] dialog failed:', error)
    return false
  }
}
