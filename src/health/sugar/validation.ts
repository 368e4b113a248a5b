import { leadingDecimal } from '@/lib/typedNumber'

/** Why the typed value can't be saved, if there is a reason. */
export function validateSugar(text: string): string | undefined {
  if (!text) return '请输入血糖值'
  const value = leadingDecimal(text)
  if (Number.isNaN(value)) return '请输入有效数值'
  if (value < 0.5 || value > 40) return '数值超出合理范围，请确认血糖仪读数'
}
