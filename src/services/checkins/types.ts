import type { NumberText } from '@/health/record'
import type { Fields } from '@/lib/json'

/** What the entries of every kind share. Pages, the assistant and the archive write them, so most fields may be missing. */
export interface ListEntry {
  /** The same in the list and in the health record. */
  id?: number | string
  /** The day of the measurement: 2024-05-01. */
  date: string
  time?: string
  /** Stored in three formats; `readCheckins` gives it as 2024-05-01 09:05:00. */
  createTime?: number | string
  /** When the server received it. Not stored. */
  uploadTime?: string
  remark?: string
  source?: string
  /** The id of its row on the server, once that is known. */
  _serverId?: number | string | null
  /** The id of the scale's record that it came from. */
  _scaleId?: number | string | null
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
}

/** A weight as the weight pages show it. A number that isn't known is 0. */
export interface Weight extends ListEntry {
  /** When it was measured: 2024-05-01 09:05:00, or the day alone. */
  createTime: string
  weight: number
  /** Its own, else that of the basic information. */
  height: number
  waist: number
  hip: number
  bmi: number
  source: '智能秤' | '用户上传'
  /** Whether the scale showed this weight. One that was typed on the same day only shares the body composition. */
  isWeighing: boolean
  bodyData: Fields | null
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
  /** The form on the check-in hub names the shape, the entry page the type; both use the same seven numbers. */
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
