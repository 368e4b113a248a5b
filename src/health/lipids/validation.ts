/*
 * Converts the typed lipid values to numbers and finds the first problem with them, going from
 * empty fields through malformed numbers to the allowed ranges.
 */
import { leadingDecimal } from '@/lib/typedNumber'
import { lipids, type LipidKey } from './levels'

export type LipidForm = Record<LipidKey, string>

export const lipidValuesOf = (form: LipidForm) =>
  Object.fromEntries(lipids.map(({ key }) => [key, leadingDecimal(form[key])])) as Record<LipidKey, number>

/** Why the form can't be saved, if there is a reason. */
export function validateLipidForm(form: LipidForm): string | undefined {
  const empty = lipids.find(({ key }) => !form[key])
  if (empty) return `请输入${empty.name}`
  const values = lipidValuesOf(form)
  // Must precede the range check: NaN is neither below min nor above max and would pass it.
  if (Object.values(values).some(Number.isNaN)) return '请输入有效数值'
  if (lipids.some(({ key, min, max }) => values[key] < min || values[key] > max)) return '血脂数值超出合理范围'
}
