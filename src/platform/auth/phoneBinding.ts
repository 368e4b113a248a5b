import { removeItem } from '@/kit/storage'
import { authApi, type SignInData } from '@/services/account'
import { takeOverUploads } from '@/services/checkins/uploads'
import { takeOverMeds } from '@/services/chronic/medsDevice'
import { replyData, replyText, type ReplyEnvelope } from '@/services/http'
import { useFamilyStore } from '@/stores/family'
import { useUserStore } from '@/stores/user'
import { updateBasicInfo } from '@/utils/healthRecord/basicInfo'
import { takeOverMedicalLists } from '@/utils/healthRecord/medicalLists'
import { currentOpenid } from '@/utils/identity'
import { isValidMobile } from '@/utils/phone'
import { Refusal } from '@/utils/refusal'
import { storage } from '@/utils/storage'
import { isUsableSignIn, openidOf, storeCredentials } from './signIn'
import { switchToMergedAccount } from './switchPerson'

export interface PhoneBindResult {
  /** The bound number. */
  phone: string
  /** The number's account was merged with the current one. */
  merged: boolean
  payload: SignInData
  applied: { openid: string; phone: string; merged: boolean; userId: number | string }
}

/** These values describe the account as it was before the merge. */
function dropMergedAccount() {
  for (const key of ['is_ambassador', 'defaultFamily', 'defaultMember', 'user_info']) removeItem(key)
  for (const key of ['app_openid', 'familyPhone']) storage.remove(key)
  useFamilyStore().reset()
}

/** Stores the server's reply to a phone binding. Throws a `Refusal` when the binding failed. */
export function applyPhoneBindResult(reply: ReplyEnvelope<SignInData> | null): PhoneBindResult {
  const payload = replyData(reply)
  if (!payload) throw new Refusal(replyText(reply, '绑定失败，请重试'))
  if (!isUsableSignIn(payload)) throw new Refusal('绑定返回数据异常，请重试')

  const phone = payload.user.phone ?? ''
  const merged = payload.merged === true
  const formerOpenid = currentOpenid()
  if (merged) {
    switchToMergedAccount(openidOf(payload.user, phone))
    dropMergedAccount()
  }
  const openid = storeCredentials(payload, phone)
  if (merged) {
    takeOverUploads(formerOpenid)
    takeOverMeds(formerOpenid)
    takeOverMedicalLists(formerOpenid)
    useUserStore().setAmbassador(false)
  }
  if (phone) {
    storage.set('familyPhone', phone)
    updateBasicInfo({ phone })
  }
  return { phone, merged, payload, applied: { openid, phone, merged, userId: payload.user.id } }
}

/** Binds the device's own number, using the one-time code of the platform's one-tap authorization. */
export async function bindPhoneByWxCode(code: string): Promise<PhoneBindResult> {
  if (!code) throw new Refusal('缺少微信手机号授权code')
  return applyPhoneBindResult(await authApi.bindPhoneByWx(code))
}

export const hasBoundPhone = () => isValidMobile(storage.get('familyPhone') ?? useUserStore().userInfo?.phone)
