import { confirmWeightUnit, normalizeHeightCm, normalizeWeightKg } from '@/utils/body'
import { toDateText } from '@/utils/dates'
import { takesSms } from '@/utils/phone'
import { genderOptions, type BasicInfoForm, type FieldName } from './fields.content'

/** Why a form can't be saved, and the field to look at. */
export interface Problem {
  field: FieldName
  text: string
}

type Rule = [field: FieldName, isWrong: (form: BasicInfoForm) => boolean, text: string]

const hasDay = (birthday: string) => /^\d{4}-\d{2}-\d{2}$/.test(birthday)

function isBirthday(day: string): boolean {
  const date = new Date(`${day}T00:00`)
  return toDateText(date) === day && date.getFullYear() >= 1900 && date <= new Date()
}

const rules: Rule[] = [
  ['name', ({ name }) => !name, '请输入姓名'],
  ['gender', ({ gender }) => !genderOptions.includes(gender), '请选择性别'],
  ['birthday', ({ birthday }) => !hasDay(birthday), '请输入完整的出生日期'],
  ['birthday', ({ birthday }) => !isBirthday(birthday), '请输入有效的出生日期'],
  ['height', ({ height }) => !height, '请输入身高'],
  ['weight', ({ weight }) => !weight, '请输入体重'],
  ['height', ({ height }) => !normalizeHeightCm(height), '身高请输入50-250cm'],
  ['weight', ({ weight }) => !normalizeWeightKg(weight), '体重请输入20-300kg'],
]
const lastRules: Rule[] = [['phone', ({ phone }) => phone !== '' && !takesSms(phone), '请输入正确的手机号']]

function findProblem(form: BasicInfoForm, checks: Rule[]): Problem | undefined {
  const broken = checks.find(([, isWrong]) => isWrong(form))
  return broken && { field: broken[0], text: broken[2] }
}

/** What to save, with the height in centimetres and the weight in kilograms, or what is wrong. */
type Checked = { values: BasicInfoForm; problem?: undefined } | { values?: undefined; problem: Problem }

export async function checkForm(form: BasicInfoForm): Promise<Checked> {
  const problem = findProblem(form, rules)
  if (problem) return { problem }
  const height = normalizeHeightCm(form.height)
  const typed = Number(form.weight)
  const { weightKg, converted } = await confirmWeightUnit(height, typed)
  const weight = (converted ? weightKg : typed).toFixed(2)
  const lastProblem = findProblem(form, lastRules)
  return lastProblem ? { problem: lastProblem } : { values: { ...form, height: String(height), weight } }
}
