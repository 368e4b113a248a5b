import { keepDraftsOf } from '@/kit/draft'
import { removeItem } from '@/kit/storage'
import { useCheckinStore } from '@/stores/checkin'
import { useFamilyStore } from '@/stores/family'
import { useUserStore } from '@/stores/user'
import { lastOpenid } from '@/utils/identity'
import { storage } from '@/utils/storage'
import { restorePersonalValues, setPersonalValuesAside } from './personalValues'

/**
 * Prepares the device for the person who is signing in. Store their credentials in the same task: all writes then form
 * one transaction, so a killed app or a full device never leaves one person's values under the other's sign-in.
 */
export function switchPerson(openid: string): void {
  if (!isOtherAccount(openid)) return
  setPersonalValuesAside(lastOpenid())
  clearLastAccount()
  restorePersonalValues(openid)
  useUserStore().restore()
}

/** After a merge the same person continues under the remaining account's openid, so their values stay. */
export function switchToMergedAccount(openid: string): void {
  if (!isOtherAccount(openid)) return
  clearLastAccount()
  restorePersonalValues(openid)
  keepDraftsOf(openid, { isSamePerson: true })
}

/** On a device where nobody has signed in yet, the first person keeps what they entered as a guest. */
const isOtherAccount = (openid: string) => openid !== '' && lastOpenid() !== '' && lastOpenid() !== openid

function clearLastAccount() {
  useUserStore().clearAuth()
  useFamilyStore().reset()
  useCheckinStore().$reset()
  storage.remove('refreshToken')
  removeItem('openid_obj')
}
