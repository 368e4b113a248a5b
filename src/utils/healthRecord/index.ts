// What runs at the app's start imports the single modules instead: the rest then loads with the page that needs it.
import * as basicInfo from './basicInfo'
import * as checkins from './checkins'
import * as conditions from './conditions'
import { _getMemberSuffix, _getOpenid, setHealthRecordContext } from './context'
import * as fitnessSnapshots from './fitnessSnapshots'
import * as fitnessSummary from './fitnessSummary'
import * as goals from './goals'
import * as healthProfile from './healthProfile'
import * as points from './points'
import * as record from './record'

export * from './basicInfo'
export * from './checkins'
export * from './conditions'
export { _getMemberSuffix, _getOpenid, setHealthRecordContext, type HealthRecordContext } from './context'
export * from './fitnessSnapshots'
export * from './fitnessSummary'
export * from './goals'
export * from './healthProfile'
export * from './points'
export * from './record'
export type * from './types'

/** All functions of this module, for callers that take one by its name. */
export const healthRecord = {
  ...record,
  ...basicInfo,
  ...checkins,
  ...goals,
  ...points,
  ...conditions,
  ...healthProfile,
  ...fitnessSummary,
  ...fitnessSnapshots,
  _getMemberSuffix,
  _getOpenid,
  setHealthRecordContext,
}
