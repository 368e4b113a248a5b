/*
 * Describes the data of the scale and wraps the server's endpoints for it. A frame goes to the
 * server and comes back as a body composition, which fits into the `bodyData` of the weighing that
 * is then saved. Saved weighings come back as rows, whose `id` is what a deletion needs. The calls
 * share one options object, except the deletion, which is passed to `trackChange` instead.
 */
import { trackChange } from '@/services/changes'
import { apiClient, type ListData } from '@/services/http'

/** The body composition that the server computes from a frame of the scale. Rates are percent, masses kilograms. */
export interface ScaleBodyData {
  BMI: number
  fatRate: number
  fatKg: number
  muscleRate: number
  muscleKg: number
  waterRate: number
  waterKg: number
  boneRate: number
  boneKg: number
  subcutaneousFatRate: number
  subcutaneousFatKg: number
  proteinPercentageRate: number
  proteinPercentageKg: number
  /** Grade. */
  visceralFat: number
  /** Kilocalories a day. */
  BMR: number
  /** 0 to 3. */
  obesityLevel: number
  /** 1 to 4. */
  healthLevel: number
  /** 1 to 9. */
  bodyType: number
  bodyAge: number
  bodyScore: number
  notFatWeight: number
  /** To gain or lose. */
  controlWeight: number
  controlFatKg: number
  controlMuscleKg: number
}

export interface BodyDataRequest {
  /** The frame, 30 hexadecimal digits. */
  hexString: string
  age: number
  height: number
  /** 0 female, 1 male. */
  sex: 0 | 1
  scaleType: 1
}

export interface BoundScale {
  mac: string
  deviceName: string
  bindTime: string
}

export interface ScaleWeighing {
  weight: number
  /**
   * May be text, here and in the rows, so convert it before calculating with it.
   */
  bmi: number | string
  /**
   * This field and the next three must be given, as null if there is nothing to send; the optional
   * ones below may be left out.
   */
  bodyData: ScaleBodyData | null
  resistance: number | null
  hexString: string | null
  mac: string | null
  height?: number
  memberId?: number | null
  /**
   * Either "manual" or absent; there is no value for a weighing that came from the scale.
   */
  source?: 'manual'
}

export interface ScaleRow {
  id: number | string
  weight: number
  bmi?: number | string | null
  /** 2024-05-01 09:05:00 */
  measureTime?: string | null
  mac?: string | null
  bodyData?: ScaleBodyData | null
}

const silent = { silent: true }

export const scaleApi = {
  scaleBodyData: (frame: BodyDataRequest) => apiClient.post<ScaleBodyData>('/scale/body-data', frame, silent),
  // The caller gives no `bindTime`; it appears only in the scales that `scaleList` returns.
  scaleBind: (scale: Pick<BoundScale, 'mac' | 'deviceName'>) => apiClient.post('/scale/bind', scale, silent),
  scaleUnbind: (mac: string) => apiClient.post('/scale/unbind', { mac }, silent),
  scaleList: () => apiClient.get<BoundScale[]>('/scale/list', silent),
  scaleSaveRecord: (weighing: ScaleWeighing) => apiClient.post('/scale/record', weighing, silent),
  // Without arguments this asks for `page=1&pageSize=30`; `scaleHistory(2)` asks for the next 30
  // rows.
  scaleHistory: (page = 1, pageSize = 30) =>
    apiClient.get<ListData<ScaleRow>>(`/scale/history?page=${page}&pageSize=${pageSize}`, silent),
  scaleDeleteRecord: (id: number | string) => trackChange(apiClient.delete(`/scale/record/${id}`)),
  scaleLatest: () => apiClient.get<ScaleRow>('/scale/latest', silent),
}
