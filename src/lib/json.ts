export type Fields = Record<string, unknown>

/** Neither missing nor an empty text; 0 and false are filled. */
export function isFilled<T>(value: T): value is NonNullable<T> {
  return value !== undefined && value !== null && value !== ''
}

/** Parses text as JSON; returns any other value unchanged. */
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

/** The objects in a stored or received array; empty for any other value. Their fields are not checked. */
export function objectsOf<T extends object = Fields>(value: unknown): T[] {
  return Array.isArray(value) ? (value as T[]).filter(isObject) : []
}

/** A text or a number as trimmed text; empty for anything else. */
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
}
