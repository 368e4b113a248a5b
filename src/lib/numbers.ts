/** Reads a number, or a text that holds one. */
export function toNumberOrNull(value: unknown): number | null {
  if (typeof value !== 'number' && (typeof value !== 'string' || !value.trim())) return null
  const number = Number(value)
  return Number.isFinite(number) ? number : null
}

/** The same, but 0 for anything that isn't a number. */
export const numberOf = (value: unknown) => toNumberOrNull(value) ?? 0

/** Compares numbers with a small tolerance, also when given as text. A missing value equals nothing, not even itself. */
export function isSameValue(one: unknown, other: unknown): boolean {
  if (one === undefined || one === null) return false
  const [number, wanted] = [toNumberOrNull(one), toNumberOrNull(other)]
  return number !== null && wanted !== null ? Math.abs(number - wanted) < 1e-6 : String(one) === String(other)
}

/** Rounds halves up. */
function round(value: number, decimals: number): number {
  return Math.round(value * 10 ** decimals) / 10 ** decimals
}

export const oneDecimal = (value: number) => round(value, 1)

export const clamp = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value))

export function roundOrNull(value: number | null, decimals: number): number | null {
  return value === null ? null : round(value, decimals)
}

/** 7.0, or "--" for a missing value. */
export const formatOneDecimal = (value: number | null | undefined) => value?.toFixed(1) ?? '--'

export function formatFixed2(value: unknown): string {
  return toNumberOrNull(value)?.toFixed(2) ?? ''
}

/** NaN for no values. Rounded, or three times 6.1 would give 6.0999… and be judged on the wrong side of a limit. */
export const mean = (values: readonly number[]) =>
  round(values.reduce((sum, value) => sum + value, 0) / values.length, 10)
