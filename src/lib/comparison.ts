export type ChangeType = 'up' | 'down' | 'none'

/** Two figures and the change from `compare` to `select`, as texts. */
export interface ComparisonRow {
  select: string
  compare: string
  change: string
  changeType: ChangeType
}

interface Format {
  decimals?: number
  /** Follows the difference. */
  unit?: string
  /** The text for no change; by default a zero with the decimals. */
  unchanged?: string
}

/** Two equal means may differ in their last binary digits. */
export const differenceOf = (one: number, other: number) => (Math.abs(one - other) < 1e-9 ? 0 : one - other)

/** A change reads "↑ 1.50" or "↓ 0.30". A figure that is null wasn't measured: it reads "--" and isn't compared. */
export function compareRow(select: number | null, compare: number | null, format: Format = {}): ComparisonRow {
  const { decimals = 2, unit = '', unchanged = (0).toFixed(decimals) } = format
  const figures = { select: select?.toFixed(decimals) ?? '--', compare: compare?.toFixed(decimals) ?? '--' }
  if (select === null || compare === null) return { ...figures, change: '--', changeType: 'none' }
  const difference = differenceOf(select, compare)
  if (!difference) return { ...figures, change: unchanged, changeType: 'none' }
  const [arrow, changeType] = difference > 0 ? (['↑', 'up'] as const) : (['↓', 'down'] as const)
  return { ...figures, change: `${arrow} ${Math.abs(difference).toFixed(decimals)}${unit}`, changeType }
}
