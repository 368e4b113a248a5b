import type { FoodItem, VitalKind } from '@/services/healthArchive'
import { localDateTimeText } from '@/lib/dates'
import {
  checkinDateFields,
  checkinKinds,
  type CheckinKindInfo,
  type CheckinPath,
} from '@/utils/healthRecord/checkinKinds'
import { isObject, type Fields } from '@/lib/json'
import { answer, answerPage, readBody, readDay, Refusal, refuseOtherMembers, takeFields, type Api } from './reply'
import type { Person, Store } from './store'

/** Where the rows of each path stand in the archive. */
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

const foodFields = ['name', 'totalCalorie', 'weight', 'emoji'] as const satisfies (keyof FoodItem)[]
const mostFoods = 200

/** A row of any kind; the other fields are the kind's own. */
interface Row extends Fields {
  id: number
  created_at: string
}

export function checkinRoutes(api: Api, store: Store): void {
  api.post('/checkin/:path/add', async call => {
    const path = findPath(call.req.param('path'))
    const body = await readBody(call)
    refuseOtherMembers(call.var.person, body.memberId)
    addCheckin(store, call.var.person, path, body)
    return answer(call, null)
  })

  api.get('/checkin/:path/list', call => {
    const rows = rowsOf(call.var.person, findPath(call.req.param('path')))
    return answerPage(call, rows, { most: 500 })
  })

  api.post('/checkin/:path/delete/:id', call => {
    deleteCheckin(call.var.person, findPath(call.req.param('path')), call.req.param('id'))
    return answer(call, null)
  })
}

function findPath(path: string): CheckinPath {
  const known = paths.find(name => name === path)
  if (!known) throw new Refusal(404, '没有这种打卡记录')
  return known
}

export function addCheckin(store: Store, person: Person, path: CheckinPath, body: Fields, now = store.now()): void {
  const created_at = localDateTimeText(now)
  const row = readRow(findKind(path, body), body, created_at)
  keepRow(person, path, Object.assign(row, { id: store.newId(), created_at }))
}

type UploadedKind = CheckinKindInfo & Required<Pick<CheckinKindInfo, 'path' | 'fields'>>

/** Workouts and steps share a path; the fields that were sent tell them apart. */
function findKind(path: CheckinPath, body: Fields): UploadedKind {
  const kind = checkinKinds.find(
    (info): info is UploadedKind =>
      info.path === path && Boolean(info.fields?.some(([local, field]) => local !== 'date' && field in body)),
  )
  if (!kind) throw new Refusal(400, '打卡内容为空')
  return kind
}

function readRow({ path, fields }: UploadedKind, body: Fields, createdAt: string): Fields {
  const { foods, ...plain } = body
  const row: Fields = takeFields(
    plain,
    fields.map(([, field]) => field),
  )
  if (path === 'diet' && Array.isArray(foods)) {
    row.foods = foods.slice(0, mostFoods).map(food => takeFields(isObject(food) ? food : {}, foodFields))
  }
  const dateField = fields.find(([local]) => local === 'date')?.[1] ?? 'created_at'
  const isTime = dateField.endsWith('_time')
  if (row[dateField] !== undefined) readDay(row[dateField])
  const date = String(row[dateField] ?? createdAt.slice(0, isTime ? 19 : 10))
  row[dateField] = isTime ? withTime(date) : date
  // Weighings are ordered by time, but the app sends their day alone.
  if (path === 'weight') row.measure_time = withTime(date)
  return row
}

const withTime = (date: string) => (date.length === 10 ? `${date} 00:00:00` : date)

const rowsOf = (person: Person, path: CheckinPath) => (person.vitals[vitalKinds[path]] ??= []) as unknown as Row[]

function timeOf(path: CheckinPath, row: Row): string {
  const field = checkinDateFields.get(path)?.find(name => row[name])
  return String(field && row[field])
}

const isDayTotal = (row: Row) => 'total_ml' in row || 'steps' in row

/**
 * Puts a row among the others, newest first. Of a day's water or steps there is one row, with the latest amount.
 * The newest weighing is also the weight in the profile.
 */
function keepRow(person: Person, path: CheckinPath, row: Row): void {
  const rows = rowsOf(person, path)
  const time = timeOf(path, row)
  const day = time.slice(0, 10)
  // The list is long and what is new belongs to its beginning: the search ends at the first older day.
  const older = rows.findIndex(old => timeOf(path, old) < day)
  const newer = older < 0 ? rows : rows.slice(0, older)
  const sameDay = isDayTotal(row) && newer.find(old => isDayTotal(old) && timeOf(path, old).startsWith(day))
  if (sameDay) {
    const steps = Math.max(Number(row.steps), Number(sameDay.steps))
    // Rows of another account of the same person may be older.
    if (row.created_at >= sameDay.created_at) Object.assign(sameDay, row, { id: sameDay.id })
    if ('steps' in sameDay) sameDay.steps = steps
    return
  }
  const isBefore = (old: Row) => timeOf(path, old) > time || (timeOf(path, old) === time && old.id > row.id)
  const place = newer.findIndex(old => !isBefore(old))
  rows.splice(place < 0 ? newer.length : place, 0, row)
  if (path === 'weight' && rows[0] === row) person.profile.weight = weightOf(row)
}

const weightOf = (row: Row | undefined) => takeFields(row ?? {}, ['weight']).weight

/** The weight in the profile follows when it came from the deleted weighing. */
export function deleteCheckin(person: Person, path: CheckinPath, id: string): void {
  const rows = rowsOf(person, path)
  const index = rows.findIndex(row => String(row.id) === id)
  const [row] = index < 0 ? [] : rows.splice(index, 1)
  if (!row) throw new Refusal(404, '这条记录不存在，可能已被删除')
  const wasCurrent = path === 'weight' && index === 0 && Number(row.weight) === Number(person.profile.weight)
  if (wasCurrent) person.profile.weight = weightOf(rows[0])
}

/** Gives a person the rows of another account of theirs. */
export function moveCheckins(from: Person, into: Person): void {
  for (const path of paths) {
    for (const row of rowsOf(from, path)) keepRow(into, path, row)
  }
}
