import { shareInFlight } from '@/lib/shareInFlight'
import { apiClient, type ReplyEnvelope } from '@/services/http'

/** A member as the family and the sign-in deliver it; the flags mark the family's owner. */
export interface FamilyMember {
  id?: number | string | null
  memberId?: number | string | null
  openid?: string | null
  _openid?: string | null
  is_owner?: number | boolean | null
  isMain?: number | boolean | null
  isDefault?: number | boolean | null
  name?: string | null
  nickname?: string | null
  gender?: number | string | null
  avatar?: string | null
  /** How many readings need attention. */
  abnormalCount?: number | null
  /** 0 to 100. */
  healthScore?: number | null
  /** Today's check-ins are done. */
  todayDone?: boolean | null
  /** Such as "高血压". */
  chronicDiseases?: string[] | null
}

export interface FamilyData {
  bindCode?: string | null
  name?: string | null
  members?: FamilyMember[] | null
  pendingMembers?: FamilyMember[] | null
}

type FamilyReply = ReplyEnvelope<FamilyData> | null

export const fetchFamily = (openid = ''): Promise<FamilyReply> =>
  shareInFlight(`family ${openid}`, () => apiClient.get<FamilyData>(`/family/${encodeURIComponent(openid)}`))

/** Like `fetchFamily`, but shows no toast on failure and rejects without an openid. */
export async function getFamily(openid: string): Promise<FamilyReply> {
  if (!openid) throw new Error('openid 未就绪，跳过 getFamily')
  return shareInFlight(`quiet family ${openid}`, () => apiClient.get<FamilyData>(`/family/${openid}`, { silent: true }))
}
