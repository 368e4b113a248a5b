import { writeItem } from '@/kit/storage'
import { saveAssessment } from '@/services/assessments'
import { todayText } from '@/lib/dates'
import { _getOpenid } from './context'
import { profileOf } from './healthProfile'
import { _getRecordKey, getHealthRecord } from './record'
import type { FitnessAgeEntry, HealthProfile, HealthRecord } from './types'

const weekInMs = 7 * 86_400_000
const mostSnapshots = 24

export const getFitnessAgeHistory = (): FitnessAgeEntry[] => getHealthRecord().fitnessAgeHistory ?? []

/** Milliseconds; 0 before the first snapshot. */
export const getLastFitnessAgeUpdate = (): number => getHealthRecord().lastFitnessAgeUpdate ?? 0

/** Takes a snapshot a week, and tells whether it was time. */
export function checkAndUpdateFitnessAge(): boolean {
  try {
    const record = getHealthRecord()
    const last = record.lastFitnessAgeUpdate
    if (last && Date.now() - last < weekInMs) return false
    const profile = profileOf(record)
    if (!profile.fitnessAge) return false
    keepSnapshot(record, profile)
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
    keepSnapshot(record, profileOf(record))
    return true
  } catch (error) {
    console.error('[healthRecord] 触发健康年龄更新失败:', error)
    return false
  }
}

/** Of one day the latest snapshot stays. */
function keepSnapshot(record: HealthRecord, profile: HealthProfile): void {
  const snapshot: FitnessAgeEntry = {
    date: todayText(),
    timestamp: Date.now(),
    fitnessAge: profile.fitnessAge,
    deviation: profile.fitnessAgeDeviation,
    dims: profile.fitnessAgeDims,
    actualAge: profile.age,
  }
  const others = (record.fitnessAgeHistory ?? []).filter(({ date }) => date !== snapshot.date)
  record.fitnessAgeHistory = [snapshot, ...others].slice(0, mostSnapshots)
  record.lastFitnessAgeUpdate = snapshot.timestamp
  writeItem(_getRecordKey(), record)
  void saveAssessment(_getOpenid(), 'health_age', snapshot)
}
