import type { HealthRecord } from '@/health/record'
import { writeItem } from '@/kit/storage'
import { dayOf } from '@/lib/dates'
import { isObject } from '@/lib/json'
import { isSameValue } from '@/lib/numbers'
import { shareInFlight } from '@/lib/shareInFlight'
import { refetchIfChanged } from '@/services/changes'
import { listsWithCurrentValue, mergeArchive, removeMissingFromArchive } from '@/services/checkins/archive'
import { fetchHealthArchive, type ServerArchive } from '@/services/healthArchive'
import { hasNewer, takeCurrent } from '@/services/healthArchive/current'
import { readPerson, summaryOf, takeBasicInfo, userInfoOf } from '@/services/healthArchive/person'
import { replyData } from '@/services/http'
import { hasPendingBasicInfo, sendBasicInfo } from '@/services/pendingBasicInfo'
import { useUserStore } from '@/stores/user'
import { _getOpenid } from '@/utils/healthRecord/context'
import { getHealthRecordByKey, recordKeyOf } from '@/utils/healthRecord/record'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { storage } from '@/utils/storage'

const cacheKey = 'health_archive_full_v1'
const freshFor = 30_000

/** The last archive and its owner. It is never returned to anyone else. */
interface Cache {
  openid: string
  archive: ServerArchive
  /** Milliseconds; 0 for a copy of an earlier run. */
  arrivedAt: number
}

let cache: Cache | null = null

const signedInOpenid = () => useUserStore().openid || currentOpenid()

function storedCache(openid: string): Cache | null {
  const stored = storage.getJSON(cacheKey)
  if (!isObject(stored) || stored.openid !== openid || !isObject(stored.archive)) return null
  return { openid, archive: stored.archive, arrivedAt: 0 }
}

export function getCachedHealthArchive(): ServerArchive | null {
  const openid = signedInOpenid()
  if (isGuestOpenid(openid)) return null
  if (cache?.openid !== openid) cache = storedCache(openid)
  return cache?.archive ?? null
}

/**
 * Downloads and merges the signed-in person's archive. Returns it, or the cached one.
 * It never fails, and asks the server at most once in half a minute unless forced.
 */
export async function syncHealthArchive(force = false): Promise<ServerArchive | null> {
  const openid = signedInOpenid()
  const token = useUserStore().token || storage.get('token')
  if (!token || isGuestOpenid(openid)) return getCachedHealthArchive()
  // A page that opens while a forced sync runs must wait for it, and not take the older archive.
  if (force && cache) cache.arrivedAt = 0
  if (cache?.openid === openid && Date.now() - cache.arrivedAt < freshFor) return cache.archive
  return shareInFlight(`health archive of ${openid}`, () => fetchFor(openid))
}

async function fetchFor(openid: string): Promise<ServerArchive | null> {
  // Another window may have signed in somebody else: then the response is theirs.
  const isSamePerson = () => signedInOpenid() === openid && currentOpenid() === openid
  const requestedAt = Date.now()
  try {
    if (hasPendingBasicInfo()) await sendBasicInfo()
    const archive = await refetchIfChanged(fetchAndRemoveDeleted)
    if (!isSamePerson()) return null
    if (!archive) return getCachedHealthArchive()
    cache = { openid, archive, arrivedAt: Date.now() }
    storage.setJSON(cacheKey, { openid, archive })
    hydrateFromArchive(archive, requestedAt)
    return archive
  } catch (error) {
    console.warn('[healthArchiveSync] 拉取失败:', error)
    return isSamePerson() ? getCachedHealthArchive() : null
  }
}

async function fetchAndRemoveDeleted(): Promise<ServerArchive | undefined> {
  const archive = replyData(await fetchHealthArchive())
  if (archive) await removeMissingFromArchive(archive)
  return archive
}

/** Writes an archive into the signed-in person's record, lists and profile. */
export function hydrateFromArchive(archive: ServerArchive, requestedAt = Date.now()): void {
  if (!isObject(archive)) return
  try {
    const openid = _getOpenid()
    const record = getHealthRecordByKey(openid)
    takeArchive(record, withoutOldWeighing(record, archive), requestedAt)
    writeItem(recordKeyOf(openid), record)
  } catch (error) {
    console.warn('[healthArchiveSync] hydrate 失败:', error)
  }
}

/** A weight typed into the basic information stays until there is a newer weighing. */
function withoutOldWeighing({ basicInfo, checkinData }: HealthRecord, archive: ServerArchive): ServerArchive {
  const known = checkinData?.weight
  const { weight, weightMeasureTime } = archive.current ?? {}
  const isKnown = isSameValue(known?.weight, weight) && known?.date === dayOf(weightMeasureTime)
  if (!isKnown || (basicInfo?.typedAt ?? 0) <= (known?.updateTime ?? 0)) return archive
  return { ...archive, current: { ...archive.current, height: null, weight: null, bmi: null } }
}

function takeArchive(record: HealthRecord, archive: ServerArchive, requestedAt: number): void {
  const person = readPerson(archive)
  try {
    mergeArchive(record, archive, requestedAt, person.height)
  } catch (error) {
    console.warn('[healthArchiveSync] 打卡缓存回填失败:', error)
  }
  const isOutdatedPerson = hasPendingBasicInfo()
  const upToDate = listsWithCurrentValue.filter(
    list => !(isOutdatedPerson && list === 'weight') && !hasNewer(record, list, archive),
  )
  if (!upToDate.includes('weight')) delete person.weight
  const userInfo = userInfoOf(isOutdatedPerson ? {} : person, archive)
  if (Object.keys(userInfo).length) useUserStore().setUserInfo(userInfo)
  if (!isOutdatedPerson) takeBasicInfo(record, person, archive)
  for (const list of upToDate) takeCurrent(record, list, archive)
  record._serverArchive = summaryOf(archive)
}
