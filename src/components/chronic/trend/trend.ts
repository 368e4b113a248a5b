import type { Level } from '@/health/levels'
import type { TrendRange } from '@/services/chronic/hypertension'

export interface RangeTab {
  value: TrendRange
  label: string
}

export const rangesToQuarter: RangeTab[] = [
  { value: '7d', label: '周' },
  { value: '30d', label: '月' },
  { value: '90d', label: '季' },
]

export const rangesToYear: RangeTab[] = [...rangesToQuarter, { value: '1y', label: '年' }]

export const daysIn: Record<TrendRange, number> = { '7d': 7, '30d': 30, '90d': 90, '1y': 365 }

export interface TrendRow {
  time: string
  note?: string
  /** For a reading that is one figure. Others draw their values in the frame's slot. */
  figure?: { value: string | number; unit: string } & Partial<Level>
}

/** What a disease's trend shows for one range. */
export interface Trend<Row extends TrendRow = TrendRow> {
  figures?: { label: string; value: string }[]
  /** How to read the figures and the rows. */
  explanation?: string
  summary?: string
  /** Says so when the rows are only a part of the range. */
  cutNote?: string
  /** Oldest first. */
  rows: Row[]
}
