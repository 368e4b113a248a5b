/*
 * Fetches a person's period prediction; the openid is encoded so that characters such as "&" can't
 * break the query.
 */
import { apiClient } from '@/services/http'

export interface PeriodPrediction {
  /** Days. */
  avgCycle?: number | null
  isInPeriod?: boolean
  periodDay?: number
}

export const periodPredict = (openid: string) =>
  apiClient.get<PeriodPrediction>(`/period/predict?openid=${encodeURIComponent(openid)}`, { silent: true })
