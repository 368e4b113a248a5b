import { readItem, writeItem } from '@/kit/storage'
import { numberOf } from '@/lib/numbers'
import { localDateTimeText, todayText } from '@/lib/dates'
import type { ListKind } from './healthRecord/checkinKinds'
import { _getOpenid } from './healthRecord/context'
import type { NumberText } from '@/health/record'
import { isObject, objectsOf, textOf, type Fields } from '@/lib/json'

/** What the entries of every list share. Pages, the assistant and the archive write them, so most fields may be missing. */
export interface ListEntry {
  id?: number | string
  /** 2024-05-01 */
  date: string
  time?: string
  createTime?: number | string
  remark?: string
  source?: string
  _serverId?: number | string | null
}

export interface BloodPressureEntry extends ListEntry {
  systolic?: number
  diastolic?: number
  pulse?: number
  period?: string
}

export interface BloodSugarEntry extends ListEntry {
  value?: number
  period?: string
}

export interface BloodLipidEntry extends ListEntry {
  totalCholesterol?: number
  triglyceride?: number
  hdl?: number
  ldl?: number
}

export interface HeartRateEntry extends ListEntry {
  value?: number
}

export interface WeightEntry extends ListEntry {
  weight?: number
  value?: number
  height?: number
  waist?: NumberText
  hip?: NumberText
  bmi?: NumberText
  bodyData?: Fields | null
  _scaleId?: number | string | null
}

export interface SleepEntry extends ListEntry {
  type?: 'sleep'
  hours?: number
  /** The assistant's name for the hours. */
  value?: number
  quality?: string
}

export interface SportEntry extends ListEntry {
  type?: 'sport'
  sportId?: NumberText
  sportName?: string
  icon?: string
  /** Minutes. */
  duration?: number
  /** Kilocalories. */
  calorie?: number
  caloriePerMin?: NumberText
}

export interface PoopEntry extends ListEntry {
  type?: 'poop'
  /** The form on the check-in hub names the shape, the entry page the type; both number the same seven. */
  shapeId?: number | null
  shapeName?: string
  shape?: number
  typeId?: number
  typeName?: string
  typeIcon?: string
  typeDesc?: string
  typeScore?: number
  colorId?: number
  colorName?: string
  color?: NumberText
  colorNormal?: boolean
  amount?: number | null
  amountText?: string
  smell?: number | null
  smellText?: string
  feeling?: number | null
  feelingText?: string
  feelingIcon?: string
  timePeriod?: 'am' | 'pm'
  duration?: string
  durationText?: string
}

export type MealKey = 'breakfast' | 'lunch' | 'dinner' | 'snack'

export interface EatenFood {
  name: string
  totalCalorie: number
  /** Grams eaten. */
  weight?: NumberText
  emoji?: string
}

/** A day's meals, or one meal's photo: the latter has `photo` and no `meals`. */
export interface DietEntry extends ListEntry {
  type?: 'diet'
  meals?: Partial<Record<MealKey, EatenFood[]>>
  totalCalorie?: number
  mealCount?: number
  meal?: MealKey
  mealName?: string
  photo?: string
}

export interface WaterRecord {
  id?: number | string
  cups?: number
  ml?: number
  time?: string
  createTime?: number | string
}

export interface WaterEntry extends ListEntry {
  type?: 'water'
  value?: number
  totalMl?: number
  total_ml?: number
  totalCups?: number
  records?: WaterRecord[]
}

export interface ListEntries {
  'blood-pressure': BloodPressureEntry
  'blood-sugar': BloodSugarEntry
  'blood-lipid': BloodLipidEntry
  'heart-rate': HeartRateEntry
  weight: WeightEntry
  sleep: SleepEntry
  sport: SportEntry
  poop: PoopEntry
  diet: DietEntry
  water: WaterEntry
}

/** Colours 1 to 6 of the stool page in the numbers of the check-in hub, which the health record and the server share. */
const hubColorIds = [3, 4, 6, 7, 8, 1]

export const hubPoopColorId = (pageColorId: number | undefined) => hubColorIds[Number(pageColorId) - 1]

/** The assistant gives its entries no id, and the stool page colours of its own. What is written back has both in order. */
function soundEntry<Entry extends ListEntry & Pick<PoopEntry, 'colorId' | 'colorNormal'>>(entry: Entry): Entry {
  const { id, date, colorNormal } = entry
  if (id !== undefined && typeof date === 'string' && colorNormal === undefined) return entry
  return {
    ...entry,
    id: id ?? `noted_${textOf(entry.time) || textOf(entry.createTime) || textOf(date)}`,
    date: textOf(date),
    ...(colorNormal !== undefined && { colorId: hubPoopColorId(entry.colorId), colorNormal: undefined }),
  }
}

/** What every entry has that is recorded now. */
export const newEntry = () => ({ id: Date.now(), date: todayText(), createTime: localDateTimeText() })

const listKey = (list: ListKind) => `health_checkin_${_getOpenid()}_${list}`

/** The signed-in person's entries of a kind, newest first. */
export function readCheckinList<Kind extends ListKind>(list: Kind): ListEntries[Kind][] {
  return objectsOf<ListEntries[Kind]>(readItem(listKey(list))).map(soundEntry)
}

export function writeCheckinList<Kind extends ListKind>(list: Kind, entries: ListEntries[Kind][]): void {
  writeItem(listKey(list), entries)
}

export const cupMl = 250

/** As many cups as it takes to hold so many millilitres. */
export const wholeCups = (ml: number) => Math.ceil(ml / cupMl)

export interface WaterDay {
  date: string
  /** Newest first. */
  records: WaterRecord[]
  totalMl: number
  totalCups: number
}

export interface StepDay {
  date: string
  steps: number
  calorie?: number
  updateTime?: string
  source?: string
  stepInfo?: { step: number }
}

interface Days {
  water: WaterDay
  werun: StepDay
}

const soundDay: { [Kind in keyof Days]: (day: Fields, date: string) => Days[Kind] } = {
  water: (day, date) => ({
    date,
    records: objectsOf(day.records),
    totalMl: numberOf(day.totalMl),
    totalCups: numberOf(day.totalCups),
  }),
  werun: (day, date) => ({
    ...day,
    date,
    steps: numberOf(day.steps) || numberOf((day as Partial<StepDay>).stepInfo?.step),
  }),
}

const dayKey = (kind: keyof Days, date: string) => `${kind}_${_getOpenid()}_${date}`

/** The water or the steps of a day; null when none are stored. */
export function readDay<Kind extends keyof Days>(kind: Kind, date: string): Days[Kind] | null {
  const day = readItem(dayKey(kind, date))
  return isObject(day) ? soundDay[kind](day, date) : null
}

export function writeDay<Kind extends keyof Days>(kind: Kind, day: Days[Kind]): void {
  writeItem(dayKey(kind, day.date), day)
}
