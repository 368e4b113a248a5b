import type { HealthRecord } from '@/health/record'
import { isFilled, isObject, type Fields } from '@/lib/json'
import { context } from './context'

/**
 * Everything known of the signed-in person in one object: the user info, the record, and the basic information,
 * which is the newest of them. An empty value doesn't overwrite an earlier one.
 */
export function mergedProfile(record: HealthRecord): Fields {
  const sources = [context.getUserInfo(), record, record.basicInfo].filter(isObject)
  return Object.fromEntries(sources.flatMap(source => Object.entries(source).filter(([, value]) => isFilled(value))))
}
