import { localDateTimeText, measuredTime } from '@/lib/dates'
import { isObject, type Fields } from '@/lib/json'
import { checkinDateFields, checkinKinds, type CheckinKindInfo, type CheckinPath } from '@/services/checkins/kinds'
import type { FoodItem, VitalKind } from '@/services/healthArchive'
import { readDay, RequestError, pickFields } from '../../http'
import type { Person, Store } from '../../store'

/** The key in `person.vitals` for each path. */
const vitalKinds: Record<CheckinPath, VitalKind> = {
  'blood-pressure': 'bloodPressure',
  'blood-sugar': 'bloodSugar',
  'blood-lipid': 'bloodLipid',
  'heart-rate': 'heartRate',
  weight: 'weight',
  sleep: 'sleep',
  exercise: 'exercise',
  poop: 'poop',
  water: 'water',
  diet: 'diet',
}
const paths = Object.keys(vitalKinds) as CheckinPath[]

/** What only the disease pages send. */
const furtherFields: Partial<Record<CheckinPath, string[]>> = {
  'blood-pressure': ['period'],
  'blood-sugar': ['notes'],
  'blood-lipid': ['notes'],
}

const foodFields = ['name', 'totalCalorie', 'weight', 'emoji'] as const satisfies (keyof FoodItem)[]
const maxFoods = 200

/** A row of any kind; the other fields depend on the kind. */
interface Row extends Fields {
  id: number
  created_at: string
}

export function findPath(path: string): CheckinPath {
  const known = paths.find(name => name === path)
  if (!known) throw new RequestError(404, '没有这种打卡记录')
  return known
}

export function addCheckin(store: Store, person: Person, path: CheckinPath, body: Fields, now = store.now()): void {
  const created_at = localDateTimeText(now)
  const row = readRow(findKind(path, body), body, created_at)
  insertRow(person, path, Object.assign(row, { id: store.newId(), created_at }))
}

type UploadedKind = CheckinKindInfo & Required<Pick<CheckinKindInfo, 'path' | 'fields'>>

/** Workouts and steps share a path; the fields that were sent decide the kind. */
function findKind(path: CheckinPath, body: Fields): UploadedKind {
  const kind = checkinKinds.find(
    (info): info is UploadedKind =>
      info.path === path &&
      Boolean(Object.entries(info.fields ?? {}).some(([local, field]) => local !== 'date' && field in body)),
  )
  if (!kind) throw new RequestError(400, '打卡内容为空')
  return kind
}

function readRow({ path, fields }: UploadedKind, body: Fields, createdAt: string): Fields {
  const { foods, ...plain } = body
  const row: Fields = pickFields(plain, [...Object.values(fields), ...(furtherFields[path] ?? [])])
  if (path === 'diet' && Array.isArray(foods)) {
    row.foods = foods.slice(0, maxFoods).map(food => pickFields(isObject(food) ? food : {}, foodFields))
  }
  const dateField = fields.date ?? 'created_at'
  const isTime = dateField.endsWith('_time')
  if (row[dateField] !== undefined) readDay(row[dateField])
  const date = String(row[dateField] ?? createdAt.slice(0, isTime ? 19 : 10))
  row[dateField] = isTime ? withTime(date) : date
  // Weighings are ordered by time, but the app sends only their day.
  if (path === 'weight') row.measure_time = withTime(date)
  return row
}

const withTime = (date: string) => (date.length === 10 ? `${date} 00:00:00` : date)

export const rowsOf = (person: Person, path: CheckinPath) =>
  (person.vitals[vitalKinds[path]] ??= []) as unknown as Row[]

function timeOf(path: CheckinPath, row: Row): string {
  const field = checkinDateFields.get(path)?.find(name => row[name])
  return measuredTime(String(field && row[field]), row.created_at)
}

const isDayTotal = (row: Row) => 'total_ml' in row || 'steps' in row

/**
 * Keeps the rows sorted, newest first. Water and steps have one row a day: the latest amount, the highest step count.
 * The newest weighing is also the weight in the profile.
 */
function insertRow(person: Person, path: CheckinPath, row: Row): void {
  const rows = rowsOf(person, path)
  const time = timeOf(path, row)
  const day = time.slice(0, 10)
  // The list is long and new rows belong near its start, so the search stops at the first older day.
  const older = rows.findIndex(old => timeOf(path, old) < day)
  const newer = older < 0 ? rows : rows.slice(0, older)
  const sameDay = isDayTotal(row) && newer.find(old => isDayTotal(old) && timeOf(path, old).startsWith(day))
  if (sameDay) {
    const steps = Math.max(Number(row.steps), Number(sameDay.steps))
    // When two accounts are merged, the incoming row may be the older one.
    if (row.created_at >= sameDay.created_at) Object.assign(sameDay, row, { id: sameDay.id })
    if ('steps' in sameDay) sameDay.steps = steps
    return
  }
  const isBefore = (old: Row) => timeOf(path, old) > time || (timeOf(path, old) === time && old.id > row.id)
  const place = newer.findIndex(old => !isBefore(old))
  rows.splice(place < 0 ? newer.length : place, 0, row)
  if (path === 'weight' && rows[0] === row) person.profile.weight = weightOf(row)
}

const weightOf = (row: Row | undefined) => pickFields(row ?? {}, ['weight']).weight

/** If the profile's weight came from the deleted row, it falls back to the previous weighing. */
export function deleteCheckin(person: Person, path: CheckinPath, id: string): void {
  const rows = rowsOf(person, path)
  const index = rows.findIndex(row => String(row.id) === id)
  const [row] = index < 0 ? [] : rows.splice(index, 1)
  if (!row) throw new RequestError(404, '这条记录不存在，可能已被删除')
  const wasCurrent = path === 'weight' && index === 0 && Number(row.weight) === Number(person.profile.weight)
  if (wasCurrent) person.profile.weight = weightOf(rows[0])
}

export function copyCheckins(from: Person, into: Person): void {
  for (const path of paths) {
    for (const row of rowsOf(from, path)) insertRow(into, path, row)
  }
}
