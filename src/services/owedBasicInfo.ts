import { readItem, removeItem, writeItem } from '@/kit/storage'
import { authApi, type UserProfile } from '@/services/account'
import { fetchBasicInfo, localNames, profileFields } from '@/services/basicInfo'
import { askUndisturbed, noteChange } from '@/services/changes'
import { fetchCheckinRows } from '@/services/checkinRows'
import type { ArchiveBasicInfo } from '@/services/healthArchive'
import { apiClient, replyData, type Reply } from '@/services/http'
import { parseDate } from '@/lib/dates'
import type { BasicInfo } from '@/utils/healthRecord'
import { getHealthRecordByKey } from '@/utils/healthRecord/record'
import { currentOpenid } from '@/utils/identity'
import { textOf } from '@/lib/json'
import { givenName } from '@/utils/profile'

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
  const latest = await latestAnswers(openid, owed)
  if (!latest || currentOpenid() !== openid) return false
  // Both begin at once: between two calls somebody else could sign in, and get the second one into their record.
  const replies = await Promise.all([
    authApi.updateUserProfile({ openid, ...latest.profile }),
    apiClient.post('/health-record/basic-info/save', latest.row, { silent: true }),
  ])
  const isTaken = replies.every(reply => reply?.code === 0)
  if (!isTaken) console.warn('[basic-info] 同步用户信息到后端失败:', ...replies.map(reply => reply?.code))
  // What was saved meanwhile is still to be sent.
  if (isTaken && readOwed(openid)?.savedAt === owed.savedAt) removeItem(owedKey(openid))
  return isTaken
}

/**
 * The server takes all answers at once. Those that the person hasn't touched here may be newer there, or may never have
 * reached this phone: they go back as they are. Yields nothing while the server doesn't tell them.
 */
async function latestAnswers(openid: string, { fields }: Owed) {
  const [profile, row, weighings] = await Promise.all([
    apiClient.get<UserProfile>(`/user/${openid}`, { silent: true }).then(replyData),
    fetchBasicInfo().then(replyData),
    fields.includes('weight') ? fetchCheckinRows('weight', 1) : [],
  ])
  if (!profile || !row || !weighings) return undefined
  const basic = getHealthRecordByKey(openid).basicInfo ?? {}
  const isOutweighed = weighings.some(({ uploadTime }) => Number(parseDate(uploadTime)) > (basic.typedAt ?? 0))
  const typed = new Set(fields.filter(field => field !== 'weight' || !isOutweighed))
  return { profile: latestProfile(profile, basic, typed), row: latestRow(row, basic, typed) }
}

const inProfile = ['name', 'gender', 'birthday', 'height', 'weight', 'phone'] as const

function latestProfile(profile: UserProfile, basic: BasicInfo, typed: ReadonlySet<keyof BasicInfo>): UserProfile {
  const { name, phone } = profile
  const known: BasicInfo = { ...profileFields({ ...profile, name: givenName(name) }), phone: textOf(phone) }
  return Object.fromEntries(inProfile.map(field => [field, (!typed.has(field) && known[field]) || basic[field]]))
}

function latestRow(row: ArchiveBasicInfo, basic: BasicInfo, typed: ReadonlySet<keyof BasicInfo>): ArchiveBasicInfo {
  const columns = Object.entries(localNames) as [keyof ArchiveBasicInfo, keyof BasicInfo][]
  const answers: ArchiveBasicInfo = Object.fromEntries(
    columns.map(([column, field]) => [column, (typed.has(field) ? basic[field] : row[column]) || null]),
  )
  return { ...answers, birthday_type: answers.birthday_type || '公历' }
}
