import type { FamilyData, FamilyMember } from '@/services/family'
import { apiClient } from '@/services/http'

/** A person as the server and the user store describe them. Numbers may arrive as text. */
export interface UserProfile {
  name?: string | null
  nickName?: string | null
  nickname?: string | null
  /** 1 or "1" for male, 2 or "2" for female, or the word itself. */
  gender?: number | string | null
  avatarUrl?: string | null
  avatar?: string | null
  birthday?: string | null
  height?: number | string | null
  weight?: number | string | null
  waist?: number | string | null
  phone?: string | null
  points?: number | null
}

/** What the user store holds: profile fields of every source, merged. */
export interface UserInfo extends UserProfile {
  id?: number | string
  openid?: string
  vipLevel?: number | string | null
  geneSampleCode?: string | null
  gene_sample_code?: string | null
}

export interface SignInUser {
  id: number | string
  openid?: string | null
  phone?: string | null
  nickname?: string | null
  avatar?: string | null
  gender?: number | string | null
  birthday?: string | null
  height?: number | string | null
  weight?: number | string | null
  points?: number | null
  vipLevel?: number | string | null
}

/** The reply to a sign-in by SMS code and to the binding of a phone number. */
export interface SignInData {
  user: SignInUser
  tokens: { accessToken: string; refreshToken?: string | null }
  defaultFamily?: FamilyData | null
  defaultMember?: FamilyMember | null
  /** The account of the bound number was merged with the current one. */
  merged?: boolean
}

export interface TokenData {
  token?: string | null
  /** The account was just created. */
  isNew?: boolean | null
}

export interface ProfileUpdate extends UserProfile {
  openid: string
  age?: number | string
}

export type SmsPurpose = 'login' | 'bind'

const silent = { silent: true }

export const authApi = {
  auth: (openid: string, refreshToken: string) => apiClient.post<TokenData>('/auth', { openid, refreshToken }, silent),
  getUser: (openid: string) => apiClient.get<UserProfile>(`/user/${openid}`),
  updateUser: (openid: string, fields: UserProfile) => apiClient.put(`/user/${openid}`, fields),
  updateUserProfile: (fields: ProfileUpdate) => apiClient.post('/user/update-profile', fields, silent),
  sendSmsCode: (phone: string, purpose: SmsPurpose = 'login') =>
    apiClient.post('/auth/sms-code', { phone, purpose }, silent),
  appSmsLogin: (phone: string, code: string) =>
    apiClient.post<SignInData>('/auth/app-sms-login', { phone, code }, silent),
  bindPhoneBySms: (phone: string, code: string) =>
    apiClient.post<SignInData>('/auth/bind-phone', { phone, code }, silent),
  bindPhoneByWx: (code: string) => apiClient.post<SignInData>('/auth/wx-bind-phone', { code }, silent),
}

export const getMyInviteCode = () => apiClient.get<{ inviteCode: string }>('/invite/my-code', silent)

export const bindInviteCode = (inviteCode: string) => apiClient.post('/invite/bind', { inviteCode }, silent)
