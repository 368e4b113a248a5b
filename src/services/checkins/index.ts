// The check-in API for pages. The other files of this folder are for the sync and the start-up.
export { fetchCheckins, readCheckins, readSteps, syncCheckins, withServerRows } from './read'
export { amendCheckin, recordCheckin, recordSteps, recordWater } from './record'
export { removeCheckin, removeCheckinsInRange, type DeleteRange } from './remove'

export { completeCheckin } from './api'
export { cupMl, hubPoopColorId, readDay, wholeCups } from './device'
export { checkinKinds, type CheckinKind, type HubTab, type ListKind } from './kinds'
export { bestKnownClock, formattedTime } from './times'
export type * from './types'
