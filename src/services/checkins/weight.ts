import { calcBmi, isPlausibleWeight, knownBmi } from '@/health/body/bmi'
import type { CheckinEntry } from '@/health/record'
import { dayOf, descending } from '@/lib/dates'
import { groupBy } from '@/lib/groupBy'
import { isObject, objectsOf, textOf, type Fields } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import type { ScaleRecord, ServerArchive } from '@/services/healthArchive'
import { replyList } from '@/services/http'
import { scaleApi } from '@/services/scale'
import { useUserStore } from '@/stores/user'
import { getBasicInfo } from '@/utils/healthRecord/basicInfo'
import { readHandOver, removeHandOver } from '@/utils/scaleStorage'
import { matchCheckins } from './match'
import { entriesOfRows, fetchAllPages, fetchAllRows, fetchPage } from './rows'
import { localTimeText, newestFirst } from './times'
import type { WeightEntry } from './types'

// The server has a weighing twice: as a check-in, and as a scale record with the body composition.

interface ScaleEntry extends WeightEntry {
  _scaleId: number | string
  /** The entry page sends a scale record too, which has no scale's address. */
  isTyped: boolean
}

const scaleEntries = (records: unknown): ScaleEntry[] =>
  objectsOf<ScaleRecord>(records).map(({ id, measureTime, created_at, weight, bmi, bodyData, mac }) => ({
    _scaleId: id,
    date: dayOf(measureTime || created_at),
    createTime: localTimeText(measureTime || created_at),
    weight: numberOf(weight),
    bmi: bmi || '',
    bodyData: isObject(bodyData) ? bodyData : null,
    isTyped: mac === null,
  }))

/** By row, the scale record that weighs the same. Each record is used once. */
const recordsByRow = (records: ScaleEntry[], rows: WeightEntry[]) =>
  new Map([...matchCheckins('weight', records, rows)].map(([record, row]) => [row, record]))

export interface WeightRecord {
  /** The id of the weight row; null when only the scale knows this weighing. */
  id: number | string | null
  weight: number
  height: number
  waist: number
  hip: number
  bmi: number | string
  date: string
  createTime: string
  uploadTime?: string
  source: '智能秤' | '用户上传'
  bodyData: Fields | null
  scaleId: number | string | null
  /** Whether the scale showed this very weight. */
  isWeighing: boolean
}

/**
 * The weights, newest first. Each is joined with the scale record of its day that weighs the same, else with the day's
 * latest. A day that has scale records but no weight row is listed with its latest scale record.
 */
export function mergeScaleAndWeightRecords(
  scaleRecords: unknown,
  weightRows: unknown,
  isUsable = isPlausibleWeight,
): WeightRecord[] {
  const usable = ({ weight, height }: WeightEntry) => isUsable(numberOf(weight), numberOf(height))
  const rows = entriesOfRows('weight', weightRows).filter(usable)
  const weighings = newestFirst(scaleEntries(scaleRecords).filter(scale => scale.date && !scale.isTyped))
  const ownWeighing = recordsByRow(weighings, rows)
  const byDay = groupBy(weighings, ({ date }) => date)

  const joined = rows.map(row => {
    const own = ownWeighing.get(row)
    return weightRecord(row, own ?? byDay.get(row.date)?.[0], own !== undefined)
  })
  for (const { date } of rows) byDay.delete(date)
  const alone = [...byDay.values()].flatMap(ofDay => ofDay.slice(0, 1)).filter(usable)
  const all = [...joined, ...alone.map(scale => weightRecord(scale, scale, true))]
  const timeOf = ({ createTime }: WeightRecord) => localTimeText(createTime)
  return all.sort((one, other) => descending(timeOf(one), timeOf(other)))
}

function weightRecord(entry: WeightEntry, scale: ScaleEntry | undefined, isWeighing: boolean): WeightRecord {
  const [weight, height] = [numberOf(entry.weight), numberOf(entry.height)]
  return {
    id: entry._serverId ?? null,
    weight,
    height,
    waist: numberOf(entry.waist),
    hip: numberOf(entry.hip),
    bmi: entry.bmi || (isWeighing && numberOf(scale?.bodyData?.BMI)) || calcBmi(height, weight).bmi || '',
    date: entry.date,
    createTime: textOf(entry.createTime),
    uploadTime: entry.uploadTime,
    source: scale ? '智能秤' : '用户上传',
    bodyData: scale?.bodyData ?? null,
    scaleId: scale?._scaleId ?? null,
    isWeighing,
  }
}

function asEntry(record: WeightRecord, knownHeight = 0): CheckinEntry {
  const { id, scaleId, isWeighing, weight, date, createTime, uploadTime, source, bodyData } = record
  const height = record.height || knownHeight
  const bmi = knownBmi(record.bmi, height, weight)
  return {
    id: isWeighing ? `scale_${scaleId}` : `w_${id}`,
    _serverId: id,
    _scaleId: isWeighing ? scaleId : null,
    weight,
    height,
    waist: record.waist || '',
    hip: record.hip || '',
    bmi: bmi ? bmi.toFixed(1) : '',
    date,
    createTime,
    uploadTime,
    source,
    bodyData,
  }
}

/** The archive's weights as they are stored, where a weighing has only the id of its scale record. */
export const weightEntries = ({ scale, vitals, current }: ServerArchive): CheckinEntry[] =>
  mergeScaleAndWeightRecords(scale?.recent, vitals?.weight?.recent).map(record =>
    asEntry(record.isWeighing ? { ...record, id: null } : record, numberOf(current?.height)),
  )

const fetchScalePage = async (page: number, pageSize: number) => replyList(await scaleApi.scaleHistory(page, pageSize))

/** The newest weights, the implausible ones too, so that they can be deleted. Null when the check-ins don't arrive. */
export async function fetchWeights(count: number): Promise<CheckinEntry[] | null> {
  const [rows, records] = await Promise.all([fetchPage('weight', 1, count), fetchScalePage(1, 100)])
  return rows && mergeScaleAndWeightRecords(records, rows, weight => weight > 0).map(record => asEntry(record))
}

/** Every scale record, at least back to the day `since`; null unless all pages arrive. */
export const fetchAllScaleRecords = (since = '') => fetchAllPages(fetchScalePage, scaleEntries, 200, since)

/** The same for the weights, each once: the rows with the ids of their scale records, and the weighings without a row. */
export async function fetchAllWeights(since = ''): Promise<WeightEntry[] | null> {
  const [rows, records] = await Promise.all([fetchAllRows('weight', since), fetchAllScaleRecords(since)])
  if (!rows || !records) return null
  const [weighings, typed] = [records.filter(({ isTyped }) => !isTyped), records.filter(({ isTyped }) => isTyped)]
  const weighingOf = recordsByRow(weighings, rows)
  const otherRows = rows.filter(row => !weighingOf.has(row))
  const typedOf = recordsByRow(typed, otherRows)
  const joined = new Set(weighingOf.values())
  return [
    ...rows.map(row => ({ ...row, _scaleId: (weighingOf.get(row) ?? typedOf.get(row))?._scaleId })),
    ...weighings.filter(weighing => !joined.has(weighing)),
  ]
}

/** Takes deleted weights out of the user's profile, and out of what the scale hands over to the entry page. */
export function forgetWeights(isDeleted: (weight: WeightEntry) => boolean) {
  useUserStore().setUserInfo({ weight: getBasicInfo().weight ?? '' })
  const handOver = readHandOver()
  if (handOver && isDeleted({ weight: handOver.weight, date: textOf(handOver.date) })) removeHandOver()
}
