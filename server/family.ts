/*
 * Builds the family of the signed-in person from their own record: themself as owner, followed by
 * their relatives. The data is put together anew for each request, and only for the person's own
 * openid.
 */
import type { FamilyData, FamilyMember } from '@/services/family'
import { toDateText } from '@/lib/dates'
import { answer, refuseOthers, type Api } from './reply'
import type { Person, Store } from './store'

export const memberOf = ({ id, openid, profile }: Person): FamilyMember => ({
  id,
  openid,
  name: profile.name,
  gender: profile.gender,
  avatar: profile.avatar,
  is_owner: 1,
  isMain: true,
  isDefault: true,
})

/** Whoever has invited nobody yet has no members, not even themself. */
export function familyOf(person: Person, today: string): FamilyData {
  // Records without relatives or tasks are read as having empty lists.
  const { profile, relatives = [], doneTasks = [] } = person
  // Any one task dated today is enough; the date must have the form that toDateText gives.
  const todayDone = doneTasks.some(({ date }) => date === today)
  return {
    name: profile.name ? `${profile.name}的家庭` : '我的家庭',
    members: relatives.length ? [{ ...memberOf(person), todayDone }, ...relatives] : [],
    pendingMembers: [],
  }
}

export function familyRoutes(api: Api, store: Store): void {
  api.get('/family/:openid', call => {
    refuseOthers(call.var.person, call.req.param('openid'))
    return answer<FamilyData>(call, familyOf(call.var.person, toDateText(store.now())))
  })
}
