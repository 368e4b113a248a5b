import type { LevelType } from '@/health/levels'

export interface ReportTile {
  label: string
  value: string | number
}

export interface ReportVerdict {
  level: LevelType
  /** Listed above the text. */
  findings?: string[]
  text: string
}

/** A line that doesn't apply is left out; an empty text is an empty line. */
export type CopyLine = string | false | undefined

/** What a disease's report shows and copies. */
export interface Report {
  title: string
  dateLabel: string
  /** Says so when the report covers fewer readings than its date label promises. */
  cutNote?: string
  statsTitle: string
  tileRows: ReportTile[][]
  summary: string
  verdict?: ReportVerdict
  note?: string
  copyTitle: string
  copyLines: CopyLine[]
}

const rule = '═'.repeat(15)

export const reportText = ({ copyTitle, copyLines }: Report, dateText: string) =>
  [rule, `  ${copyTitle}`, rule, '', ...copyLines, '由沐禾健康⁺小程序生成', dateText]
    .filter(line => typeof line === 'string')
    .join('\n')

/** Joins the parts that apply into one sentence. */
export const sentenceOf = (...parts: (string | false)[]) => `${parts.filter(Boolean).join('；')}。`
