/*
 * Saves the result of an assessment for a person and reads stored results back, both through
 * silent requests.
 */
import { apiClient } from '@/services/http'

export type AssessmentType =
  'health_age' | 'health_test' | 'lipid' | 'constitution' | 'risk' | 'menopause' | 'psych' | 'sexuality' | 'tongue'

const silent = { silent: true }

/**
 * `data` is `unknown`, so the compiler accepts a result of any shape.
 */
export const saveAssessment = (openid: string, type: AssessmentType, data: unknown) =>
  apiClient.post('/assessment/save', { openid, type, data }, silent)

/** The stored results of one type, or of all. */
export const fetchAssessmentHistory = (openid: string, type?: AssessmentType | '') =>
  apiClient.get<unknown[]>(`/assessment/history/${openid}${type ? `?type=${type}` : ''}`, silent)
