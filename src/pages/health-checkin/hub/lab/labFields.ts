import { labBpStatus, labLiveStatus } from '@/health/lab/levels'
import { isObject, textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import type { LabImport, LabMetric } from '@/services/labReports'

/** A value of a lab report as a person ticks and corrects it. */
export interface LabField {
  key: string
  label: string
  abbr: string
  unit: string
  refText: string
  snippet: string
  confidence: string
  /** The report has no such value. */
  missing: boolean
  checked: boolean
  /** As typed. A blood pressure ("bp") has its two parts instead. */
  value: string
  bpSys: string
  bpDia: string
  liveStatus: string
}

/** The two pressures come as an object, or as a text such as "145/92". */
function pressuresOf(value: LabMetric['value']) {
  const [bpSys, bpDia] = isObject(value) ? [value.systolic, value.diastolic] : textOf(value).split('/')
  return { bpSys: textOf(bpSys), bpDia: textOf(bpDia) }
}

export function toLabField(metric: LabMetric): LabField {
  const isPressure = metric.key === 'bp'
  const { bpSys, bpDia } = pressuresOf(isPressure ? metric.value : null)
  return {
    key: metric.key,
    label: metric.cn || metric.key,
    abbr: metric.abbr || '',
    unit: metric.unit || 'mmol/L',
    refText: metric.refText || '',
    snippet: metric.snippet || '',
    confidence: metric.confidence || 'medium',
    missing: Boolean(metric.missing),
    checked: !metric.missing,
    value: isPressure ? '' : textOf(metric.value),
    bpSys,
    bpDia,
    liveStatus: isPressure ? labBpStatus(bpSys, bpDia) : metric.status || '',
  }
}

export const isTyped = ({ value, bpSys, bpDia }: LabField) => Boolean(value || bpSys || bpDia)

/** The field after typing. Typing a value that the report lacks also ticks it. */
export function typeInto(field: LabField, typed: Partial<Pick<LabField, 'value' | 'bpSys' | 'bpDia'>>): LabField {
  const changed = { ...field, ...typed }
  const { key, value, bpSys, bpDia } = changed
  return {
    ...changed,
    checked: field.checked || (field.missing && isTyped(changed)),
    liveStatus: key === 'bp' ? labBpStatus(bpSys, bpDia) : labLiveStatus(key, value),
  }
}

/** The value to import; null while the field holds no valid value. */
export function readLabField({ key, value, bpSys, bpDia }: LabField): LabImport['values'][string] | null {
  if (key !== 'bp') return numberOf(value) > 0 ? numberOf(value) : null
  const [systolic, diastolic] = [numberOf(bpSys), numberOf(bpDia)]
  return systolic > diastolic && diastolic > 0 ? { systolic, diastolic } : null
}

export function valuesOf(fields: LabField[]): LabImport['values'] {
  const ticked = fields.filter(({ checked }) => checked)
  return Object.fromEntries(
    ticked.flatMap(field => {
      const value = readLabField(field)
      return value === null ? [] : [[field.key, value]]
    }),
  )
}
