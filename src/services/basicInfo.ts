import { readItem, removeItem, writeItem } from '@/kit/storage'
import { authApi, type UserProfile } from '@/services/account'
import { askUndisturbed, noteChange } from '@/services/changes'
import type { ArchiveBasicInfo } from '@/services/healthArchive'
import { apiClient, replyData, type Reply } from '@/services/http'
import type { BasicInfo } from '@/utils/healthRecord'
import { getHealthRecordByKey } from '@/utils/healthRecord/record'
import { currentOpenid } from '@/utils/identity'
import { textOf } from '@/utils/json'
import { genderWord, givenName } from '@/utils/profile'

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
    .filter(([, value]) => textOf(value) !== '')
  return Object.fromEntries(filled)
}

/** What the server's profile says, under the names of the health record. */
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

const owedKey = (openid: string) => `basic_info_owed_${openid}`

/** The answers that the person has given and the server hasn't taken yet. */
interface Owed {
  fields: (keyof BasicInfo)[]
  savedAt: number
}

const readOwed = (openid: string) => readItem(owedKey(openid)) as Owed | undefined

/** Until the server has taken what the person has saved, the phone's copy counts. */
export const owesBasicInfo = () => readOwed(currentOpenid()) !== undefined

export function oweBasicInfo(fields: Owed['fields']): void {
  const openid = currentOpenid()
  const earlier = readOwed(openid)?.fields ?? []
  writeItem(owedKey(openid), { fields: [...new Set([...earlier, ...fields])], savedAt: Date.now() } satisfies Owed)
}

/** What the server knows of the person; nothing while the phone has something newer that the server hasn't taken. */
export async function askUnlessOwed<T extends object>(ask: () => Reply<T>): Promise<T | undefined> {
  const data = replyData(await askUndisturbed(ask))
  return owesBasicInfo() ? undefined : data
}

let last: Promise<unknown> = Promise.resolve()

/** Tells the server what is owed, once it has heard what was saved before. Yields whether it has taken all of it. */
export function sendBasicInfo(): Promise<boolean> {
  const sent = last.then(send)
  last = sent
  return noteChange(sent)
}

async function send(): Promise<boolean> {
  const openid = currentOpenid()
  const owed = readOwed(openid)
  // An earlier call has told it, or somebody else is signed in by now.
  if (!owed) return true
  const basic = await latestAnswers(openid, owed)
  if (!basic || currentOpenid() !== openid) return false
  const { name, gender, birthday, height, weight, phone } = basic
  const rows = Object.entries(localNames).map(([column, field]) => [column, basic[field] || null])
  // Both begin at once: between two calls somebody else could sign in, and get the second one into their record.
  const replies = await Promise.all([
    authApi.updateUserProfile({ openid, name, gender, birthday, height, weight, phone }),
    saveBasicInfo({ ...Object.fromEntries(rows), birthday_type: basic.birthdayType || '公历' }),
  ])
  const isTaken = replies.every(reply => reply?.code === 0)
  if (!isTaken) console.warn('[basic-info] 同步用户信息到后端失败:', ...replies.map(reply => reply?.code))
  // What was saved meanwhile is still to be sent.
  if (isTaken && readOwed(openid)?.savedAt === owed.savedAt) removeItem(owedKey(openid))
  return isTaken
}

/**
 * The server takes all answers at once. Those that the person hasn't touched here may be newer there, or may never have
 * reached this phone. Yields nothing while the server doesn't tell them.
 */
async function latestAnswers(openid: string, { fields }: Owed): Promise<BasicInfo | undefined> {
  const [profile, row] = await Promise.all([
    apiClient.get<UserProfile>(`/user/${openid}`, { silent: true }).then(replyData),
    fetchBasicInfo().then(replyData),
  ])
  if (!profile || !row) return undefined
  const basic = getHealthRecordByKey(openid).basicInfo ?? {}
  const typed = Object.fromEntries(fields.map(field => [field, basic[field]]))
  return {
    ...basic,
    ...profileFields({ ...profile, name: givenName(profile.name) }),
    ...basicInfoFields(row),
    ...typed,
  }
}

const saveBasicInfo = (row: ArchiveBasicInfo): Reply<unknown> =>
  apiClient.post('/health-record/basic-info/save', row, { silent: true })
