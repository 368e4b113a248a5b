import { isFilled, isObject, type Fields } from '@/lib/json'
import { context } from './context'
import type { HealthRecord } from './types'

/**
 * Everything known of the signed-in person in one object: what the sign-in told, the record, and the basic information,
 * which is the newest of them. A source that has nothing to say leaves the earlier ones standing.
 */
export function mergedProfile(record: HealthRecord): Fields {
  const sources = [context.getUserInfo(), record, record.basicInfo].filter(isObject)
  return Object.fromEntries(sources.flatMap(source => Object.entries(source).filter(([, value]) => isFilled(value))))
}
