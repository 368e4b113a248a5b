/*
 * Reads and changes the basic info inside the current health record. The getters all go through
 * getBasicInfo, while an update rebuilds the record around the merged fields and saves it whole.
 */
import { calcBmi } from '@/health/body/bmi'
import { ageOf, genderOf } from '@/health/profile/person'
import type { BasicInfo } from '@/health/record'
import { derivedFromItem } from '@/kit/storage'
import { isObject, textOf } from '@/lib/json'
import { numberOf, toNumberOrNull } from '@/lib/numbers'
import { givenName } from '../profile'
import { context } from './context'
import { _getRecordKey, getHealthRecord, refreshBmi, saveHealthRecord } from './record'

const storedBasicInfo = derivedFromItem(() => getHealthRecord().basicInfo)

/**
 * The key is asked for at each call, so the info follows a change of person. The spread hands out
 * a copy that callers may change, and an empty object when nothing is stored.
 */
export const getBasicInfo = (): BasicInfo => ({ ...storedBasicInfo(_getRecordKey()) })

export function updateBasicInfo(fields: BasicInfo): boolean {
  const record = getHealthRecord()
  // Given fields win and the others stay. The BMI is refreshed on this new object before saving,
  // so that it matches a changed height or weight.
  const basicInfo = { ...record.basicInfo, ...fields }
  refreshBmi(basicInfo)
  return saveHealthRecord({ ...record, basicInfo })
}

export const getUserAge = (): number | null => ageOf(getBasicInfo())
export const getUserGender = (): string => genderOf(getBasicInfo())
export const getUserName = (): string => textOf(getBasicInfo().name)
export const getUserPhone = (): string => textOf(getBasicInfo().phone)
/**
 * An unknown height or a 0 becomes 170, as the weight below becomes 65; an unknown waist stays 0.
 */
export const getUserHeight = (): number => toNumberOrNull(getBasicInfo().height) || 170
export const getUserWeight = (): number => toNumberOrNull(getBasicInfo().weight) || 65
export const getUserWaist = (): number => numberOf(getBasicInfo().waist)

export function getUserBMI(): number | null {
  // Takes the stored fields rather than the getters above, whose defaults would yield a BMI for a
  // person who gave no measurements.
  const { height, weight } = getBasicInfo()
  return calcBmi(height, weight).bmi
}

/** Empty when the person has given no name. */
export const getDisplayName = (): string => getUserName() || givenName(nameOfUserInfo())

/**
 * The first filled name counts. A callback that throws is treated like a user without a name.
 */
function nameOfUserInfo(): unknown {
  try {
    const user = context.getUserInfo()
    return isObject(user) && (user.name || user.nickName || user.nickname)
  } catch {
    return undefined
  }
}
