import { calcBmi, isPlausibleWeight } from '@/health/body/bmi'
import type { CheckinEntry } from '@/health/record'
import { dayOf, descending } from '@/lib/dates'
import { isObject, objectsOf, textOf } from '@/lib/json'
import { numberOf, toNumberOrNull } from '@/lib/numbers'
import type { ScaleRecord, ServerArchive, WeightRow } from '@/services/healthArchive'
import { replyList } from '@/services/http'
import { scaleApi } from '@/services/scale'
import { localTimeText } from './times'
import type { WeightEntry } from './types'

export interface WeightRecord {
  /** The id of the weight row; null when only the scale knows this weighing. */
  id: number | string | null
  weight: number
  height: number
  bmi: number | string
  createTime: string
  source: '智能秤' | '用户上传'
  bodyData: Record<string, unknown> | null
  scaleId: number | string | null
}

/** Typed weights and scale records, newest first. A weight and a scale record of the same day are merged. */
export function mergeScaleAndWeightRecords(scaleRecords: unknown, weightRows: unknown): WeightRecord[] {
  const scaleByDay = new Map(objectsOf<ScaleRecord>(scaleRecords).map(scale => [dayOf(scale.measureTime), scale]))
  const recordsOf = (rows: Row[]) =>
    rows.map(row => weightRecord(row, scaleByDay)).filter(({ weight, height }) => isPlausibleWeight(weight, height))

  const typed = recordsOf(objectsOf(weightRows))
  const typedDays = new Set(['', ...typed.map(({ createTime }) => dayOf(createTime))])
  const scaleOnly = [...scaleByDay.values()].filter(({ measureTime }) => !typedDays.has(dayOf(measureTime)))
  const weighed = recordsOf(
    scaleOnly.map(({ weight, bmi, measureTime }) => ({ weight, bmi, measure_time: measureTime })),
  )
  const timeOf = ({ createTime }: WeightRecord) => localTimeText(createTime)
  return [...typed, ...weighed].sort((one, other) => descending(timeOf(one), timeOf(other)))
}

type Row = Partial<WeightRow>

function weightRecord(row: Row, scaleByDay: Map<string, ScaleRecord>): WeightRecord {
  const weight = numberOf(row.weight ?? row.value)
  const height = numberOf(row.height)
  // A weight may be entered days later: the day it was measured counts, not the upload.
  const createTime = textOf(row.measure_time || row.measure_date || row.created_at || row.date)
  const scale = scaleByDay.get(dayOf(createTime))
  return {
    id: row.id ?? null,
    weight,
    height,
    bmi: row.bmi || calcBmi(height, weight).bmi || '',
    createTime,
    source: scale ? '智能秤' : '用户上传',
    bodyData: isObject(scale?.bodyData) ? scale.bodyData : null,
    scaleId: scale?.id ?? null,
  }
}

function bmiText({ bmi, weight }: WeightRecord, height: number): string {
  return (toNumberOrNull(bmi) ?? calcBmi(height, weight).bmi)?.toFixed(1) ?? ''
}

export function weightEntries({ scale, vitals, current }: ServerArchive): CheckinEntry[] {
  const records = mergeScaleAndWeightRecords(scale?.recent, vitals?.weight?.recent)
  // Several weights of a day share a scale record, but its id belongs to the one that the scale has shown.
  const shown = new Map(objectsOf<ScaleRecord>(scale?.recent).map(({ id, weight }) => [id, numberOf(weight)]))
  const isShown = ({ scaleId, weight }: WeightRecord) =>
    scaleId !== null && Math.abs(weight - (shown.get(scaleId) ?? NaN)) < 0.015
  const weighed = new Map(records.filter(isShown).map(record => [record.scaleId, record]))
  return records.map(record => {
    const { id, scaleId, weight, createTime, source, bodyData } = record
    const height = record.height || numberOf(current?.height)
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

/** The scale's newest records as entries; null when the request fails. */
export async function fetchWeighings(): Promise<WeightEntry[] | null> {
  const entries = replyList(await scaleApi.scaleHistory(1, 50))?.map(({ id, measureTime, weight, bmi, bodyData }) => ({
    id: `scale_${id}`,
    _scaleId: id,
    date: dayOf(measureTime),
    createTime: textOf(measureTime),
    weight,
    bmi: bmi || bodyData?.BMI || '',
    source: 'scale',
    bodyData: bodyData && { ...bodyData },
  }))
  return entries?.filter(({ date }) => date) ?? null
}
