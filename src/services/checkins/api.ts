import { trackChange } from '@/services/changes'
import type { VitalRows } from '@/services/healthArchive'
import { apiClient, type ListData } from '@/services/http'
import type { CheckinPath } from './kinds'

/** The server's rows of each path. Workouts and steps share one. */
export interface CheckinRows extends Pick<VitalRows, 'weight' | 'sleep' | 'exercise' | 'poop' | 'water' | 'diet'> {
  'blood-pressure': VitalRows['bloodPressure']
  'blood-sugar': VitalRows['bloodSugar']
  'blood-lipid': VitalRows['bloodLipid']
  'heart-rate': VitalRows['heartRate']
}

/** A daily task that is done; the server gives the points. */
export interface DailyTask {
  id: string
  name?: string
  points: number
  /** Of the water task: millilitres. */
  amount?: number
  /** Of the walk task. */
  steps?: number
}

const silent = { silent: true }

/** The server's rows of a kind, newest first. */
export const getCheckinList = <Path extends CheckinPath>(path: Path, page = 1, pageSize = 100) =>
  apiClient.get<ListData<CheckinRows[Path]>>(`/checkin/${path}/list?page=${page}&pageSize=${pageSize}`, silent)

export const addServerCheckin = (path: string, body: object, options: { idempotencyKey: string }) =>
  apiClient.post(`/checkin/${path}/add`, body, { ...silent, ...options })

export const deleteServerCheckin = (path: CheckinPath, id: number | string) =>
  trackChange(apiClient.post(`/checkin/${path}/delete/${id}`, {}, silent))

/** `memberId` is empty when the person has no family yet. */
export const completeCheckin = (openid: string, memberId: string, task: DailyTask) =>
  apiClient.post('/checkin/complete', { openid, memberId, task }, silent)
