import { computed } from 'vue'
import { isOtherMember, memberIdOf, useFamilyStore } from '@/stores/family'

/** Says whose readings these are. Undefined for the user's own. */
export function useMemberNotice(memberId: string) {
  const family = useFamilyStore()
  const isOfRelative = isOtherMember(memberId)
  // Opened by its address, the page may be the first that needs the family.
  if (isOfRelative && !family.loaded) void family.load()

  return computed(() => {
    if (!isOfRelative) return undefined
    const name = family.members.find(member => memberIdOf(member) === Number(memberId))?.name
    return `以下是${name || '家人'}的记录`
  })
}
