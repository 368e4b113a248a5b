import type { Fields } from '@/lib/json'
import type { FitnessAgeEntry } from './fitnessAge/types'
import type { MedicalHistory } from './history/types'

/** A number, or a number as text from a form. */
export type NumberText = number | string

export interface BasicInfo {
  name?: string
  gender?: string
  /** 1970-12-31 */
  birthday?: string
  age?: number
  /** Centimetres. */
  height?: NumberText
  /** Kilograms. */
  weight?: NumberText
  bmi?: NumberText
  waist?: NumberText
  hip?: NumberText
  phone?: string
  bloodType?: string
  smoking?: string
  drinking?: string
  maritalStatus?: string
  occupation?: string
  education?: string
  exerciseHabit?: string
  dietHabit?: string
  sleepHours?: NumberText
  birthdayType?: string
  allergies?: string
  city?: string
  nation?: string
  address?: string
  hobby?: string
  religion?: string
  emergencyContact?: string
  emergencyPhone?: string
  emergencyRelation?: string
  /** When the person last typed their height or weight, in milliseconds. */
  typedAt?: number
}

/** What a page records; each kind has its own fields. */
export interface CheckinValues {
  id?: number | string
  /** 2024-05-01; today when missing. */
  date?: string
  createTime?: number | string
  memberId?: NumberText | null
  /** The value is the whole day's, not an amount to add (water and steps). */
  replace?: boolean
  weight?: NumberText | null
  height?: NumberText | null
  waist?: NumberText | null
  hip?: NumberText | null
  bmi?: NumberText | null
  [field: string]: unknown
}

/** One check-in as the health record keeps it. */
export interface CheckinEntry extends CheckinValues {
  id: number | string
  date: string
  createTime: number | string
  /** Milliseconds; entries from the server have none. */
  updateTime?: number
  _serverId?: number | string | null
}

export interface HealthTestResult {
  testType: string
  testName: string
  score: NumberText
  level: string
  /** 2024-05-01 09:05 */
  date: string
  timestamp: number
  detail: Fields | null
}

/** A record of the medical pages, mirrored from the server. */
export interface MedicalRecord {
  id: number | string
  serverId?: number | string | null
  [field: string]: unknown
}

/** All health data of one person on this device, stored as one value. */
export interface HealthRecord {
  basicInfo?: BasicInfo
  /** The latest entry of each kind. */
  checkinData?: Record<string, CheckinEntry | undefined>
  /** The entries of each kind, newest save first. */
  checkinHistory?: Record<string, CheckinEntry[]>
  healthTest?: { latest?: Record<string, HealthTestResult>; history?: HealthTestResult[] }
  fitnessAgeHistory?: FitnessAgeEntry[]
  lastFitnessAgeUpdate?: number
  hasHypertension?: boolean
  hasDiabetes?: boolean
  hasHyperlipidemia?: boolean
  hasHyperuricemia?: boolean
  hasHeartDisease?: boolean
  hasCoronaryHeartDisease?: boolean
  healthAgeQuiz?: Fields
  exerciseLevel?: string
  sleepData?: { averageHours?: number; quality?: string }
  /** Readers also accept the diseases under `history`. */
  medicalHistory?: Partial<MedicalHistory> & { history?: string[] }
  /** The history was saved while the server's couldn't be loaded, so it may lack what that one holds. */
  isHistoryPartial?: boolean
  visitRecord?: MedicalRecord[]
  checkRecord?: MedicalRecord[]
  prescription?: MedicalRecord[]
  medication?: MedicalRecord[]
  hospitalization?: MedicalRecord[]
  physicalExam?: MedicalRecord[]
  /** Copies from `basicInfo`, for code that merges the record with the account's user info. */
  name?: string
  gender?: string
  birthday?: string
  height?: NumberText
  weight?: NumberText
  bmi?: NumberText
  phone?: string
  _serverArchive?: Fields
  fitnessAge?: number
}

export interface HealthGoals {
  targetWeight: NumberText
  targetDate: string
  dailySteps: number
  /** Millilitres. */
  dailyWater: number
  /** Workouts. */
  weeklyExercise: number
  /** Hours. */
  dailySleep: number
}
