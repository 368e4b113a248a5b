import { levelOf, type Level } from '@/health/levels'
import { lipidValueLabel, type LipidKey } from '@/health/lipids/levels'
import { numberOf } from '@/lib/numbers'

export interface ShownValue extends Partial<Level> {
  value: string
}

/** A stored value or a written average with its level. One that was not measured reads "--" and has no level. */
export function shownValue(figure: number | string | undefined, kind: LipidKey): ShownValue {
  const number = numberOf(figure)
  if (!number) return { value: '--' }
  return { value: String(figure), ...(lipidValueLabel(number, kind) ?? levelOf('正常', 'normal')) }
}
