import { switchedOn, type FieldDescription } from '@/components/formField'
import { todayText } from '@/lib/dates'
import { parseJSONSafe, textOf, type Fields } from '@/lib/json'
import { maxRecordTextLength } from '@/utils/recordLimits'
import type { RecordField, RecordForm, RecordKind } from './kind'

const mapFields = <Value>({ fields }: RecordKind, valueOf: (field: RecordField) => Value): Record<string, Value> =>
  Object.fromEntries(fields.map(field => [field.name, valueOf(field)]))

const dateFields = ({ fields }: RecordKind) => fields.filter(({ control }) => control === 'date')

/** Names of hospitals and the fields' examples are too long to stand beside a label. */
export const shownField = (field: RecordField): FieldDescription => ({
  control: 'line',
  required: Boolean(field.missing),
  max: maxRecordTextLength,
  ...field,
})

export function newForm(kind: RecordKind): RecordForm {
  const [start] = dateFields(kind)
  return mapFields(kind, field => (field === start ? todayText() : ''))
}

function copiedText({ name, control }: RecordField, copy: Fields): string {
  if (control === 'switch') return copy[name] ? switchedOn : ''
  return textOf(copy[name])
}

export const formOfCopy = (kind: RecordKind, copy: Fields): RecordForm =>
  mapFields(kind, field => copiedText(field, copy))

export const copiedFields = (kind: RecordKind, form: RecordForm): Fields =>
  mapFields(kind, ({ name, control }) => (control === 'switch' ? Boolean(form[name]) : form[name]))

/** The server sends a list as JSON text. An uploaded lab report has a large object there, which isn't parsed. */
function listText(value: unknown): string {
  const names = textOf(value).startsWith('{') ? undefined : parseJSONSafe<unknown>(value, undefined)
  return Array.isArray(names) ? names.join('、') : textOf(value)
}

/** The server's version, with the fields that only the device's copy has. */
export const formOfRow = (kind: RecordKind, row: Fields, copy: Fields = {}): RecordForm =>
  mapFields(kind, field => {
    if (field.deviceOnly) return copiedText(field, copy)
    const value = field.column && row[field.column]
    return field.isList ? listText(value) : textOf(value)
  })

function sentValue({ control, isList }: RecordField, text = '') {
  if (isList) return text.split(/[\r\n,，、;；]+/).filter(Boolean)
  return control === 'date' ? text || null : text
}

export function bodyOf(kind: RecordKind, form: RecordForm): Fields {
  const body: Fields = {}
  for (const field of kind.fields) if (field.column) body[field.column] = sentValue(field, form[field.name])
  return { ...body, ...kind.extraColumns?.(form) }
}

export interface Problem {
  field: string
  text: string
}

/** The first thing that keeps the form from being saved. */
export function findProblem(kind: RecordKind, form: RecordForm): Problem | undefined {
  for (const { name, missing } of kind.fields) if (missing && !form[name]) return { field: name, text: missing }
  const [start, end] = dateFields(kind).map(({ name }) => ({ name, day: form[name] ?? '' }))
  if (start && end?.day && end.day < start.day) return { field: end.name, text: '结束日期不能早于开始日期' }
}
