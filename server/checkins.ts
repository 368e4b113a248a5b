import type { FoodItem, VitalKind } from '@/services/healthArchive'
import { localDateTimeText, toDateText } from '@/utils/dates'
import {
  checkinDateFields,
  checkinKinds,
  type CheckinKindInfo,
  type CheckinPath,
} from '@/utils/healthRecord/checkinKinds'
import { isObject, type Fields } from '@/utils/json'
import { answer, readBody, Refusal, refuseOtherMembers, takeFields, type Api } from './reply'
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

const foodFields = ['name', 'totalCalorie', 'weight', 'emoji'] as const satisfies (keyof FoodItem)[]
const mostFoods = 200

/** A row of any kind; the other fields are the kind's own. */
interface Row extends Fields {
  id: number
  created_at: string
}

export function checkinRoutes(api: Api, store: Store): void {
  api.post('/checkin/:path/add', async call => {
    const body = await readBody(call)
    refuseOtherMembers(call.var.person, body.memberId)
    addCheckin(store, call.var.person, call.req.param('path'), body)
    return answer(call, null)
  })
}

export function addCheckin(store: Store, person: Person, path: string, body: Fields, now = store.now()): void {
  const kind = findKind(path, body)
  const row = { ...readRow(kind, body, now), id: store.newId(), created_at: localDateTimeText(now) }
  keepRow(person, kind.path, row)
}

type UploadedKind = CheckinKindInfo & Required<Pick<CheckinKindInfo, 'path' | 'fields'>>

/** Workouts and steps share a path; the fields that were sent tell them apart. */
function findKind(path: string, body: Fields): UploadedKind {
  const kinds = checkinKinds.filter((kind): kind is UploadedKind => kind.path === path)
  if (!kinds.length) throw new Refusal(404, '没有这种打卡记录')
  const kind = kinds.find(({ fields }) => fields.some(([local, field]) => local !== 'date' && field in body))
  if (!kind) throw new Refusal(400, '打卡内容为空')
  return kind
}

function readRow({ path, fields }: UploadedKind, body: Fields, now: Date): Fields {
  const { foods, ...plain } = body
  const row: Fields = takeFields(
    plain,
    fields.map(([, field]) => field),
  )
  if (path === 'diet' && Array.isArray(foods)) {
    row.foods = foods.slice(0, mostFoods).map(food => takeFields(isObject(food) ? food : {}, foodFields))
  }
  const dateField = fields.find(([local]) => local === 'date')?.[1] ?? 'created_at'
  const date = String(row[dateField] ?? toDateText(now))
  if (!/^\d{4}-\d{2}-\d{2}/.test(date)) throw new Refusal(400, '日期格式不正确')
  row[dateField] = dateField.endsWith('_time') ? withTime(date) : date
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
  const dayOf = (any: Row) => timeOf(path, any).slice(0, 10)
  const sameDay = isDayTotal(row) && rows.find(old => isDayTotal(old) && dayOf(old) === dayOf(row))
  if (sameDay) Object.assign(sameDay, row, { id: sameDay.id })
  else rows.push(row)
  rows.sort((a, b) => timeOf(path, b).localeCompare(timeOf(path, a)) || b.id - a.id)
  if (path === 'weight' && rows[0] === row) Object.assign(person.profile, takeFields(row, ['weight']))
}

/** Gives a person the rows of another account of theirs. */
export function moveCheckins(from: Person, into: Person): void {
  for (const path of Object.keys(vitalKinds) as CheckinPath[]) {
    for (const row of rowsOf(from, path)) keepRow(into, path, row)
  }
}
