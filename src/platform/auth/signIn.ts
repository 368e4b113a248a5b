import { keepDraftsOf } from '@/kit/draft'
import { isObject } from '@/lib/json'
import type { SignInData, SignInUser } from '@/services/account'
import { useFamilyStore } from '@/stores/family'
import { useUserStore } from '@/stores/user'
import { lastOpenid } from '@/utils/identity'
import { resolveAssetUrl } from '@/utils/pictures'
import { saveOnDevice } from '@/utils/saveOnDevice'
import { storage } from '@/utils/storage'
import { switchPerson } from './switchPerson'

export const isUsableSignIn = (data: SignInData | null | undefined): data is SignInData =>
  isObject(data?.user) &&
  isObject(data.tokens) &&
  typeof data.tokens.accessToken === 'string' &&
  data.tokens.accessToken !== ''

export const openidOf = (user: SignInUser, phone: string) => user.openid || (phone && `sms:${phone}`)

/** Stores the credentials and the user's fields of a sign-in or a phone binding. Returns the openid. */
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

/** Signs a person in on this device with the reply to their SMS code. Returns their openid. */
export function storeSignIn(data: SignInData, phone: string): string {
  const { user } = data
  switchPerson(openidOf(user, phone))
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

/** Stores a sign-in and returns whether the device saved it. If it didn't, the app returns to the state before. */
export async function keepSignedIn(store: () => void): Promise<boolean> {
  if (await saveOnDevice(store)) return true
  // Storage has rolled back by itself; the stores and the drafts have not.
  useUserStore().restore()
  useFamilyStore().reset()
  useFamilyStore().hydrateOwner()
  keepDraftsOf(lastOpenid())
  return false
}
