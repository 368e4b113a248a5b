import { calcBmi } from '@/health/body/bmi'
import type { BasicInfo, HealthRecord } from '@/health/record'
import { readItem, writeItem } from '@/kit/storage'
import { isObject, objectsOf, type Fields } from '@/lib/json'
import { toNumberOrNull } from '@/lib/numbers'
import { _getMemberSuffix, _getOpenid } from './context'

/** The storage key of a person's own record. */
export const recordKeyOf = (openid: string) => `health_record_${openid}`

export function _getRecordKey(): string {
  return recordKeyOf(_getOpenid()) + _getMemberSuffix()
}

const objectOrNone = (value: unknown) => (isObject(value) ? value : undefined)

function mapFields(value: unknown, map: (field: unknown) => unknown): Fields | undefined {
  if (!isObject(value)) return undefined
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, map(field)]))
}

/** Readers rely on these shapes, so a malformed value is dropped on reading and the rest is kept. */
const shapes = Object.entries({
  basicInfo: objectOrNone,
  checkinData: value => mapFields(value, objectOrNone),
  checkinHistory: value => mapFields(value, objectsOf),
  healthTest: objectOrNone,
  fitnessAgeHistory: objectsOf,
  healthAgeQuiz: objectOrNone,
  sleepData: objectOrNone,
  medicalHistory: objectOrNone,
  visitRecord: objectsOf,
  checkRecord: objectsOf,
  prescription: objectsOf,
  medication: objectsOf,
  hospitalization: objectsOf,
  physicalExam: objectsOf,
  _serverArchive: objectOrNone,
} satisfies { [Field in keyof HealthRecord]: (value: unknown) => unknown })

function readRecord(key: string): HealthRecord {
  const record = objectOrNone(readItem(key)) ?? {}
  for (const [field, shape] of shapes) if (field in record) record[field] = shape(record[field])
  return record
}

let basicInfoSynced = false

export function _resetBasicInfoSyncedFlag(): void {
  basicInfoSynced = false
}

/** The first call of a run also copies the latest weighing into the basic information. */
export function getHealthRecord(): HealthRecord {
  const key = _getRecordKey()
  const record = readRecord(key)
  if (basicInfoSynced) return record
  basicInfoSynced = true
  if (takeLatestWeighing(record)) writeItem(key, record)
  return record
}

/** Returns whether weight or height have changed; a new BMI alone is not worth a write. */
function takeLatestWeighing(record: HealthRecord): boolean {
  const basic = (record.basicInfo ??= {})
  const latest = record.checkinData?.weight
  // What the person has typed since then is newer.
  if (!latest || (latest.updateTime ?? 0) < (basic.typedAt ?? 0)) return false
  const weightChanged = takeNumber(basic, 'weight', latest.weight || latest.value)
  const heightChanged = takeNumber(basic, 'height', latest.height)
  if (latest.bmi) basic.bmi = latest.bmi
  refreshBmi(basic)
  return weightChanged || heightChanged
}

function takeNumber(basic: BasicInfo, field: 'weight' | 'height', value: unknown): boolean {
  const number = toNumberOrNull(value)
  if (!number || number === toNumberOrNull(basic[field])) return false
  basic[field] = number
  return true
}

/** Recomputes the BMI. Without a usable weight and height, the old one stays. */
export function refreshBmi(basic: BasicInfo): void {
  const { bmi } = calcBmi(basic.height, basic.weight)
  if (bmi) basic.bmi = bmi.toFixed(1)
}

export function saveHealthRecord(record: HealthRecord): boolean {
  try {
    writeItem(_getRecordKey(), record)
    return true
  } catch (error) {
    console.error('[healthRecord] 保存失败:', error)
    return false
  }
}

/** The own record of any person whose data is on this device. */
export function getHealthRecordByKey(openid: string): HealthRecord {
  return openid ? readRecord(recordKeyOf(openid)) : {}
}
