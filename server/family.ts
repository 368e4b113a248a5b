import type { FamilyData, FamilyMember } from '@/services/family'
import { answer, refuseOthers, type Api } from './reply'
import type { Person } from './store'

export const memberOf = ({ id, openid, profile }: Person): FamilyMember => ({
  id,
  openid,
  name: profile.name,
  is_owner: 1,
  isMain: true,
  isDefault: true,
})

export const familyOf = (person: Person): FamilyData => ({
  name: person.profile.name ? `${person.profile.name}的家庭` : '我的家庭',
  members: [memberOf(person)],
  pendingMembers: [],
})

export function familyRoutes(api: Api): void {
  api.get('/family/:openid', call => {
    refuseOthers(call.var.person, call.req.param('openid'))
    return answer<FamilyData>(call, familyOf(call.var.person))
  })
}
