/*
 * Turns family members into tiles and sums the tiles up for the family. `familyTileOf` settles
 * missing values first, so `overviewOf` can add and count without checks.
 */
import { textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import type { FamilyMember } from '@/services/family'
import { resolveAvatarUrl } from '@/utils/pictures'

interface FamilyTile {
  name: string
  avatar: string
  abnormalCount: number
  /** 0 to 100; null when the member wasn't scored. */
  healthScore: number | null
  healthLevel: string
  todayDone: boolean
}

export const familyTileOf = (member: FamilyMember): FamilyTile => ({
  name: textOf(member.name) || textOf(member.nickname) || '家人',
  avatar: resolveAvatarUrl(member.avatar),
  abnormalCount: numberOf(member.abnormalCount),
  healthScore: numberOf(member.healthScore) || null,
  healthLevel: scoreLevel(numberOf(member.healthScore)),
  todayDone: Boolean(member.todayDone),
})

function scoreLevel(score: number): string {
  // An unscored member has no level, in step with the null of `healthScore`, instead of counting
  // as poor.
  if (!score) return ''
  // Each limit belongs to the better level: 80 is excellent, 79 good, 60 normal, 59 poor.
  if (score >= 80) return 'excellent'
  if (score >= 70) return 'good'
  return score >= 60 ? 'normal' : 'poor'
}

interface FamilyHealthOverview {
  memberCount: number
  checkinDone: number
  abnormalCount: number
}

/**
 * An empty family gives zeros.
 */
export const overviewOf = (members: FamilyTile[]): FamilyHealthOverview => ({
  memberCount: members.length,
  checkinDone: members.filter(({ todayDone }) => todayDone).length,
  abnormalCount: members.reduce((sum, { abnormalCount }) => sum + abnormalCount, 0),
})
