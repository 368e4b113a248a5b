import { apiClient } from '@/services/http'

export interface PeriodPrediction {
  avgCycle?: number
  isInPeriod?: boolean
  periodDay?: number
}

export const periodPredict = (openid: string) =>
  apiClient.get<PeriodPrediction>(`/period/predict?openid=${encodeURIComponent(openid)}`, { silent: true })
