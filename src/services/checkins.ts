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
import { apiClient, type Reply } from '@/services/http'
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

let deletions = 0

/** Grows with each deletion. An answer from before one may still have what is gone. */
export const deletionCount = () => deletions

export const noteDeletion = <T>(reply: Reply<T>): Reply<T> => reply.finally(() => deletions++)

/** Asks again when something was deleted meanwhile. */
export async function askUndisturbed<T>(ask: () => Promise<T>): Promise<T> {
  const before = deletions
  const answer = await ask()
  return before === deletions ? answer : askUndisturbed(ask)
}

export const deleteServerCheckin = (path: CheckinPath, id: number | string) =>
  noteDeletion(apiClient.post(`/checkin/${path}/delete/${id}`, {}, { silent: true }))

/** `memberId` is empty when the person has no family yet. */
export const completeCheckin = (openid: string, memberId: string, task: DailyTask) =>
  apiClient.post('/checkin/complete', { openid, memberId, task }, { silent: true })
