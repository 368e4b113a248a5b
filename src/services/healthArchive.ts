/*
 * Describes the reply of the full health archive and fetches it. The row types extend a common
 * base, `VitalRows` ties each kind to its row type, and `ServerArchive` derives its `vitals` from
 * that map. Nearly every field may be missing or null, and the types check nothing at run time, so
 * the code that reads a reply has to convert and test the values itself.
 */
import { apiClient } from '@/services/http'

/** A number column: some of them arrive as text, and an empty one as null. */
export type NumberColumn = number | string | null
export type TextColumn = string | null

/**
 * The id may be a number or text, so compare ids only after bringing both to one type.
 */
export interface ServerRow {
  id: number | string
  created_at?: TextColumn
}

/**
 * The pulse has two possible names here and the note has three, all optional. Code that reads only
 * one of them can miss a value that the row does hold.
 */
export interface BloodPressureRow extends ServerRow {
  systolic?: NumberColumn
  diastolic?: NumberColumn
  heart_rate?: NumberColumn
  pulse?: NumberColumn
  notes?: TextColumn
  note?: TextColumn
  remark?: TextColumn
  period?: TextColumn
  source?: TextColumn
  measure_time?: TextColumn
}

export interface BloodSugarRow extends ServerRow {
  value?: NumberColumn
  period?: TextColumn
  notes?: TextColumn
  source?: TextColumn
  measure_time?: TextColumn
}

/**
 * The total is declared under both spellings, and the time is a `measure_date`, where pressure and
 * sugar rows have a `measure_time`.
 */
export interface BloodLipidRow extends ServerRow {
  total_cholesterol?: NumberColumn
  totalCholesterol?: NumberColumn
  triglyceride?: NumberColumn
  hdl?: NumberColumn
  ldl?: NumberColumn
  notes?: TextColumn
  source?: TextColumn
  measure_date?: TextColumn
}

export interface HeartRateRow extends ServerRow {
  heart_rate?: NumberColumn
  value?: NumberColumn
  notes?: TextColumn
  source?: TextColumn
  measure_date?: TextColumn
  measure_time?: TextColumn
}

export interface SleepRow extends ServerRow {
  duration?: NumberColumn
  quality?: TextColumn
  notes?: TextColumn
  sleep_date?: TextColumn
}

/**
 * The descriptions are number columns, so a shape may arrive as 4 or as '4'; convert it before a
 * strict comparison or a lookup.
 */
export interface PoopRow extends ServerRow {
  shape?: NumberColumn
  color?: NumberColumn
  amount?: NumberColumn
  smell?: NumberColumn
  feeling?: NumberColumn
  notes?: TextColumn
  record_time?: TextColumn
}

/** A workout, or a day's steps: then it has `steps` and neither type, duration nor calories. */
export interface ExerciseRow extends ServerRow {
  exercise_type?: TextColumn
  duration?: NumberColumn
  calories?: NumberColumn
  steps?: NumberColumn
  exercise_date?: TextColumn
}

export interface WeightRow extends ServerRow {
  weight?: NumberColumn
  value?: NumberColumn
  height?: NumberColumn
  waist?: NumberColumn
  hip?: NumberColumn
  bmi?: NumberColumn
  measure_date?: TextColumn
  measure_time?: TextColumn
  date?: TextColumn
}

/**
 * Name and calories are required here, unlike the columns of a row. That holds only as far as the
 * server keeps to it, also for a list that was parsed from JSON text.
 */
export interface FoodItem {
  name: string
  totalCalorie: number
  weight?: NumberColumn
  emoji?: string
}

export interface DietRow extends ServerRow {
  meal_type?: TextColumn
  /** A list, or the same list as JSON text. */
  foods?: FoodItem[] | string | null
  calories?: NumberColumn
  total_calorie?: NumberColumn
  meal_count?: NumberColumn
  record_date?: TextColumn
}

/**
 * One row stands for a whole day: `total_ml` is the day's total and not a single drink, so rows of
 * the same day must not be added up.
 */
export interface WaterRow extends ServerRow {
  total_ml?: NumberColumn
  /** A list, or the same list as JSON text. */
  records?: Record<string, unknown>[] | string | null
  record_date?: TextColumn
}

/**
 * Doesn't extend `ServerRow`, and mixes both spellings: `measureTime` beside `created_at`.
 */
export interface ScaleRecord {
  id: number | string
  measureTime?: TextColumn
  created_at?: TextColumn
  weight?: NumberColumn
  bmi?: NumberColumn
  mac?: TextColumn
  bodyData?: object | null
}

export interface ArchiveProfile {
  nickname?: TextColumn
  gender?: number | string | null
  birthday?: TextColumn
  height?: NumberColumn
  weight?: NumberColumn
  phone?: TextColumn
  avatar?: TextColumn
  points?: NumberColumn
  vip_level?: NumberColumn
  gene_sample_code?: TextColumn
}

export interface ArchiveBasicInfo {
  blood_type?: TextColumn
  smoking?: TextColumn
  drinking?: TextColumn
  marital_status?: TextColumn
  occupation?: TextColumn
  education?: TextColumn
  exercise_habit?: TextColumn
  diet_habit?: TextColumn
  sleep_hours?: NumberColumn
  birthday_type?: TextColumn
}

/** The latest values of a person. */
export interface ArchiveCurrent {
  height?: NumberColumn
  weight?: NumberColumn
  bmi?: NumberColumn
  weightMeasureTime?: TextColumn
  bodyComposition?: object | null
  /**
   * The names differ from those of the rows: `heart_rate` and `measure_time` there are `heartRate`
   * and `measureTime` here. A function written for a row would find only the two pressures.
   */
  bloodPressure?: {
    systolic?: NumberColumn
    diastolic?: NumberColumn
    heartRate?: NumberColumn
    measureTime?: TextColumn
  } | null
  bloodSugar?: { value?: NumberColumn; period?: TextColumn; measureTime?: TextColumn } | null
  /**
   * Here `hdl` and `ldl` of the rows are called `hdlCholesterol` and `ldlCholesterol`.
   */
  bloodLipid?: {
    totalCholesterol?: NumberColumn
    triglyceride?: NumberColumn
    hdlCholesterol?: NumberColumn
    ldlCholesterol?: NumberColumn
    measureDate?: TextColumn
  } | null
}

/** The rows of each kind, newest first. */
export interface VitalRows {
  /**
   * Each entry names the type of a single row; the list around it is added in `ServerArchive`.
   */
  bloodPressure: BloodPressureRow
  bloodSugar: BloodSugarRow
  bloodLipid: BloodLipidRow
  heartRate: HeartRateRow
  sleep: SleepRow
  poop: PoopRow
  weight: WeightRow
  exercise: ExerciseRow
  diet: DietRow
  water: WaterRow
}

/**
 * Follows the keys of `VitalRows`, so a kind that is added there is at once allowed here and in
 * `vitals`.
 */
export type VitalKind = keyof VitalRows

/** The `data` of the response to GET `/health-record/full`. */
export interface ServerArchive {
  profile?: ArchiveProfile | null
  basicInfo?: ArchiveBasicInfo | null
  /**
   * The contents are unknown, so they have to be narrowed before use.
   */
  medicalHistory?: { allergy_history?: unknown; diseases?: unknown[] } | null
  current?: ArchiveCurrent | null
  /**
   * Pairs each kind with its own rows: `vitals.water?.recent` is a `WaterRow[]`. A kind may be
   * absent, but one that is present has its `recent` list, possibly empty.
   */
  vitals?: { [Kind in VitalKind]?: { recent: VitalRows[Kind][] } }
  scale?: { recent: ScaleRecord[] }
  gene?: { report_type?: TextColumn; gene_tagline?: TextColumn; highRisks?: unknown[] } | null
  dataCompleteness?: Record<string, unknown> | null
  serverTime?: string
}

/**
 * Silent, so a failure shows no toast and it is up to the caller to notice it in the reply.
 */
export const fetchHealthArchive = () => apiClient.get<ServerArchive>('/health-record/full', { silent: true })
