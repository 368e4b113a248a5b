import { noteChange } from '@/services/changes'
import type {
  BloodLipidRow,
  BloodPressureRow,
  BloodSugarRow,
  DietRow,
  ExerciseRow,
  HeartRateRow,
  PoopRow,
  SleepRow,
  WaterRow,
  WeightRow,
} from '@/services/healthArchive'
import { apiClient } from '@/services/http'
import type { CheckinPath } from '@/utils/healthRecord/checkinKinds'

/** The server's rows of each path. Workouts and steps share one. */
interface CheckinRows extends Record<CheckinPath, object> {
  'blood-pressure': BloodPressureRow
  'blood-sugar': BloodSugarRow
  'blood-lipid': BloodLipidRow
  'heart-rate': HeartRateRow
  weight: WeightRow
  sleep: SleepRow
  exercise: ExerciseRow
  poop: PoopRow
  water: WaterRow
  diet: DietRow
}

export interface ListData<Row> {
  list: Row[]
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

/** What the server has of a kind, newest first. */
export const getCheckinList = <Path extends CheckinPath>(path: Path, page = 1, pageSize = 100) =>
  apiClient.get<ListData<CheckinRows[Path]>>(`/checkin/${path}/list?page=${page}&pageSize=${pageSize}`, {
    silent: true,
  })

export const deleteServerCheckin = (path: CheckinPath, id: number | string) =>
  noteChange(apiClient.post(`/checkin/${path}/delete/${id}`, {}, { silent: true }))

/** `memberId` is empty when the person has no family yet. */
export const completeCheckin = (openid: string, memberId: string, task: DailyTask) =>
  apiClient.post('/checkin/complete', { openid, memberId, task }, { silent: true })
