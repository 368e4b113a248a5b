import type { Fields } from '@/lib/json'
import { maxRecordTextLength } from '@/utils/recordLimits'
import { pickFields, readDay, RequestError } from '../../http'

interface Kind {
  /** The field with the record's own day, which orders the list. */
  day: string
  /** The field with the last day, which may stay open. */
  lastDay?: string
  required: string[]
  optional: string[]
  /** The field that is sent as a list of texts and comes back as JSON text. */
  list?: string
}

export const kinds = {
  'visit-record': {
    day: 'visit_date',
    required: ['hospital', 'diagnosis'],
    optional: ['department', 'doctor', 'advice', 'symptoms'],
  },
  'check-record': { day: 'check_date', required: ['check_type', 'result'], optional: ['hospital'] },
  prescription: { day: 'prescribe_date', required: ['hospital'], optional: ['doctor', 'diagnosis'], list: 'medicines' },
  medication: {
    day: 'start_date',
    lastDay: 'end_date',
    required: ['medicine_name'],
    optional: ['dosage', 'frequency', 'notes', 'is_current'],
  },
  hospitalization: {
    day: 'admit_date',
    lastDay: 'discharge_date',
    required: ['hospital', 'diagnosis'],
    optional: ['department', 'summary'],
  },
  'physical-exam': { day: 'exam_date', required: ['hospital'], optional: ['summary'], list: 'items' },
} satisfies Record<string, Kind>

export type KindName = keyof typeof kinds

export const kindNames = Object.keys(kinds) as KindName[]

/** Returns the fields of a record as they are stored. */
export function readRecord(name: KindName, body: Fields): Fields {
  const { required, optional, list }: Kind = kinds[name]
  const missing = required.find(field => !body[field])
  if (missing) throw new RequestError(400, `缺少必填内容：${missing}`)
  return {
    ...readDays(kinds[name], body),
    ...pickFields(body, [...required, ...optional], maxRecordTextLength),
    ...(list && { [list]: readList(body, list) }),
  }
}

function readDays({ day, lastDay }: Kind, body: Fields): Fields {
  const start = readDay(body[day])
  if (!lastDay) return { [day]: start }
  const end = body[lastDay] ? readDay(body[lastDay]) : null
  if (end && end < start) throw new RequestError(400, '结束日期不能早于开始日期')
  return { [day]: start, [lastDay]: end }
}

function readList(body: Fields, field: string): string {
  const list = body[field]
  const isValid =
    Array.isArray(list) && list.every(text => typeof text === 'string') && list.join('').length <= maxRecordTextLength
  if (!isValid) throw new RequestError(400, `提交的内容格式不正确：${field}`)
  return JSON.stringify(list)
}
