import { readItem, removeItem, writeItem } from '@/kit/storage'
import { parseDate } from '@/lib/dates'
import { textOf } from '@/lib/json'
import { authApi, type UserProfile } from '@/services/account'
import { fetchBasicInfo, localNames, profileFields } from '@/services/basicInfo'
import { refetchIfChanged, trackChange } from '@/services/changes'
import { fetchRows } from '@/services/checkins/rows'
import type { ArchiveBasicInfo } from '@/services/healthArchive'
import { apiClient, replyData, type Reply } from '@/services/http'
import type { BasicInfo } from '@/utils/healthRecord'
import { getHealthRecordByKey } from '@/utils/healthRecord/record'
import { currentOpenid } from '@/utils/identity'
import { givenName } from '@/utils/profile'

const pendingKey = (openid: string) => `basic_info_owed_${openid}`

/** The fields that the person has saved and the server hasn't accepted yet. */
interface Pending {
  fields: (keyof BasicInfo)[]
  savedAt: number
}

const readPending = (openid: string) => readItem(pendingKey(openid)) as Pending | undefined

/** While this is true, the local copy is newer than the server's. */
export const hasPendingBasicInfo = () => readPending(currentOpenid()) !== undefined

export function markBasicInfoPending(fields: Pending['fields']): void {
  const openid = currentOpenid()
  const earlier = readPending(openid)?.fields ?? []
  const pending: Pending = { fields: [...new Set([...earlier, ...fields])], savedAt: Date.now() }
  writeItem(pendingKey(openid), pending)
}

/** Returns the server's data, or undefined while local changes are pending, which it would overwrite. */
export async function fetchUnlessPending<T extends object>(request: () => Reply<T>): Promise<T | undefined> {
  const data = replyData(await refetchIfChanged(request))
  return hasPendingBasicInfo() ? undefined : data
}

let lastUpload: Promise<unknown> = Promise.resolve()

/** Uploads the pending changes, after any earlier upload has ended. Returns whether the server accepted all of them. */
export function sendBasicInfo(): Promise<boolean> {
  const sent = lastUpload.then(send)
  lastUpload = sent
  return trackChange(sent)
}

async function send(): Promise<boolean> {
  const openid = currentOpenid()
  const pending = readPending(openid)
  // An earlier call has sent them, or somebody else is signed in by now.
  if (!pending) return true
  const latest = await latestValues(openid, pending)
  if (!latest || currentOpenid() !== openid) return false
  // Sent in parallel: otherwise somebody else could sign in between them and get the second one in their record.
  const replies = await Promise.all([
    authApi.updateUserProfile({ openid, ...latest.profile }),
    apiClient.post('/health-record/basic-info/save', latest.row, { silent: true }),
  ])
  const isAccepted = replies.every(reply => reply?.code === 0)
  if (!isAccepted) console.warn('[basic-info] 同步用户信息到后端失败:', ...replies.map(reply => reply?.code))
  // Changes that were saved during the upload stay pending.
  if (isAccepted && readPending(openid)?.savedAt === pending.savedAt) removeItem(pendingKey(openid))
  return isAccepted
}

/**
 * The server replaces all fields at once. Fields that weren't edited on this device may be newer on the server, so they
 * are fetched and sent back unchanged. Returns undefined when they can't be fetched.
 */
async function latestValues(openid: string, { fields }: Pending) {
  const [profile, row, weighings] = await Promise.all([
    apiClient.get<UserProfile>(`/user/${openid}`, { silent: true }).then(replyData),
    fetchBasicInfo().then(replyData),
    fields.includes('weight') ? fetchRows('weight', 1) : [],
  ])
  if (!profile || !row || !weighings) return undefined
  const basic = getHealthRecordByKey(openid).basicInfo ?? {}
  const hasNewerWeighing = weighings.some(({ uploadTime }) => Number(parseDate(uploadTime)) > (basic.typedAt ?? 0))
  const typed = new Set(fields.filter(field => field !== 'weight' || !hasNewerWeighing))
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
  const values: ArchiveBasicInfo = Object.fromEntries(
    columns.map(([column, field]) => [column, (typed.has(field) ? basic[field] : row[column]) || null]),
  )
  return { ...values, birthday_type: values.birthday_type || '公历' }
}
