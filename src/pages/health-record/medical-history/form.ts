import { diseaseChoices } from '@/health/history/diseases.content'
import { diseaseStatusOf, historyOf } from '@/health/history/history'
import type { MedicalHistory } from '@/health/history/types'

/** The names that are choices, in their order. "无" yields to any disease. */
function asTicks(names: string[]): string[] {
  const ticks = diseaseChoices.filter(name => names.includes(name))
  return ticks.length > 1 ? ticks.filter(name => name !== '无') : ticks
}

/** `isKnown` is false while the server may hold diseases that aren't shown: then "无" is never ticked by itself. */
export function toggleDisease(ticks: string[], name: string, isKnown: boolean): string[] {
  if (name === '无') return ticks.includes('无') ? [] : ['无']
  const toggled = asTicks(ticks.includes(name) ? ticks.filter(other => other !== name) : [...ticks, name])
  return isKnown && !toggled.length ? ['无'] : toggled
}

/** What is saved of a form: the status of an unticked disease is left out. */
export function recordOf(form: MedicalHistory): MedicalHistory {
  const status = Object.entries(form.diseaseStatus).filter(([disease]) => form.diseases.includes(disease))
  return { ...form, diseaseStatus: Object.fromEntries(status) }
}

export function formOf(stored?: Partial<MedicalHistory>): MedicalHistory {
  const { diseases, diseaseStatus, ...rest } = recordOf(historyOf(stored))
  return { diseases: asTicks(diseases), diseaseStatus: diseaseStatusOf(diseaseStatus), ...rest }
}

/** Answers the open questions with "无". */
export const withDefaults = (form: MedicalHistory): MedicalHistory => ({
  ...form,
  diseases: form.diseases.length ? form.diseases : ['无'],
  surgery: form.surgery || '无',
  trauma: form.trauma || '无',
  familyHistory: form.familyHistory || '无',
})

const joinRecords = <Item extends object>(typed: Item[], loaded: Item[]) =>
  loaded.length ? [...typed.filter(record => Object.values(record).some(Boolean)), ...loaded] : typed

/** Completes a form that was begun before the server's history arrived. Ticks and records add to the server's. */
export const fillUntouched = (typed: MedicalHistory, loaded: MedicalHistory): MedicalHistory =>
  withDefaults({
    ...typed,
    diseases: typed.diseases.includes('无') ? ['无'] : asTicks([...typed.diseases, ...loaded.diseases]),
    diseaseStatus: diseaseStatusOf(typed.diseaseStatus, loaded.diseaseStatus),
    allergyDetail: typed.allergyDetail || loaded.allergyDetail,
    surgery: typed.surgery || loaded.surgery,
    surgeryRecords: joinRecords(typed.surgeryRecords, loaded.surgeryRecords),
    trauma: typed.trauma || loaded.trauma,
    traumaRecords: joinRecords(typed.traumaRecords, loaded.traumaRecords),
    familyHistory: typed.familyHistory || loaded.familyHistory,
    familyHistoryDetail: typed.familyHistory === '无' ? '' : typed.familyHistoryDetail || loaded.familyHistoryDetail,
  })
