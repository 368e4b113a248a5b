import { readItem, removeItem, writeItem } from '@/kit/storage'
import { authApi } from '@/services/account'
import { noteChange } from '@/services/changes'
import type { ArchiveBasicInfo } from '@/services/healthArchive'
import { apiClient, type Reply } from '@/services/http'
import type { BasicInfo } from '@/utils/healthRecord'
import { getBasicInfo } from '@/utils/healthRecord/basicInfo'
import { currentOpenid } from '@/utils/identity'

/** The basic information of one's own record, or of a member's. */
export const fetchBasicInfo = (memberId?: number | string) =>
  apiClient.get<ArchiveBasicInfo>(
    `/health-record/basic-info${memberId ? `?memberId=${encodeURIComponent(memberId)}` : ''}`,
    { silent: true },
  )

const localNames: Record<keyof ArchiveBasicInfo, keyof BasicInfo> = {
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

/** What the server filled in, under the names of the health record. */
export function basicInfoFields(row: ArchiveBasicInfo): BasicInfo {
  const filled = Object.entries(localNames)
    .map(([column, name]) => [name, row[column as keyof ArchiveBasicInfo]] as const)
    .filter(([, value]) => typeof value !== 'object' && String(value ?? '').trim() !== '')
  return Object.fromEntries(filled)
}

const owedKey = (openid: string) => `basic_info_owed_${openid}`

/** The person has saved something that the server hasn't taken yet: until then the phone's copy counts. */
export const owesBasicInfo = () => readItem(owedKey(currentOpenid())) !== undefined

export const oweBasicInfo = () => writeItem(owedKey(currentOpenid()), Date.now())

let last: Promise<unknown> = Promise.resolve()

/** Tells the server what the phone has, once it has heard what was saved before. Yields whether it has taken all of it. */
export function sendBasicInfo(): Promise<boolean> {
  const sent = last.then(send)
  last = sent
  return noteChange(sent)
}

async function send(): Promise<boolean> {
  const openid = currentOpenid()
  const savedAt = readItem(owedKey(openid))
  const basic = getBasicInfo()
  const { name, gender, birthday, height, weight, phone } = basic
  const profile = { openid: openid || 'guest', name, gender, birthday, height, weight, phone }
  const answers = Object.entries(localNames).map(([column, field]) => [column, basic[field] || null])
  const replies = [
    await authApi.updateUserProfile(profile),
    await saveBasicInfo({ ...Object.fromEntries(answers), birthday_type: basic.birthdayType || '公历' }),
  ]
  const isTaken = replies.every(reply => reply?.code === 0)
  if (!isTaken) console.warn('[basic-info] 同步用户信息到后端失败:', ...replies.map(reply => reply?.code))
  // What was saved meanwhile is still to be sent.
  if (isTaken && readItem(owedKey(openid)) === savedAt) removeItem(owedKey(openid))
  return isTaken
}

const saveBasicInfo = (row: ArchiveBasicInfo): Reply<unknown> =>
  apiClient.post('/health-record/basic-info/save', row, { silent: true })
