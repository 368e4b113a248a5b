import { writeItem } from '@/kit/storage'
import { currentOpenid } from '@/utils/identity'
import { getHealthRecordByKey, recordKeyOf } from './record'

const medicalLists = [
  'visitRecord',
  'checkRecord',
  'prescription',
  'medication',
  'hospitalization',
  'physicalExam',
] as const

export type MedicalList = (typeof medicalLists)[number]

/** After two accounts were merged, the remaining one gets the other's copies: they hold what the server doesn't have. */
export function takeOverMedicalLists(formerOpenid: string): void {
  const openid = currentOpenid()
  const former = getHealthRecordByKey(formerOpenid)
  const lists = medicalLists.filter(list => former[list]?.length)
  if (openid === formerOpenid || !lists.length) return
  const record = getHealthRecordByKey(openid)
  for (const list of lists) {
    record[list] = [...(former[list] ?? []), ...(record[list] ?? [])]
    former[list] = []
  }
  writeItem(recordKeyOf(openid), record)
  writeItem(recordKeyOf(formerOpenid), former)
}
