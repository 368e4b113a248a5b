import { mean } from '@/lib/numbers'
import { measuredValue, type LipidKey, type LipidTest } from './levels'

/** Of the tests that measured this value; null when none did. */
export function computeLipidStats(tests: readonly LipidTest[], kind: LipidKey) {
  const values = tests.flatMap(test => measuredValue(test, kind) ?? [])
  return values.length ? { avg: mean(values), max: Math.max(...values), min: Math.min(...values) } : null
}
