/*
 * Joins typed weights with the weighings of a scale and turns them into entries.
 * `mergeScaleAndWeightRecords` pairs the two by day, drops implausible weights and sorts the rest.
 * `weightEntries` then decides which record of a day carries the scale's id, since merging
 * recognises a row by that id or by the weight row's.
 */
import type { ScaleRecord, ServerArchive, WeightRow } from '@/services/healthArchive'
import { calcBmi } from '@/health/body/bmi'
import { numberOf, toNumberOrNull } from '@/lib/numbers'
import { parseDate } from '@/lib/dates'
import type { CheckinEntry } from '@/health/record'
import { isObject, objectsOf, textOf } from '@/lib/json'
import { dayOf } from './columns'

export interface WeightRecord {
  /** The weight row's; null when only the scale knows this weighing. */
  id: number | string | null
  weight: number
  /**
   * 0 when unknown.
   */
  height: number
  bmi: number | string
  createTime: string
  source: '智能秤' | '用户上传'
  bodyData: Record<string, unknown> | null
  scaleId: number | string | null
}

export function isPlausibleWeight(weight: number, height: number): boolean {
  // Written as a negation so that NaN fails too.
  if (!(weight >= 30 && weight <= 300)) return false
  const bmi = weight / (height / 100) ** 2
  // Without a height the BMI says nothing, and the range of the weight decides alone. With one, 70
  // kg at 175 cm give 22.9 and pass, while 70 kg at 100 cm give 70 and fail.
  return !(height > 0) || (bmi >= 10 && bmi <= 55)
}

const isPlausible = ({ weight, height }: WeightRecord) => isPlausibleWeight(weight, height)

/** What was typed and what the scale sent, newest first. Both of one day are one weighing. */
export function mergeScaleAndWeightRecords(scaleRecords: unknown, weightRows: unknown): WeightRecord[] {
  const scales = objectsOf<ScaleRecord>(scaleRecords)
  const rows = objectsOf<WeightRow>(weightRows)
  // Of several weighings on one day the last in the list stays.
  const scaleByDay = new Map(scales.map(scale => [dayOf(scale.measureTime), scale]))
  const typed = rows.map(row => typedRecord(row, scaleByDay)).filter(isPlausible)
  // Built after the implausible rows are gone, so a mistyped weight doesn't hide the scale's
  // weighing of that day. The empty text shuts out weighings without a day.
  const typedDays = new Set(['', ...typed.map(({ createTime }) => dayOf(createTime))])
  const weighed = [...scaleByDay].filter(([day]) => !typedDays.has(day)).map(([, scale]) => scaleOnlyRecord(scale))
  return [...typed, ...weighed.filter(isPlausible)]
    .map(record => ({ record, time: parseDate(record.createTime)?.getTime() ?? 0 }))
    .sort((one, other) => other.time - one.time)
    .map(({ record }) => record)
}

/**
 * A typed weight also gets the scale's source, body data and id if the scale has a weighing of
 * that day.
 */
const scaleFields = (scale: ScaleRecord | undefined) => ({
  source: scale ? ('智能秤' as const) : ('用户上传' as const),
  bodyData: isObject(scale?.bodyData) ? scale.bodyData : null,
  scaleId: scale?.id ?? null,
})

function typedRecord(row: WeightRow, scaleByDay: Map<string, ScaleRecord>): WeightRecord {
  const weight = numberOf(row.weight ?? row.value)
  const height = numberOf(row.height)
  // A weight may be entered days later: the day it was measured counts, not the upload.
  const createTime = textOf(row.measure_time || row.measure_date || row.created_at || row.date)
  return {
    id: row.id,
    weight,
    height,
    bmi: row.bmi || calcBmi(height, weight).bmi || '',
    createTime,
    ...scaleFields(scaleByDay.get(dayOf(createTime))),
  }
}

function scaleOnlyRecord(scale: ScaleRecord): WeightRecord {
  return {
    id: null,
    weight: numberOf(scale.weight),
    height: 0,
    bmi: scale.bmi || '',
    createTime: textOf(scale.measureTime),
    ...scaleFields(scale),
  }
}

/**
 * The record's own BMI comes first; otherwise it is worked out from the height passed in, which
 * may be the current one where the record has none.
 */
function bmiText({ bmi, weight }: WeightRecord, height: number): string {
  return (toNumberOrNull(bmi) ?? calcBmi(height, weight).bmi)?.toFixed(1) ?? ''
}

export function weightEntries({ scale, vitals, current }: ServerArchive): CheckinEntry[] {
  const records = mergeScaleAndWeightRecords(scale?.recent, vitals?.weight?.recent)
  // Several weights of a day share a scale record, but its id belongs to the one that the scale has shown.
  const shown = new Map(objectsOf<ScaleRecord>(scale?.recent).map(({ id, weight }) => [id, numberOf(weight)]))
  // Allows for rounding: 65.20 typed and 65.21 on the scale match, 65.25 does not. An unknown id
  // gives NaN, which compares as false.
  const isShown = ({ scaleId, weight }: WeightRecord) =>
    scaleId !== null && Math.abs(weight - (shown.get(scaleId) ?? NaN)) < 0.015
  // Each scale id ends up with one record. The records run from newest to oldest and a later one
  // overwrites, so of several matches the oldest keeps the id.
  const weighed = new Map(records.filter(isShown).map(record => [record.scaleId, record]))
  return records.map(record => {
    const { id, scaleId, weight, createTime, source, bodyData } = record
    const height = record.height || numberOf(current?.height)
    // Compared by identity, so a second record with the same scale id falls back to its weight
    // row. Either `_scaleId` or `_serverId` is set, never both, and `id` is built from the same
    // one, which is how merging recognises a copy of a row.
    const isWeighing = weighed.get(scaleId) === record
    return {
      id: isWeighing ? `scale_${scaleId}` : `w_${id}`,
      _serverId: isWeighing ? null : id,
      _scaleId: isWeighing ? scaleId : null,
      weight,
      height,
      waist: '',
      hip: '',
      bmi: bmiText(record, height),
      date: dayOf(createTime),
      createTime,
      source,
      bodyData,
    }
  })
}
