import * as basicInfo from './basicInfo'
import * as checkins from './checkins'
import { _getMemberSuffix, _getOpenid, setHealthRecordContext } from './context'
import * as goals from './goals'
import * as record from './record'

export * from './basicInfo'
export * from './checkins'
export { _getMemberSuffix, _getOpenid, setHealthRecordContext, type HealthRecordContext } from './context'
export * from './goals'
export * from './record'
export type * from './types'

/** All functions of this module, for callers that take one by its name. */
export const healthRecord = {
  ...record,
  ...basicInfo,
  ...checkins,
  ...goals,
  _getMemberSuffix,
  _getOpenid,
  setHealthRecordContext,
}
