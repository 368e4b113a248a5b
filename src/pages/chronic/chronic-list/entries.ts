import type { ChronicCategory } from '@/health/chronic/diseases'
import { historyOf } from '@/health/history/history'
import type { HealthRecord } from '@/health/record'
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

/** Choices of the medical history that name no disease by themselves. */
const notDiseases = ['无', '过敏史', '其他']

/** The diseases of the device's medical history, and of the server's while the device lacks the whole history. */
export function recordedDiseases({ medicalHistory, isHistoryPartial, _serverArchive }: HealthRecord): string[] {
  const { diseases, otherDisease } = historyOf(medicalHistory)
  const onServer = medicalHistory && !isHistoryPartial ? [] : historyOf(_serverArchive).diseases
  return [...onServer, ...diseases]
    .map(name => (name === '其他' && otherDisease ? `其他:${otherDisease}` : name))
    .filter(name => !notDiseases.includes(name))
}

/** Puts the user first, with their recorded diseases added. A person without relatives isn't among `members`. */
export function withUser(members: FamilyMember[], userId: number | null, recorded: string[]): FamilyMember[] {
  const user = members.find(({ id, memberId }) => Number(id ?? memberId) === userId)
  const chronicDiseases = [...new Set([...(user?.chronicDiseases ?? []), ...recorded])]
  return [{ id: userId, name: user?.name, chronicDiseases }, ...members]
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
