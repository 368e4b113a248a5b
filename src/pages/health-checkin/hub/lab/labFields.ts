import type { LabImport, LabMetric } from '@/services/labReports'
import { numberOf, toNumberOrNull } from '@/lib/numbers'
import { isObject, textOf } from '@/lib/json'
import type { LevelType } from '@/health/levels'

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

interface Band {
  below?: number
  upTo?: number
  status: string
}

const raisedFrom = (raised: number, high: number): Band[] => [
  { below: raised, status: '正常' },
  { below: high, status: '边缘升高' },
  { status: '升高' },
]

/** The first band that a value lies in tells its status. */
const bands: ReadonlyMap<string, Band[]> = new Map([
  ['tc', raisedFrom(5.2, 6.2)],
  ['tg', raisedFrom(1.7, 2.3)],
  ['ldl', raisedFrom(3.4, 4.1)],
  ['hdl', [{ upTo: 1, status: '偏低' }, { status: '正常' }]],
  [
    'glu',
    [
      { below: 3.9, status: '偏低' },
      { below: 6.1, status: '正常' },
      { below: 7, status: '空腹血糖受损' },
      { status: '升高' },
    ],
  ],
  ['ua', [{ below: 420, status: '正常' }, { below: 480, status: '临界升高' }, { status: '升高' }]],
  ['hr', [{ below: 60, status: '偏慢' }, { upTo: 100, status: '正常' }, { status: '偏快' }]],
  [
    'bmi',
    [{ below: 18.5, status: '偏瘦' }, { below: 24, status: '正常' }, { below: 28, status: '超重' }, { status: '肥胖' }],
  ],
])

const levelTypes: [LevelType, statuses: string[]][] = [
  ['normal', ['正常']],
  ['warning', ['边缘升高', '临界升高', '空腹血糖受损', '偏高', '偏低', '偏慢', '偏快', '偏瘦', '超重', '肥胖']],
  ['danger', ['升高', '明显升高']],
]

/** The server may use other words; they are shown without a judgement. */
export const levelTypeOf = (status: string) => levelTypes.find(([, statuses]) => statuses.includes(status))?.[0] ?? ''

export function labLiveStatus(key: string, text: string): string {
  const value = toNumberOrNull(text)
  if (value === null) return ''
  const band = bands.get(key)?.find(({ below = Infinity, upTo = Infinity }) => value < below && value <= upTo)
  return band?.status ?? ''
}

export function labBpStatus(systolic: unknown, diastolic: unknown): string {
  const [high, low] = [numberOf(systolic), numberOf(diastolic)]
  if (high <= 0 || low <= 0) return ''
  if (high >= 180 || low >= 110) return '明显升高'
  if (high >= 140 || low >= 90) return '偏高'
  return high < 90 || low < 60 ? '偏低' : '正常'
}

/** Both pressures come apart, or as a text such as "145/92". */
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

/** The field after something was typed into it. A value that the report lacks is ticked by that. */
export function typeInto(field: LabField, typed: Partial<Pick<LabField, 'value' | 'bpSys' | 'bpDia'>>): LabField {
  const changed = { ...field, ...typed }
  const { key, value, bpSys, bpDia } = changed
  return {
    ...changed,
    checked: field.checked || (field.missing && isTyped(changed)),
    liveStatus: key === 'bp' ? labBpStatus(bpSys, bpDia) : labLiveStatus(key, value),
  }
}

/** What a field gives to the import; null while it holds no sensible value. */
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
