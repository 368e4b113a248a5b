import { readItem, writeItem } from '@/kit/storage'
import { authApi, type UserProfile } from '@/services/account'
import { basicInfoFields, fetchBasicInfo, profileFields } from '@/services/basicInfo'
import { askUnlessOwed } from '@/services/owedBasicInfo'
import { useUserStore } from '@/stores/user'
import { getUserName, updateBasicInfo } from '@/utils/healthRecord/basicInfo'
import { getCheckinData } from '@/utils/healthRecord/checkins'
import type { BasicInfo } from '@/utils/healthRecord/types'
import { isCustomAvatar, resolveAssetUrl } from '@/utils/pictures'
import { genderWord, givenName } from '@/utils/profile'

/** The profile with one name, the gender as a word, and an absolute avatar: the last known one when it has none. */
export function normalizeUserProfile(profile: UserProfile): UserProfile {
  const name = profile.name || profile.nickName || profile.nickname
  const gender = genderWord(profile.gender)
  const avatar = resolveAssetUrl([profile.avatarUrl, profile.avatar, readItem('savedAvatar')].find(isCustomAvatar))
  if (avatar) writeItem('savedAvatar', avatar)
  return {
    ...profile,
    ...(name && { name, nickName: profile.nickName || name }),
    ...(gender && { gender }),
    avatarUrl: avatar,
    avatar,
  }
}

/** When only the phone knows the person's name, the profile takes it, and so does the server. */
function withKnownName(profile: UserProfile, openid: string): UserProfile {
  const name = givenName(getUserName())
  if (!name || givenName(profile.name)) return profile
  void authApi.updateUserProfile({ openid, name })
  return { ...profile, name, nickName: name }
}

function keepInRecord(fields: BasicInfo) {
  if (Object.keys(fields).length) updateBasicInfo(fields)
}

/** Takes the server's profile over into the user store and the person's record. */
export async function pullProfile(openid: string, { isSignIn = false } = {}): Promise<void> {
  const data = await askUnlessOwed(() => authApi.getUser(openid))
  if (!data) return
  const profile = withKnownName(normalizeUserProfile(data), openid)
  useUserStore().setUserInfo(profile)
  // Right after a sign-in the stand-in is better than an empty name; a later start doesn't bring it back.
  const name = isSignIn ? profile.name : givenName(profile.name)
  // The last weighing may be newer than the profile. Where there is one, the archive sync knows which weight holds.
  const weight = getCheckinData('weight') ? null : profile.weight
  keepInRecord(profileFields({ ...profile, name, weight }))
}

async function pullBasicInfo(): Promise<void> {
  const row = await askUnlessOwed(fetchBasicInfo)
  if (row) keepInRecord(basicInfoFields(row))
}

/** After a sign-in: what the server knows of the person, as far as the first pages need it. */
export async function pullRecord(openid: string): Promise<void> {
  await Promise.all([pullProfile(openid, { isSignIn: true }), pullBasicInfo()])
}
