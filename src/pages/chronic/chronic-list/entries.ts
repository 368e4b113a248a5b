import type { ChronicCategory } from '@/health/chronic/diseases'
import { isObject, objectsOf, textOf } from '@/lib/json'
import type { FamilyMember } from '@/services/family'

export interface ChronicEntry {
  /** The disease as it was recorded, such as "2型糖尿病". */
  name: string
  icon: string
  type: ChronicCategory | 'other'
  memberId: string
  memberName: string
}

const managed = [
  { word: '高血压', type: 'hypertension', icon: '🩺' },
  { word: '糖尿病', type: 'diabetes', icon: '🍬' },
  { word: '高血脂', type: 'hyperlipidemia', icon: '🫀' },
] as const

function entryOf(name: string, memberId: string, memberName: string): ChronicEntry {
  const { type, icon } = managed.find(({ word }) => name.includes(word)) ?? { type: 'other' as const, icon: '💊' }
  return { name, icon, type, memberId, memberName }
}

/** The stored entries, then one for each disease of each member who has no entry yet. */
export function chronicEntries(stored: unknown, members: FamilyMember[]): ChronicEntry[] {
  const entries = objectsOf<ChronicEntry>(isObject(stored) && stored.chronicList)
  for (const { id, memberId, name, chronicDiseases } of members) {
    const member = textOf(id ?? memberId)
    if (!Array.isArray(chronicDiseases) || entries.some(entry => textOf(entry.memberId) === member)) continue
    entries.push(...chronicDiseases.map(disease => entryOf(textOf(disease), member, textOf(name))))
  }
  return entries
}
