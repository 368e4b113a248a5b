import type { Fields } from '@/lib/json'

/** A number, or the text that a form keeps of it. */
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

export type WeightStatus = 'unknown' | 'underweight' | 'normal' | 'overweight' | 'obese'
export type DietRestriction = 'low-salt' | 'low-sugar' | 'low-fat' | 'low-calorie' | 'high-fiber'

/** What a record tells of a person's health: declared, or shown by repeated readings. */
export interface HealthConditions {
  hasHypertension: boolean
  hasDiabetes: boolean
  hasHyperlipidemia: boolean
  hasHyperuricemia: boolean
  hasHeartDisease: boolean
  hasCoronaryHeartDisease: boolean
  hasConstipation: boolean
  hasDiarrhea: boolean
  hasSleepProblem: boolean
  hasDepression: boolean
  hasAnxiety: boolean
  hasMentalIssue: boolean
  weightStatus: WeightStatus
  dietRestrictions: DietRestriction[]
  /** The averages are those of the elevated readings; 0 when there are none. */
  bp: {
    elevatedDays: number
    avgSystolic: number
    avgDiastolic: number
    /** Elevated only after sport, coffee and the like. */
    interfereOnly: boolean
  }
  /** High on a single day. */
  glucoseSingle: boolean
  uricSingle: boolean
}

export interface ProfileContext {
  age: number | null
  gender: string
  bmi: number | null
  height: number | null
  weight: number | null
}

export type AgeGroup = 'unknown' | 'young' | 'middle' | 'elderly'
export type FitnessAgeType = 'excellent' | 'good' | 'normal' | 'warning' | 'danger' | 'severe'
export type FitnessDimension = 'posture' | 'exercise' | 'sleep' | 'diet' | 'mental' | 'behavior' | 'disease'
export type FitnessDims = Record<FitnessDimension, number>

export interface FitnessDimDetail {
  value: number
  label: string
  desc: string
}

/** The person's age moved up or down by the way they live; in years with one decimal. */
export interface FitnessAge {
  fitnessAge: number | null
  fitnessAgeDeviation: number
  fitnessAgeDims: FitnessDims
  fitnessAgeDimDetails: Record<FitnessDimension, FitnessDimDetail>
  fitnessAgeBaseline: 0
  fitnessAgeStatus: string
  fitnessAgeType: FitnessAgeType
}

export interface HealthProfile extends ProfileContext, HealthConditions, FitnessAge {
  ageGroup: AgeGroup
  exerciseLevel: 'low' | 'normal'
}

export interface FitnessAgeCause {
  key: FitnessDimension
  label: string
  char: string
  value: number
}

export interface FitnessAgeSummary {
  has: boolean
  age: number | null
  ageText: string
  actualAge: number | null
  deviation: number
  deviationText: string
  tone: 'good' | 'bad' | 'flat'
  /** Health index, 55 to 98. */
  hpi: number | null
  /** The heaviest two. */
  causes: FitnessAgeCause[]
  statusText: string
}

/** A snapshot of the fitness age. */
export interface FitnessAgeEntry {
  date: string
  timestamp: number
  fitnessAge: number | null
  deviation: number
  dims: FitnessDims
  actualAge: number | null
}

/** A record of the medical pages, mirrored from the server. */
export interface MedicalRecord {
  id: number | string
  serverId?: number | string | null
  [field: string]: unknown
}

/** Everything the phone knows of a person's health, stored as one value. */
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
  medicalHistory?: Fields
  visitRecord?: MedicalRecord[]
  checkRecord?: MedicalRecord[]
  prescription?: MedicalRecord[]
  medication?: MedicalRecord[]
  hospitalization?: MedicalRecord[]
  physicalExam?: MedicalRecord[]
  /** Copies from `basicInfo`, for readers that lay the record over the user's information. */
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
