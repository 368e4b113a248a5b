import { defineStore } from 'pinia'
import { objectsOf } from '@/lib/json'
import { fetchFamily, type FamilyData, type FamilyMember } from '@/services/family'
import { replyData } from '@/services/http'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { storage } from '@/utils/storage'

interface FamilyState {
  family: FamilyData | null
  members: FamilyMember[]
  currentMember: FamilyMember | null
  ownerMember: FamilyMember | null
  loaded: boolean
}

/** A member's id as a whole number above 0, or null: the server sends it as a number or a string. */
export function memberIdOf(member: FamilyMember | null | undefined): number | null {
  const id = Number(member?.id ?? member?.memberId)
  return Number.isInteger(id) && id > 0 ? id : null
}

/** The person's own member record, stored at sign-in. */
function defaultMember(): FamilyMember | undefined {
  const member = storage.getJSON<FamilyMember>('defaultMember')
  return memberIdOf(member) ? (member ?? undefined) : undefined
}

/** Whether a page's `memberId` names somebody other than the signed-in person. */
export const isOtherMember = (memberId: string | undefined) =>
  Boolean(memberId) && Number(memberId) !== memberIdOf(defaultMember())

function findOwner(members: FamilyMember[]): FamilyMember | undefined {
  const openid = currentOpenid()
  const marked = members.find(member => Number(member.is_owner) === 1 || member.isMain)
  const own = members.find(member => openid && (member._openid || member.openid) === openid)
  return marked ?? own ?? latestRecord(members, defaultMember())
}

/** Prefers the member's record in the family list, which is newer than the stored one. */
const latestRecord = (members: FamilyMember[], known: FamilyMember | undefined) =>
  (known && members.find(member => memberIdOf(member) === memberIdOf(known))) ?? known

export const useFamilyStore = defineStore('family', {
  state: (): FamilyState => ({ family: null, members: [], currentMember: null, ownerMember: null, loaded: false }),

  getters: {
    activeMember: state => state.currentMember,
    isSelf: state => !state.currentMember,
    ownerMemberId: state => memberIdOf(state.ownerMember),
    targetMemberId: state => memberIdOf(state.currentMember) ?? memberIdOf(state.ownerMember),
    targetMember: state => state.currentMember ?? state.ownerMember,
  },

  actions: {
    setFamily(family: FamilyData) {
      this.family = family
      this.members = objectsOf(family.members)
      this.loaded = true
      if (!this.ownerMemberId) this.ownerMember = findOwner(this.members) ?? this.ownerMember
    },

    /** Fetches the signed-in person's family. Returns its members, or null when the request fails. */
    async load(): Promise<FamilyMember[] | null> {
      const openid = currentOpenid()
      const family = isGuestOpenid(openid) ? undefined : replyData(await fetchFamily(openid))
      if (!family) return null
      this.setFamily(family)
      storage.setJSON('defaultFamily', family)
      return this.members
    },

    /** Until the family is loaded, the member record stored at sign-in is used as the owner. */
    hydrateOwner() {
      if (!this.ownerMemberId) this.ownerMember = defaultMember() ?? this.ownerMember
    },

    setOwnerMember(member: FamilyMember | null) {
      this.ownerMember = member
    },

    selectMember(member: FamilyMember | null) {
      this.currentMember = member
    },

    reset() {
      this.$reset()
    },
  },
})
