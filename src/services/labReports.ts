import { apiClient } from '@/services/http'

/** The tabs of the check-in hub that take values from lab reports. */
export type LabCategory = 'blood-pressure' | 'blood-sugar' | 'blood-lipid' | 'weight'

/** One value that the server has read, or looked for, in an uploaded report. */
export interface LabMetric {
  /** Such as "tc", "glu" or "bp". */
  key: string
  /** Its Chinese name. */
  cn?: string
  abbr?: string
  unit?: string
  /** The reference range. */
  refText?: string
  /** The piece of the report that it was read from. */
  snippet?: string
  confidence?: string
  /** The report has no such value. */
  missing?: boolean
  status?: string
  /** For "bp" both pressures, or a text such as "145/92". */
  value?: number | string | { systolic?: number; diastolic?: number } | null
  imported?: boolean
}

/** An uploaded report with values that were not imported yet. */
export interface LabGroup {
  attachmentId: number | string
  fileName?: string
  hospital?: string
  branch?: string
  /** 2024-05-01, or empty. */
  reportDate?: string
  pendingCount: number
  metrics: LabMetric[]
}

export interface LabImport {
  attachmentId: number | string
  date: string
  /** Positive numbers by metric. */
  values: { [key: string]: number | { systolic: number; diastolic: number } }
}

export const getLabSuggestions = (category: LabCategory | '' = '') =>
  apiClient.get<LabGroup[]>(`/health-record/attachment/lab-suggest?category=${encodeURIComponent(category)}`, {
    silent: true,
  })

export const importLabValues = (values: LabImport) =>
  apiClient.post('/health-record/attachment/lab-import', values, { silent: true })
