import { historyOf } from '@/health/history/history'
import type { DiseaseStatus, MedicalHistory } from '@/health/history/types'
import { isObject, parseJSONSafe, textOf, type Fields } from '@/lib/json'
import { allergyText } from '@/services/healthArchive/person'

/** The server's form of a medical history. */
export interface MedicalHistoryRow {
  diseases: string[]
  disease_status: DiseaseStatus
  allergy_history: string | null
  /** JSON text of `{ has, records }`. */
  surgery_history: string | null
  /** JSON text of `{ has, records }`. */
  trauma_history: string | null
  /** JSON text of `{ has, detail }`. */
  family_history: string | null
}

export const toRow = (history: MedicalHistory): MedicalHistoryRow => ({
  diseases: history.diseases,
  disease_status: history.diseaseStatus,
  allergy_history: history.allergyDetail || null,
  surgery_history: JSON.stringify({ has: history.surgery === '有', records: history.surgeryRecords }),
  trauma_history: JSON.stringify({ has: history.trauma === '有', records: history.traumaRecords }),
  family_history: JSON.stringify({ has: history.familyHistory === '有', detail: history.familyHistoryDetail }),
})

/** The column may be an object, its JSON text, or just "有" or "无". */
function readYesOrNo(column: unknown): Fields {
  const parsed = parseJSONSafe<unknown>(column, column)
  return isObject(parsed) ? parsed : { has: parsed === '有' }
}

/** Lists and objects may also arrive as JSON text. */
export function fromRow(row: { [Column in keyof MedicalHistoryRow]?: unknown }): MedicalHistory {
  const surgery = readYesOrNo(row.surgery_history)
  const trauma = readYesOrNo(row.trauma_history)
  const family = readYesOrNo(row.family_history)
  return historyOf({
    diseases: parseJSONSafe(row.diseases, []),
    diseaseStatus: parseJSONSafe(row.disease_status, {}),
    allergyDetail: allergyText(row.allergy_history),
    surgery: surgery.has ? '有' : '无',
    surgeryRecords: surgery.has ? surgery.records : [],
    trauma: trauma.has ? '有' : '无',
    traumaRecords: trauma.has ? trauma.records : [],
    familyHistory: family.has || textOf(family.detail) ? '有' : '无',
    familyHistoryDetail: family.detail,
  })
}
