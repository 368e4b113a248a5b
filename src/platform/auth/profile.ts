import type { BasicInfo } from '@/health/record'
import { readItem, writeItem } from '@/kit/storage'
import { authApi, type UserProfile } from '@/services/account'
import { basicInfoFields, fetchBasicInfo, profileFields } from '@/services/basicInfo'
import { getCheckinData } from '@/services/checkins/history'
import { fetchUnlessPending } from '@/services/pendingBasicInfo'
import { useUserStore } from '@/stores/user'
import { getUserName, updateBasicInfo } from '@/utils/healthRecord/basicInfo'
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

/** When only the device has the person's name, adds it to the profile and sends it to the server. */
function withKnownName(profile: UserProfile, openid: string): UserProfile {
  const name = givenName(getUserName())
  if (!name || givenName(profile.name)) return profile
  void authApi.updateUserProfile({ openid, name })
  return { ...profile, name, nickName: name }
}

function saveToRecord(fields: BasicInfo) {
  if (Object.keys(fields).length) updateBasicInfo(fields)
}

/** Copies the server's profile into the user store and the person's record. */
export async function pullProfile(openid: string, { isSignIn = false } = {}): Promise<void> {
  const data = await fetchUnlessPending(() => authApi.getUser(openid))
  if (!data) return
  const profile = withKnownName(normalizeUserProfile(data), openid)
  useUserStore().setUserInfo(profile)
  // Right after a sign-in the placeholder name is better than none. Later starts don't copy it.
  const name = isSignIn ? profile.name : givenName(profile.name)
  // The last weighing may be newer than the profile. If there is one, the archive sync decides which weight is used.
  const weight = getCheckinData('weight') ? null : profile.weight
  saveToRecord(profileFields({ ...profile, name, weight }))
}

async function pullBasicInfo(): Promise<void> {
  const row = await fetchUnlessPending(fetchBasicInfo)
  if (row) saveToRecord(basicInfoFields(row))
}

/** After a sign-in, fetches the profile and the basic information, which the first pages need. */
export async function pullRecord(openid: string): Promise<void> {
  await Promise.all([pullProfile(openid, { isSignIn: true }), pullBasicInfo()])
}
