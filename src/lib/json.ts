export type Fields = Record<string, unknown>

/** Neither missing nor an empty text; 0 and false are filled. */
export function isFilled<T>(value: T): value is NonNullable<T> {
  return value !== undefined && value !== null && value !== ''
}

/** Text as JSON; anything else as it is. */
export function parseJSONSafe<T>(value: unknown, fallback: T): T {
  if (!isFilled(value)) return fallback
  if (typeof value !== 'string') return value as T
  try {
    return JSON.parse(value) as T
  } catch {
    return fallback
  }
}

export function isObject(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

/** The objects of a list that came from storage or from a server; none when it is no list. Their fields are unchecked. */
export function objectsOf<T extends object = Fields>(value: unknown): T[] {
  return Array.isArray(value) ? (value as T[]).filter(isObject) : []
}

/** A text or a number as trimmed text; empty for anything else. */
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
}
