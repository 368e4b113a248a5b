import { isObject, objectsOf, textOf, type Fields } from '@/lib/json'
import { diseasePanels } from './diseases.content'
import type { Answer, DiseaseStatus, MedicalHistory } from './types'

const fieldsOf = (value: unknown): Fields => (isObject(value) ? value : {})
const answerOf = (value: unknown): Answer => (value === '有' || value === '无' ? value : '')

const textsOf = <Key extends string>(value: unknown, keys: Key[]) =>
  Object.fromEntries(keys.map(key => [key, textOf(fieldsOf(value)[key])])) as Record<Key, string>

/** Every field of every panel, from the first source that answers it. */
export function diseaseStatusOf(...sources: unknown[]): DiseaseStatus {
  const answer = (disease: string, key: string) =>
    sources.map(source => textOf(fieldsOf(fieldsOf(source)[disease])[key])).find(Boolean) ?? ''
  return Object.fromEntries(
    Object.entries(diseasePanels).map(([disease, fields]) => [
      disease,
      Object.fromEntries(fields.map(({ key }) => [key, answer(disease, key)])),
    ]),
  )
}

/** A well-formed history from stored or received values. What is missing is left unanswered. */
export function historyOf(values: { [Field in keyof MedicalHistory]?: unknown } = {}): MedicalHistory {
  return {
    diseases: Array.isArray(values.diseases) ? values.diseases.map(textOf).filter(Boolean) : [],
    diseaseStatus: diseaseStatusOf(values.diseaseStatus),
    tumorName: textOf(values.tumorName),
    otherDisease: textOf(values.otherDisease),
    allergyDetail: textOf(values.allergyDetail),
    surgery: answerOf(values.surgery),
    surgeryRecords: objectsOf(values.surgeryRecords).map(record => textsOf(record, ['name', 'time'])),
    trauma: answerOf(values.trauma),
    traumaRecords: objectsOf(values.traumaRecords).map(record => textsOf(record, ['name', 'time', 'location'])),
    familyHistory: answerOf(values.familyHistory),
    familyHistoryDetail: textOf(values.familyHistoryDetail),
  }
}

/** Whether the person has told anything, be it only that they have had no disease. */
export const hasEntries = ({ diseases, allergyDetail, surgery, trauma, familyHistory }: MedicalHistory) =>
  diseases.length > 0 || allergyDetail !== '' || [surgery, trauma, familyHistory].includes('有')
