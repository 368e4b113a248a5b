/** Empty while the question is unanswered. */
export type Answer = '有' | '无' | ''

export type Surgery = Record<'name' | 'time', string>
export type Trauma = Record<'name' | 'time' | 'location', string>

/** For each disease, the answers of its status panel by field key. */
export type DiseaseStatus = Record<string, Record<string, string>>

export interface MedicalHistory {
  /** ["无"] when the person has had none. */
  diseases: string[]
  diseaseStatus: DiseaseStatus
  /** Only on the device. */
  tumorName: string
  /** Only on the device. */
  otherDisease: string
  allergyDetail: string
  surgery: Answer
  surgeryRecords: Surgery[]
  trauma: Answer
  traumaRecords: Trauma[]
  familyHistory: Answer
  familyHistoryDetail: string
}
