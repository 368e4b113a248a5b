/*
 * Scores how complete a member's profile is and names the next thing to fill in. One table drives
 * both: the points of the known items add up to the percentage, and the first unknown item
 * supplies the task.
 */
import type { CurrentMember } from './currentMember'

interface SuggestedTask {
  icon: string
  text: string
  action: 'archive' | 'family'
}

export interface ProfileCompletion {
  profilePct: number
  /** The next small step; null when there is none. */
  suggestedTask: SuggestedTask | null
}

export const basicsPage = '/pages/health-record/basic-info/basic-info'

export const basicsTask: SuggestedTask = {
  icon: '📝',
  text: '花 30 秒完善身高、体重等基础信息，生成你的健康画像',
  action: 'archive',
}
const bloodTypeTask: SuggestedTask = { icon: '🩸', text: '补全血型，让健康建议更贴合你', action: 'archive' }
const familyTask: SuggestedTask = { icon: '👨‍👩‍👧', text: '邀请 1 位家人，一起管理全家健康', action: 'family' }

export function buildProfileCompletion(member: CurrentMember, hasFamily: boolean): ProfileCompletion {
  const { gender, birthday, height, weight, bloodType } = member
  // The points must add up to 100, and the order of the rows decides which task is suggested
  // first. When only blood type and family are open, the score is 75 and the blood type is asked
  // for.
  const items: [isKnown: boolean, points: number, task: SuggestedTask][] = [
    [gender !== '' && gender !== '0', 15, basicsTask],
    [birthday !== '', 20, basicsTask],
    [height > 0, 20, basicsTask],
    [weight > 0, 20, basicsTask],
    [bloodType !== '', 10, bloodTypeTask],
    [hasFamily, 15, familyTask],
  ]
  return {
    profilePct: items.reduce((sum, [isKnown, points]) => sum + (isKnown ? points : 0), 0),
    suggestedTask: items.find(([isKnown]) => !isKnown)?.[2] ?? null,
  }
}
