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

/** The objects of a list that came from storage or from a server; none when it is no list. */
export function objectsOf(value: unknown): Fields[] {
  return Array.isArray(value) ? value.filter(isObject) : []
}
