import { writeItem } from '@/kit/storage'
import { askUndisturbed } from '@/services/changes'
import { entriesOfRows } from '@/services/checkinRows'
import { forgetDeletedElsewhere } from '@/services/deletedElsewhere'
import { fetchHealthArchive, type ServerArchive } from '@/services/healthArchive'
import { mergeCheckins } from '@/services/healthArchive/checkins'
import { dayOf } from '@/services/healthArchive/columns'
import { currentKinds, hasNewer, takeCurrent } from '@/services/healthArchive/current'
import { readPerson, summaryOf, takeBasicInfo, userInfoOf } from '@/services/healthArchive/person'
import { readArchive, rowsOf } from '@/services/healthArchive/rows'
import { mergeTodaysSteps, mergeTodaysWater } from '@/services/healthArchive/today'
import { replyData } from '@/services/http'
import { hasPendingBasicInfo, sendBasicInfo } from '@/services/pendingBasicInfo'
import { useUserStore } from '@/stores/user'
import { isSameValue } from '@/lib/numbers'
import { _getOpenid } from '@/utils/healthRecord/context'
import { saidSince } from '@/utils/healthRecord/pendingUploads'
import { getHealthRecord, getHealthRecordByKey } from '@/utils/healthRecord/record'
import type { HealthRecord } from '@/health/record'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { isObject } from '@/lib/json'
import { shareInFlight } from '@/lib/shareInFlight'
import { storage } from '@/utils/storage'

export { mergeDietDays } from '@/services/healthArchive/diet'
export { mergeCheckinRows } from '@/services/healthArchive/merge'
export { isPlausibleWeight, mergeScaleAndWeightRecords } from '@/services/healthArchive/weight'

const cacheKey = 'health_archive_full_v1'
const freshFor = 30_000

/** The last archive and whose it is: for anyone else there is none. */
interface Copy {
  openid: string
  archive: ServerArchive
  /** Milliseconds; 0 for a copy of an earlier run. */
  arrivedAt: number
}

let memo: Copy | null = null

const signedInOpenid = () => useUserStore().openid || currentOpenid()

function storedCopy(openid: string): Copy | null {
  const stored = storage.getJSON(cacheKey)
  if (!isObject(stored) || stored.openid !== openid || !isObject(stored.archive)) return null
  return { openid, archive: stored.archive, arrivedAt: 0 }
}

export function getCachedHealthArchive(): ServerArchive | null {
  const openid = signedInOpenid()
  if (isGuestOpenid(openid)) return null
  if (memo?.openid !== openid) memo = storedCopy(openid)
  return memo?.archive ?? null
}

/**
 * Brings the server's archive of the signed-in person onto the phone and yields it, or the last known one.
 * It never fails, and asks the server at most once in half a minute unless forced.
 */
export async function syncHealthArchive(force = false): Promise<ServerArchive | null> {
  const openid = signedInOpenid()
  const token = useUserStore().token || storage.get('token')
  if (!token || isGuestOpenid(openid)) return getCachedHealthArchive()
  if (!force && memo?.openid === openid && Date.now() - memo.arrivedAt < freshFor) return memo.archive
  return shareInFlight(`health archive of ${openid}`, () => fetchFor(openid))
}

async function fetchFor(openid: string): Promise<ServerArchive | null> {
  // Another window may have signed in somebody else: then the answer is theirs.
  const isSamePerson = () => signedInOpenid() === openid && currentOpenid() === openid
  const askedAt = Date.now()
  try {
    if (hasPendingBasicInfo()) await sendBasicInfo()
    const archive = await askUndisturbed(fetchAndForgetDeleted)
    if (!isSamePerson()) return null
    if (!archive) return getCachedHealthArchive()
    memo = { openid, archive, arrivedAt: Date.now() }
    storage.setJSON(cacheKey, { openid, archive })
    hydrateFromArchive(archive, askedAt)
    return archive
  } catch (error) {
    console.warn('[healthArchiveSync] 拉取失败:', error)
    return isSamePerson() ? getCachedHealthArchive() : null
  }
}

const readingLists = [
  ['blood-pressure', 'bloodPressure'],
  ['blood-sugar', 'bloodSugar'],
  ['blood-lipid', 'bloodLipid'],
] as const

/** A merge only adds, so the readings that another phone has deleted go before it. */
async function fetchAndForgetDeleted(): Promise<ServerArchive | undefined> {
  const archive = replyData(await fetchHealthArchive())
  if (!archive) return undefined
  const record = getHealthRecord()
  await Promise.all(
    readingLists.map(([list, kind]) =>
      forgetDeletedElsewhere(list, entriesOfRows(list, rowsOf(archive, kind)), record),
    ),
  )
  return archive
}

/** Writes an archive into the signed-in person's record, lists and profile. */
export function hydrateFromArchive(archive: ServerArchive, askedAt = Date.now()): void {
  if (!isObject(archive)) return
  try {
    const openid = _getOpenid()
    const record = getHealthRecordByKey(openid)
    takeArchive(record, withoutOldWeighing(record, archive), saidSince(askedAt))
    writeItem(`health_record_${openid}`, record)
  } catch (error) {
    console.warn('[healthArchiveSync] hydrate 失败:', error)
  }
}

/** What the person has typed into their basic information holds until there is a newer weighing. */
function withoutOldWeighing({ basicInfo, checkinData }: HealthRecord, archive: ServerArchive): ServerArchive {
  const known = checkinData?.weight
  const { weight, weightMeasureTime } = archive.current ?? {}
  const isKnown = isSameValue(known?.weight, weight) && known?.date === dayOf(weightMeasureTime)
  if (!isKnown || (basicInfo?.typedAt ?? 0) <= (known?.updateTime ?? 0)) return archive
  return { ...archive, current: { ...archive.current, height: null, weight: null, bmi: null } }
}

function takeArchive(record: HealthRecord, archive: ServerArchive, isOutdated: ReturnType<typeof saidSince>): void {
  const person = readPerson(archive)
  const rows = readArchive(archive, isOutdated)
  try {
    mergeCheckins(record, rows, person.height)
    mergeTodaysWater(rows.get('water'))
    mergeTodaysSteps(archive)
  } catch (error) {
    console.warn('[healthArchiveSync] 打卡缓存回填失败:', error)
  }
  const isOutdatedPerson = hasPendingBasicInfo()
  const outdated = currentKinds.filter(
    kind => (isOutdatedPerson && kind === 'weight') || hasNewer(record, kind, archive, rows.get(kind) ?? []),
  )
  if (outdated.includes('weight')) delete person.weight
  const userInfo = userInfoOf(isOutdatedPerson ? {} : person, archive)
  if (Object.keys(userInfo).length) useUserStore().setUserInfo(userInfo)
  if (!isOutdatedPerson) takeBasicInfo(record, person, archive)
  for (const kind of currentKinds) if (!outdated.includes(kind)) takeCurrent(record, kind, archive)
  record._serverArchive = summaryOf(archive)
}
