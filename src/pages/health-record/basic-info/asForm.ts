import { parseDate, toDateText } from '@/lib/dates'
import { textOf } from '@/lib/json'
import { formatFixed2, numberOf } from '@/lib/numbers'
import type { UserInfo } from '@/services/account'
import type { BasicInfo } from '@/utils/healthRecord'
import { genderWord, givenName } from '@/utils/profile'
import { emptyForm, type BasicInfoForm, type FieldName } from './fields.content'

const positive = (value: unknown) => (numberOf(value) > 0 ? textOf(value) : '')

/** The account's values, used for the fields that are empty in the health record. */
const accountFields = (account: UserInfo): Partial<BasicInfoForm> => ({
  name: givenName(account.nickName) || givenName(account.name),
  gender: genderWord(account.gender),
  birthday: textOf(account.birthday),
  height: positive(account.height),
  weight: positive(account.weight),
  waist: positive(account.waist),
  phone: textOf(account.phone),
})

/** The basic information as a form shows it, whichever page of the app or the server it came from. */
export function asForm(basic: BasicInfo, account: UserInfo): BasicInfoForm {
  const known = accountFields(account)
  // An emptied waist stays empty.
  if (basic.waist === '') delete known.waist
  const answers = (Object.keys(emptyForm) as FieldName[]).map(
    name => [name, textOf(basic[name]) || known[name] || emptyForm[name]] as const,
  )
  const form = Object.fromEntries(answers) as BasicInfoForm
  return {
    ...form,
    birthday: parseDate(form.birthday) ? toDateText(form.birthday) : form.birthday,
    weight: numberOf(form.weight) > 0 ? formatFixed2(form.weight) : form.weight,
  }
}
