import { isObject } from '@/lib/json'

/** How the health record learns who is signed in. The callbacks are called at every use. */
export interface HealthRecordContext {
  getOpenid: () => string
  getCurrentMember: () => unknown
  getCurrentMemberIndex: () => number
  getOwnerMemberId: () => unknown
  getUserInfo: () => unknown
  /** Uploads one check-in; returns the reply, or null when none came. */
  syncCheckin?: (path: string, body: object, options: { idempotencyKey: string }) => Promise<unknown>
}

const nobody: HealthRecordContext = {
  getOpenid: () => 'guest',
  getCurrentMember: () => null,
  getCurrentMemberIndex: () => 0,
  getOwnerMemberId: () => null,
  getUserInfo: () => null,
}

export let context = nobody

export function setHealthRecordContext(callbacks: Partial<HealthRecordContext>): void {
  context = { ...nobody, ...callbacks }
}

export function _getOpenid(): string {
  try {
    return context.getOpenid() || 'guest'
  } catch {
    return 'guest'
  }
}

/** Another member than the signed-in person has a record of their own. */
export function _getMemberSuffix(): string {
  try {
    const member = context.getCurrentMember()
    if (!isObject(member)) return ''
    const openid = member._openid || member.openid
    const isOwner = openid ? openid === context.getOpenid() : context.getCurrentMemberIndex() === 0
    const id = member._id || member.id || member.memberId || openid
    return isOwner || !id ? '' : `_m_${id}`
  } catch {
    return ''
  }
}
