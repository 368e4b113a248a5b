import { judge } from '../levels'
import { findings, ratings } from './analysis.content'

/** The fields of a stored entry that are rated. The hub, the entry page and the server name them differently. */
interface RatedEntry {
  date: string
  shapeId?: number | null
  typeId?: number
  shape?: number
  colorId?: number
  color?: number | string
  feeling?: number | null
  duration?: string | null
}

const brown = 4

const idUpTo = (last: number, id: unknown) => (typeof id === 'number' && id >= 1 && id <= last ? id : undefined)

/** 1 to 7 on the Bristol scale. An entry made by the assistant may have none. */
export const shapeIdOf = ({ shapeId, typeId, shape }: RatedEntry) => idUpTo(7, shapeId || typeId || shape)

/** 1 to 8, numbered as in the hub's form. */
export const colorIdOf = ({ colorId, color }: RatedEntry) => idUpTo(8, colorId || color)

/** Rates one entry; null when its shape is unknown. */
export function analyzePoop(entry: RatedEntry) {
  const shape = shapeIdOf(entry)
  if (!shape) return null
  // Only the shape is required. A missing colour or feeling counts as normal.
  const answers = { shape, color: colorIdOf(entry) ?? brown, feeling: entry.feeling || 1, duration: entry.duration }
  const found = findings.filter(finding => finding.answers.includes(answers[finding.question]))

  const score = found.reduce((sum, { points = 0 }) => sum + points, 0)
  const issues = found.flatMap(({ issue }) => issue ?? [])
  const alarming = found.some(finding => finding.alarming)
  const { status, statusIcon, level, lead } = judge(ratings, { score, hasIssues: issues.length > 0, alarming })
  return {
    score,
    status,
    statusIcon,
    level,
    summary: issues.length ? `主要问题：${issues.join('、')}` : '各项指标都很正常，继续保持健康的生活习惯',
    suggestions: [lead, ...found.flatMap(({ suggestions = [] }) => suggestions)].slice(0, 5),
    alarming,
  }
}

/** Rates the latest day by its newest entry, unless an earlier entry of that day is alarming. */
export function analyzeLatest(entries: readonly RatedEntry[]) {
  const ofDay = entries.filter(({ date }) => date === entries[0]?.date).map(analyzePoop)
  return ofDay.find(analysis => analysis?.alarming) ?? ofDay[0] ?? null
}
