/*
 * Decides whether the basic-information form can be saved and turns its texts into the values to
 * save. The rules run first and stop at the first broken one; then the person may be asked about
 * the weight's unit, and the phone number is checked last. The form passed in is not changed: the
 * result is a copy or a problem.
 */
import { normalizeHeightCm, normalizeWeightKg } from '@/health/body/bmi'
import { isDayText, toDateText } from '@/lib/dates'
import { confirmWeightUnit } from '@/utils/confirmWeightUnit'
import { takesSms } from '@/utils/phone'
import { genderOptions, type BasicInfoForm, type FieldName } from './fields.content'

/** Why a form can't be saved, and the field to look at. */
export interface Problem {
  field: FieldName
  text: string
}

type Rule = [field: FieldName, isWrong: (form: BasicInfoForm) => boolean, text: string]

/**
 * A day that the calendar lacks, such as 2026-02-30, does not come back as the same text and is
 * refused. Today passes, because its local midnight is not after now.
 */
function isBirthday(day: string): boolean {
  const date = new Date(`${day}T00:00`)
  return toDateText(date) === day && date.getFullYear() >= 1900 && date <= new Date()
}

/**
 * The order decides which message appears: missing values come before ranges, so an empty weight
 * is reported before a height of 260.
 */
const rules: Rule[] = [
  ['name', ({ name }) => !name, '请输入姓名'],
  ['gender', ({ gender }) => !genderOptions.includes(gender), '请选择性别'],
  ['birthday', ({ birthday }) => !isDayText(birthday), '请输入完整的出生日期'],
  ['birthday', ({ birthday }) => !isBirthday(birthday), '请输入有效的出生日期'],
  ['height', ({ height }) => !height, '请输入身高'],
  ['weight', ({ weight }) => !weight, '请输入体重'],
  ['height', ({ height }) => !normalizeHeightCm(height), '身高请输入50-250cm'],
  ['weight', ({ weight }) => !normalizeWeightKg(weight), '体重请输入20-300kg'],
]

/** What to save, with the height in centimetres and the weight in kilograms, or what is wrong. */
type Checked = { values: BasicInfoForm; problem?: undefined } | { values?: undefined; problem: Problem }

export async function checkForm(form: BasicInfoForm): Promise<Checked> {
  const broken = rules.find(([, isWrong]) => isWrong(form))
  if (broken) return { problem: { field: broken[0], text: broken[2] } }
  const height = normalizeHeightCm(form.height)
  const typed = Number(form.weight)
  const { weightKg, converted } = await confirmWeightUnit(height, typed)
  if (form.phone && !takesSms(form.phone)) return { problem: { field: 'phone', text: '请输入正确的手机号' } }
  // Both branches end with two decimals: 58 becomes "58.00", and 125 converted to 62.5 becomes
  // "62.50".
  const weight = (converted ? weightKg : typed).toFixed(2)
  return { values: { ...form, height: String(height), weight } }
}
