import { textOf } from '@/lib/json'
import type { UserProfile } from '@/services/account'
import type { ArchiveBasicInfo } from '@/services/healthArchive'
import { apiClient } from '@/services/http'
import type { BasicInfo } from '@/utils/healthRecord'
import { genderWord } from '@/utils/profile'

/** The basic information of one's own record, or of a member's. */
export const fetchBasicInfo = (memberId?: number | string) =>
  apiClient.get<ArchiveBasicInfo>(
    `/health-record/basic-info${memberId ? `?memberId=${encodeURIComponent(memberId)}` : ''}`,
    { silent: true },
  )

export const localNames: Record<keyof ArchiveBasicInfo, keyof BasicInfo> = {
  blood_type: 'bloodType',
  smoking: 'smoking',
  drinking: 'drinking',
  marital_status: 'maritalStatus',
  occupation: 'occupation',
  education: 'education',
  exercise_habit: 'exerciseHabit',
  diet_habit: 'dietHabit',
  sleep_hours: 'sleepHours',
  birthday_type: 'birthdayType',
}

/** The row's non-empty values, under the field names of the health record. */
export function basicInfoFields(row: ArchiveBasicInfo): BasicInfo {
  const filled = Object.entries(localNames)
    .map(([column, name]) => [name, row[column as keyof ArchiveBasicInfo]] as const)
    .filter(([, value]) => textOf(value) !== '')
  return Object.fromEntries(filled)
}

/** The profile's non-empty values, under the field names of the health record. */
export function profileFields(profile: UserProfile): BasicInfo {
  const { name, birthday, height, weight } = profile
  const gender = genderWord(profile.gender)
  return {
    ...(name && { name }),
    ...(gender && { gender }),
    ...(birthday && { birthday }),
    ...(Number(height) > 0 && { height: String(Number(height)) }),
    ...(Number(weight) > 0 && { weight: String(Number(weight)) }),
  }
}
