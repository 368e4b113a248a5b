import type { PressureGrade } from '@/health/chronic/levels'
import { isObject, objectsOf, textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import { apiClient, type ReplyEnvelope } from '@/services/http'

export interface HypertensionReading {
  /** For display: 2024-05-01 09:05, or the day alone. */
  measureTime: string
  /** A short label for charts: 05-01. */
  dateDisplay: string
  systolic: number
  diastolic: number
  heartRate?: number
  period?: string
  /** The server has no grade for a low pressure: ask `pressureBadge` before calling a reading normal. */
  level: PressureGrade
}

export interface HypertensionStats {
  avgSystolic: number
  avgDiastolic: number
  maxSystolic: number
  maxDiastolic: number
  minSystolic: number
  minDiastolic: number
  normalCount: number
  totalCount: number
}

export interface HypertensionToday {
  /** The newest reading, of whatever day. */
  latest?: HypertensionReading
  count: number
}

export interface HypertensionRecords {
  /** Newest first. */
  records: HypertensionReading[]
  /** Missing when the range has no reading. */
  stats?: HypertensionStats
  trendSummary: string
}

export type TrendRange = '7d' | '30d' | '90d' | '1y'

export interface NewPressure {
  openid: string
  /** Empty for the user's own reading. */
  memberId: string
  systolic: number
  diastolic: number
  heartRate: number | null
  period: string
  note: string
}

/** What the server says about a reading that needs attention. */
export interface PressureAssessment {
  tier?: string
  emergency?: boolean
  title?: string
  advice?: { meaning?: string; immediate?: string; retest?: string; escalate?: string; lifestyle?: string }
}

export interface PressureReceipt {
  assessment?: PressureAssessment | null
}

const silent = { silent: true }

/** A success without `data` means that there are no readings. Any other reply is a failure. */
function dataOf<Data extends object>(reply: ReplyEnvelope<Data> | null): Partial<Data> | undefined {
  const data = reply?.code === 0 && (reply.data ?? {})
  return isObject(data) ? (data as Partial<Data>) : undefined
}

const readingsOf = (rows: unknown) =>
  objectsOf<HypertensionReading>(rows)
    .map(row => ({ ...row, systolic: numberOf(row.systolic), diastolic: numberOf(row.diastolic) }))
    .filter(({ systolic, diastolic }) => systolic > 0 && diastolic > 0)

export async function getHypertensionToday(openid: string, memberId = ''): Promise<HypertensionToday | undefined> {
  const path = `/hypertension/today/${encodeURIComponent(openid)}?memberId=${encodeURIComponent(memberId)}`
  const data = dataOf(await apiClient.get<HypertensionToday>(path, silent))
  return data && { latest: readingsOf([data.latest])[0], count: numberOf(data.count) }
}

export async function getHypertensionRecords(
  openid: string,
  query: { range: TrendRange; limit: number; memberId?: string },
): Promise<HypertensionRecords | undefined> {
  const pairs = Object.entries(query).flatMap(([name, value]) => (value ? `${name}=${encodeURIComponent(value)}` : []))
  const path = `/hypertension/records/${encodeURIComponent(openid)}?${pairs.join('&')}`
  const data = dataOf(await apiClient.get<HypertensionRecords>(path, silent))
  if (!data) return undefined
  const stats = numberOf(data.stats?.totalCount) > 0 ? data.stats : undefined
  return { records: readingsOf(data.records), stats, trendSummary: textOf(data.trendSummary) }
}

export const recordHypertension = (reading: NewPressure, idempotencyKey: string) =>
  apiClient.post<PressureReceipt>('/hypertension/record', reading, { ...silent, idempotencyKey })
