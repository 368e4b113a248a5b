// Start-up code and the home tab import the single modules instead, to keep the first download small.
import { summarizeFitnessAge } from '@/health/fitnessAge/summary'
import { deriveHealthConditions } from '@/health/profile/conditions'
import { buildHealthProfile } from '@/health/profile/profile'
import * as checkins from '@/services/checkins/history'
import * as basicInfo from './basicInfo'
import { _getMemberSuffix, _getOpenid, setHealthRecordContext } from './context'
import * as fitnessSnapshots from './fitnessSnapshots'
import * as goals from './goals'
import { getUserHealthProfile } from './healthProfile'
import * as points from './points'
import * as record from './record'

export * from './basicInfo'
export { _getMemberSuffix, _getOpenid, setHealthRecordContext, type HealthRecordContext } from './context'
export * from './fitnessSnapshots'
export * from './goals'
export * from './points'
export * from './record'
export { buildHealthProfile, deriveHealthConditions, getUserHealthProfile, summarizeFitnessAge }
export type * from '@/health/fitnessAge/types'
export type * from '@/health/profile/types'
export type * from '@/health/record'

/** All functions of this module, for callers that look one up by name. */
export const healthRecord = {
  ...record,
  ...basicInfo,
  ...checkins,
  ...goals,
  ...points,
  ...fitnessSnapshots,
  buildHealthProfile,
  deriveHealthConditions,
  getUserHealthProfile,
  summarizeFitnessAge,
  _getMemberSuffix,
  _getOpenid,
  setHealthRecordContext,
}
