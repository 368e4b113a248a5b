import { calcBmi, isPlausibleHeight, normalizeWeightKg } from '@/health/body/bmi'
import { toNumberOrNull } from '@/lib/numbers'
import { recordCheckin } from '@/services/checkins'
import { scaleApi } from '@/services/scale'
import { confirmWeightUnit } from '@/utils/confirmWeightUnit'
import type { WeightForm } from './useWeightForm'

/** Why the form can't be saved; empty when it can. */
export function refusal({ weight, height }: WeightForm): string {
  if (!weight) return '请输入体重'
  if (!height) return '请输入身高（可在健康档案补全）'
  const [kg, cm] = [toNumberOrNull(weight), toNumberOrNull(height)]
  if (kg === null || cm === null) return '请输入有效数值'
  if (normalizeWeightKg(kg) === null) return '体重数值不正确'
  return isPlausibleHeight(cm) ? '' : '身高数值不正确'
}

/** A lone "." or a 0 must not replace the girth in the basic information. */
const girth = (typed: string) => (Number(typed) > 0 ? String(Number(typed)) : '')

/** Asks first where the weight seems to be in jin. */
export async function entryOf(form: WeightForm) {
  const height = Number(form.height)
  const { weightKg: weight } = await confirmWeightUnit(height, Number(form.weight))
  const bmi = calcBmi(height, weight).bmi?.toFixed(1) ?? ''
  return { weight, height, waist: girth(form.waist), hip: girth(form.hip), bmi, date: form.date }
}

export type TypedWeight = Awaited<ReturnType<typeof entryOf>>

const noScale = { bodyData: null, resistance: null, hexString: null, mac: null }

/** Resolves to whether the device has stored it. */
export async function saveWeight(entry: TypedWeight): Promise<boolean> {
  const isSaved = await recordCheckin('weight', entry)
  if (isSaved) void scaleApi.scaleSaveRecord({ weight: entry.weight, bmi: entry.bmi, ...noScale, source: 'manual' })
  return isSaved
}
