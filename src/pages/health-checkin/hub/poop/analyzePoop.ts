import type { PoopEntry } from '@/utils/checkinLists'
import { hubPoopColors, optionOf, poopShapes, usualColor } from '../../poop/options.content'
import { findings, lowestRating, ratings } from './analysis.content'

/** Each writer of entries has its own name for the form. The assistant may know none. */
export const shapeOf = ({ shapeId, typeId, shape }: PoopEntry) => optionOf(poopShapes, shapeId || typeId || shape)

export const colorOf = ({ colorId, color }: PoopEntry) => optionOf(hubPoopColors, colorId || color)

/** Rates one entry; null when not even its form is known. */
export function analyzePoop(entry: PoopEntry) {
  const shape = shapeOf(entry)?.value
  if (!shape) return null
  // Only the form is always asked for. A colour or a feeling that was left open is no complaint.
  const { value: color } = colorOf(entry) ?? usualColor
  const answers = { shape, color, feeling: entry.feeling || 1, duration: entry.duration }
  const found = findings.filter(finding => finding.answers.includes(answers[finding.question]))

  const score = found.reduce((sum, { points = 0 }) => sum + points, 0)
  const issues = found.flatMap(({ issue }) => issue ?? [])
  const alarming = found.some(finding => finding.alarming)
  const rating = ratings.find(({ from, withoutIssues }) => score >= from && !(withoutIssues && issues.length))
  const { status, statusIcon, level, lead } = (!alarming && rating) || lowestRating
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

/** The latest day is judged by its newest entry, but what was alarming on it isn't taken back by a later one. */
export function analyzeLatest(entries: readonly PoopEntry[]) {
  const ofDay = entries.filter(({ date }) => date === entries[0]?.date).map(analyzePoop)
  return ofDay.find(analysis => analysis?.alarming) ?? ofDay[0] ?? null
}
