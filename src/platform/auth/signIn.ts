import { removeItem } from '@/kit/storage'
import type { SignInData, SignInUser } from '@/services/account'
import { useCheckinStore } from '@/stores/checkin'
import { useFamilyStore } from '@/stores/family'
import { useUserStore } from '@/stores/user'
import { isObject } from '@/lib/json'
import { resolveAssetUrl } from '@/utils/pictures'
import { saveOnDevice } from '@/utils/saveOnDevice'
import { storage } from '@/utils/storage'

/** A reply without a user or an access token signs nobody in. */
export const isUsableSignIn = (data: SignInData | null | undefined): data is SignInData =>
  isObject(data?.user) &&
  isObject(data.tokens) &&
  typeof data.tokens.accessToken === 'string' &&
  data.tokens.accessToken !== ''

/** Stored for a person under keys that don't name them. */
const personalSecrets = ['refreshToken', 'familyPhone']
const personalItems = [
  'defaultFamily',
  'defaultMember',
  'savedAvatar',
  'userInfo',
  'openid_obj',
  'need_guide',
  'onboarding_done',
  'search_history',
]

const openidOf = (user: SignInUser, phone: string) => user.openid || (phone && `sms:${phone}`)

/** Before somebody else is signed in, what the last person left under unnamed keys and in the stores goes. */
export function makeRoomFor({ user }: SignInData, phone: string) {
  const openid = openidOf(user, phone)
  const last = storage.get('last_openid')
  if (!openid || !last || last === openid) return
  useUserStore().clearAuth()
  useUserStore().needGuide = false
  useFamilyStore().reset()
  useCheckinStore().$reset()
  personalSecrets.forEach(storage.remove)
  personalItems.forEach(removeItem)
}

/** Keeps the credentials and the user's fields of a sign-in or a phone binding. Yields the openid. */
export function storeCredentials({ user, tokens, defaultFamily, defaultMember }: SignInData, phone: string): string {
  const openid = openidOf(user, phone)
  const store = useUserStore()
  store.setToken(tokens.accessToken, openid)
  storage.set('refreshToken', tokens.refreshToken)
  if (openid) storage.set('app_openid', openid)
  if (defaultFamily) storage.setJSON('defaultFamily', defaultFamily)
  if (defaultMember) storage.setJSON('defaultMember', defaultMember)
  useFamilyStore().hydrateOwner()

  const { id, nickname, gender, points, vipLevel } = user
  const names = { nickname, name: nickname, nickName: nickname }
  const avatar = resolveAssetUrl(user.avatar)
  store.setUserInfo({ id, openid, phone: user.phone, ...names, avatar, gender, points, vipLevel })
  return openid
}

/** Signs a person in on this phone with the reply to their SMS code. Yields their openid. */
export function storeSignIn(data: SignInData, phone: string): string {
  const { user } = data
  makeRoomFor(data, phone)
  const openid = storeCredentials(data, phone)
  const { gender, birthday, height, weight } = user
  useUserStore().setUserInfo({
    gender: gender ?? '',
    birthday: birthday ?? '',
    height: height ?? '',
    weight: weight ?? '',
  })
  return openid
}

/** Runs what stores a sign-in. Who can't be remembered isn't signed in: the next page would only ask again. */
export async function keepSignedIn(store: () => void): Promise<boolean> {
  const kept = await saveOnDevice(store)
  if (!kept) useUserStore().restore()
  return kept
}
