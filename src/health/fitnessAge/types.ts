export type FitnessAgeType = 'excellent' | 'good' | 'normal' | 'warning' | 'danger' | 'severe'
export type FitnessDimension = 'posture' | 'exercise' | 'sleep' | 'diet' | 'mental' | 'behavior' | 'disease'
export type FitnessDims = Record<FitnessDimension, number>

export interface FitnessDimDetail {
  value: number
  label: string
  desc: string
}

/** The actual age adjusted for lifestyle and diseases, in years with one decimal. */
export interface FitnessAge {
  fitnessAge: number | null
  fitnessAgeDeviation: number
  fitnessAgeDims: FitnessDims
  fitnessAgeDimDetails: Record<FitnessDimension, FitnessDimDetail>
  fitnessAgeBaseline: 0
  fitnessAgeStatus: string
  fitnessAgeType: FitnessAgeType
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
  /** The two that add the most years. */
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
