/*
 * Keeps a short history of fitness ages inside the health record. Both ways of taking a snapshot
 * read the record, derive the profile from it and pass the two to `saveSnapshot`, which changes
 * that same record object, writes it back whole and then uploads the new entry.
 */
import type { FitnessAgeEntry } from '@/health/fitnessAge/types'
import { profileOf } from '@/health/profile/profile'
import type { HealthProfile } from '@/health/profile/types'
import type { HealthRecord } from '@/health/record'
import { writeItem } from '@/kit/storage'
import { dayInMs, todayText } from '@/lib/dates'
import { saveAssessment } from '@/services/assessments'
import { _getOpenid } from './context'
import { _getRecordKey, getHealthRecord } from './record'

const weekInMs = 7 * dayInMs
const maxSnapshots = 24

export const getFitnessAgeHistory = (): FitnessAgeEntry[] => getHealthRecord().fitnessAgeHistory ?? []

/** Milliseconds; 0 before the first snapshot. */
export const getLastFitnessAgeUpdate = (): number => getHealthRecord().lastFitnessAgeUpdate ?? 0

/** Takes at most one snapshot a week. Returns whether it took one. */
export function checkAndUpdateFitnessAge(): boolean {
  try {
    const record = getHealthRecord()
    const last = record.lastFitnessAgeUpdate
    // Without an earlier snapshot there is no wait. A triggered snapshot sets this time too, so it
    // restarts the week.
    if (last && Date.now() - last < weekInMs) return false
    const profile = profileOf(record)
    // The time of the last update stays as it was, so the next call tries again.
    if (!profile.fitnessAge) return false
    saveSnapshot(record, profile)
    return true
  } catch (error) {
    console.error('[healthRecord] 更新健康年龄失败:', error)
    return false
  }
}

/** Takes a snapshot now, whatever is known. */
export function triggerFitnessAgeUpdate(): boolean {
  try {
    const record = getHealthRecord()
    saveSnapshot(record, profileOf(record))
    return true
  } catch (error) {
    console.error('[healthRecord] 触发健康年龄更新失败:', error)
    return false
  }
}

/** Keeps only the latest snapshot of each day. */
function saveSnapshot(record: HealthRecord, profile: HealthProfile): void {
  const snapshot: FitnessAgeEntry = {
    date: todayText(),
    timestamp: Date.now(),
    fitnessAge: profile.fitnessAge,
    deviation: profile.fitnessAgeDeviation,
    dims: profile.fitnessAgeDims,
    actualAge: profile.age,
  }
  // A second snapshot on 2024-05-08 replaces the first and leaves 2024-05-01 alone.
  const others = (record.fitnessAgeHistory ?? []).filter(({ date }) => date !== snapshot.date)
  record.fitnessAgeHistory = [snapshot, ...others].slice(0, maxSnapshots)
  record.lastFitnessAgeUpdate = snapshot.timestamp
  writeItem(_getRecordKey(), record)
  // Comes after the write: if that throws, nothing is sent. The upload isn't awaited, so callers'
  // results don't depend on it.
  void saveAssessment(_getOpenid(), 'health_age', snapshot)
}
