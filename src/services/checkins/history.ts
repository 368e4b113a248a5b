import type { BasicInfo, CheckinEntry, CheckinValues, HealthRecord } from '@/health/record'
import { dayInMs, isDayText, todayText } from '@/lib/dates'
import { isFilled, isObject, type Fields } from '@/lib/json'
import { isSameValue, numberOf, toNumberOrNull } from '@/lib/numbers'
import { getHealthRecord, refreshBmi, saveHealthRecord } from '@/utils/healthRecord/record'
import { addToWaterDay, isDayTotal } from './dayTotals'
import { readList, writeList } from './device'
import { dailyKinds, kindOfList, type CheckinKind, type ListKind } from './kinds'
import { newestFirst } from './times'
import type { ListEntry } from './types'
import { cancelUploads, queueUpload } from './uploads'

const longestHistory = 500

/** Stores a check-in in the health record and queues its upload. Water and steps are uploaded as the day's total. */
export function saveCheckinData(kind: CheckinKind, values: CheckinValues): boolean {
  try {
    const data = kind === 'water' ? addToWaterDay(values) : values
    const record = getHealthRecord()
    const entry = addToHistory(record, kind, data)
    record.basicInfo ??= {}
    if (kind === 'weight')
      takeWeighing(record.basicInfo, record.checkinData?.weight?.date === entry.date ? data : { height: data.height })
    saveHealthRecord(record)
    queueUpload(kind, entry, dailyKinds.has(kind) ? { ...data, value: entry.value } : data)
    return true
  } catch (error) {
    console.error('[healthRecord] 保存打卡数据失败:', error)
    return false
  }
}

function addToHistory(record: HealthRecord, kind: CheckinKind, data: CheckinValues): CheckinEntry {
  const history = record.checkinHistory?.[kind] ?? []
  const date = data.date || todayText()
  const sameDay = dailyKinds.has(kind) ? history.find(entry => entry.date === date) : undefined
  const entry = sameDay ? addUp(sameDay, data) : newEntry(data, date)
  const others = history.filter(other => other !== sameDay)
  setHistory(record, kind, trimHistory([entry, ...others]))
  return entry
}

function newEntry(data: CheckinValues, date: string): CheckinEntry {
  const now = new Date()
  return {
    ...data,
    id: data.id || `hid_${now.getTime()}_${Math.floor(Math.random() * 1_000_000)}`,
    date,
    createTime: data.createTime || now.toISOString(),
    updateTime: now.getTime(),
  }
}

function addUp(entry: CheckinEntry, data: CheckinValues): CheckinEntry {
  const merged = { ...entry, ...data, date: entry.date, updateTime: Date.now() } as CheckinEntry
  if (!isDayTotal(data)) merged.value = numberOf(entry.value) + numberOf(data.value)
  return merged
}

/** Entries from the server have no save time, so their day is used. */
const savedAt = ({ updateTime }: CheckinEntry) => (typeof updateTime === 'number' ? updateTime : 0)

function isRecent(entry: CheckinEntry): boolean {
  const now = Date.now()
  if (savedAt(entry)) return savedAt(entry) >= now - 90 * dayInMs
  return !isDayText(entry.date) || new Date(`${entry.date}T00:00`).getTime() >= now - 91 * dayInMs
}

/** Newest save first. */
function trimHistory(history: CheckinEntry[]): CheckinEntry[] {
  return history
    .sort((one, other) => savedAt(other) - savedAt(one))
    .filter(isRecent)
    .slice(0, longestHistory)
}

/** The last one saved. Of weights the last one measured: one entered for an earlier day isn't the person's weight. */
const latestOf = (kind: CheckinKind, history: CheckinEntry[]): CheckinEntry | undefined =>
  (kind === 'weight' ? newestFirst(history) : history)[0]

function setHistory(record: HealthRecord, kind: CheckinKind, history: CheckinEntry[]) {
  record.checkinHistory = { ...record.checkinHistory, [kind]: history }
  record.checkinData = { ...record.checkinData, [kind]: latestOf(kind, history) }
}

const measures = ['weight', 'height', 'waist', 'hip'] as const

function takeWeighing(basic: BasicInfo, data: CheckinValues) {
  for (const measure of measures) {
    const value = data[measure]
    if (isFilled(value)) basic[measure] = toNumberOrNull(value) || value
  }
  if (isFilled(data.bmi)) basic.bmi = data.bmi
  refreshBmi(basic)
}

export function amendInHistory(kind: CheckinKind, id: number | string, details: Fields): void {
  const record = getHealthRecord()
  const history = record.checkinHistory?.[kind] ?? []
  const amended = history.map(entry => (entry.id === id ? { ...entry, ...details } : entry))
  setHistory(record, kind, amended)
  saveHealthRecord(record)
}

/** Removes one entry; "__all__" empties the kind. If no entry has the id, all entries of that date are removed. */
export function deleteCheckinRecord(kind: CheckinKind, id: number | string, date?: string): boolean {
  try {
    const record = getHealthRecord()
    const history = record.checkinHistory?.[kind] ?? []
    const named = history.filter(entry => id === '__all__' || String(entry.id) === String(id))
    const gone = named.length ? named : history.filter(isOfDay(date ?? id))
    const latest = removeEntries(record, kind, gone)
    // Deleting by day may remove more entries than the person chose, so their pending uploads are still sent.
    if (named.length || gone.length === 1) cancelUploads(kind, gone)
    if (kind === 'weight' && record.basicInfo && latest?.height) record.basicInfo.height = latest.height
    return saveHealthRecord(record)
  } catch (error) {
    console.error('[healthRecord] 删除打卡记录失败:', error)
    return false
  }
}

const isOfDay = (day: number | string) => (entry: CheckinEntry) => String(entry.date) === String(day)

/** Removes the entries that have all of these values, and returns how many. */
export function removeCheckinByMatch(kind: CheckinKind, match: Fields): number {
  try {
    const wanted = isObject(match) ? Object.entries(match) : []
    const hasValues = (entry: CheckinEntry) => wanted.every(([field, value]) => isSameValue(entry[field], value))
    return wanted.length && removeFromHistory(kind, hasValues)
  } catch (error) {
    console.error('[healthRecord] 按匹配删除失败:', error)
    return 0
  }
}

/** Removes the entries that pass the test from their list and from the health record. */
export function removeFromDevice(list: ListKind, isGone: (entry: ListEntry) => boolean): void {
  const entries = readList(list)
  const left = entries.filter(entry => !isGone(entry))
  if (left.length < entries.length) writeList(list, left)
  removeFromHistory(kindOfList(list).kind, isGone)
}

/** Also cancels their pending uploads. Returns how many were removed. */
function removeFromHistory(kind: CheckinKind, isGone: (entry: CheckinEntry) => boolean): number {
  const record = getHealthRecord()
  const gone = record.checkinHistory?.[kind]?.filter(isGone) ?? []
  if (!gone.length) return 0
  removeEntries(record, kind, gone)
  cancelUploads(kind, gone)
  saveHealthRecord(record)
  return gone.length
}

/** Returns the entry that is the latest afterwards. */
function removeEntries(record: HealthRecord, kind: CheckinKind, gone: CheckinEntry[]): CheckinEntry | undefined {
  const history = record.checkinHistory?.[kind] ?? []
  const left = history.filter(entry => !gone.includes(entry))
  setHistory(record, kind, left)
  const latest = record.checkinData?.[kind]
  if (kind === 'weight' && record.basicInfo) {
    // A weight that the person has typed into their basic information stays when a weighing is removed.
    const [lastDay, current] = [latestOf(kind, history)?.date, record.basicInfo.weight]
    if (lastDay && !history.some(({ date, weight }) => date === lastDay && isSameValue(weight, current)))
      return undefined
    record.basicInfo.weight = latest?.weight ?? undefined
    record.basicInfo.bmi = latest?.bmi ?? undefined
    Object.assign(record, { weight: record.basicInfo.weight, bmi: record.basicInfo.bmi })
  }
  return latest
}

export const getCheckinData = (kind: CheckinKind) => getHealthRecord().checkinData?.[kind] ?? null

/** Newest save first. */
export const getCheckinHistory = (kind: CheckinKind) => getHealthRecord().checkinHistory?.[kind] ?? []

export const getTodayCheckin = (kind: CheckinKind) => getCheckinHistory(kind).find(isOfDay(todayText())) ?? null

export const getLatestCheckin = (kind: CheckinKind) => latestOf(kind, getCheckinHistory(kind)) ?? null
