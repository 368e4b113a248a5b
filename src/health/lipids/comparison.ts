/*
 * Compares the average lipid values of two periods and puts the result into words. `compareLipids`
 * produces one row per value with its figures already formatted, and `buildLipidConclusion` works
 * from those rows alone. The conclusion has a sentence for each comparable value and ends with an
 * overall one, which judges the selected period only.
 */
import { compareRow, type ComparisonRow } from '@/lib/comparison'
import { toNumberOrNull } from '@/lib/numbers'
import { changeSentences, emptyPeriod, incompleteSentence, overallSentences } from './comparison.content'
import { lipidOverallLevel, lipids, type LipidKey, type LipidTest } from './levels'
import { computeLipidStats } from './statistics'

export interface LipidComparisonRow extends ComparisonRow {
  key: LipidKey
  name: string
}

/** For each of the four values, the averages of two periods and the change between them. */
export const compareLipids = (selected: readonly LipidTest[], compared: readonly LipidTest[]): LipidComparisonRow[] =>
  lipids.map(({ key, name }) => {
    // Without statistics for a value the average is null, not 0, so it isn't taken for a reading.
    const average = (tests: readonly LipidTest[]) => computeLipidStats(tests, key)?.avg ?? null
    return { key, name, ...compareRow(average(selected), average(compared), { unchanged: '无变化' }) }
  })

/**
 * A figure that was not measured is shown as "--", which is no number.
 */
const isMeasured = (figure: string) => toNumberOrNull(figure) !== null

/** It goes by the figures as they are shown, so that two equal figures are never called a rise. */
export function buildLipidConclusion(rows: readonly LipidComparisonRow[]): string {
  // Each period needs at least one figure, but not for the same value. If none match up, only the
  // overall sentence remains.
  if (!rows.some(row => isMeasured(row.select)) || !rows.some(row => isMeasured(row.compare))) return emptyPeriod
  return `${[...rows.flatMap(changeSentence), overallSentence(rows)].join('；')}。`
}

/**
 * Returns a list so that `flatMap` drops a value that lacks a figure in either period.
 */
function changeSentence({ key, select, compare, changeType }: LipidComparisonRow): string[] {
  if (!isMeasured(select) || !isMeasured(compare)) return []
  // Equal texts override `changeType`, which may still reflect a difference lost in rounding.
  return [changeSentences[key][select === compare ? 'none' : changeType]]
}

function overallSentence(rows: readonly LipidComparisonRow[]): string {
  // "--" becomes NaN here, and a value that was not measured raises no alarm.
  const { levelType } = lipidOverallLevel(Object.fromEntries(rows.map(({ key, select }) => [key, Number(select)])))
  const missing = rows.filter(({ select }) => !isMeasured(select)).map(({ name }) => name)
  // Missing values matter only while the rest is normal: a raised value already settles the
  // verdict.
  return levelType === 'normal' && missing.length ? incompleteSentence(missing) : overallSentences[levelType]
}
