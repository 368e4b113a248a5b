import { removeItem } from '@/kit/storage'
import { isFilled } from '@/lib/json'
import { authApi, type TokenData } from '@/services/account'
import { isAnswer, replyData, type Reply } from '@/services/http'
import { useUserStore } from '@/stores/user'
import { currentOpenid, holdPerson } from '@/utils/identity'
import { storage } from '@/utils/storage'
import { pullProfile } from './profile'

/** Exchanges the refresh token for a new access token, and stores it. */
async function exchangeToken(openid: string): Reply<TokenData> {
  const refreshToken = storage.get('refreshToken')
  if (!refreshToken) return { code: 401 }
  const isSamePerson = holdPerson()
  const reply = await authApi.auth(openid, refreshToken)
  if (!isSamePerson()) return { code: 401 }
  const token = replyData(reply)?.token
  if (token) useUserStore().setToken(token, openid)
  return reply
}

/** An openid that was generated on the device is unknown to the server. */
function dropLocalOpenid() {
  if (!currentOpenid().startsWith('local_')) return
  for (const key of ['openid', 'token']) {
    storage.remove(key)
    removeItem(key)
  }
}

/**
 * Renews the stored sign-in at each start. Returns the openid in use, empty when there is none.
 * Pages needn't wait: the stores hold the credentials before anything is sent.
 */
export async function ensureLogin(): Promise<string> {
  dropLocalOpenid()
  const openid = currentOpenid() || (storage.get('app_openid') ?? '')
  const token = storage.get('token') ?? ''
  const user = useUserStore()
  user.setToken(token, openid)
  if (!openid && !token) return ''

  const isSamePerson = holdPerson()
  const isNew = replyData(await exchangeToken(openid))?.isNew
  if (isFilled(isNew)) user.setNeedGuide(Boolean(isNew))
  if (isSamePerson()) await pullProfile(openid)
  if (isSamePerson()) startArchiveSync()
  return currentOpenid()
}

function startArchiveSync() {
  import('@/services/healthArchiveSync')
    .then(({ syncHealthArchive }) => syncHealthArchive(true))
    .catch((error: unknown) => console.warn('[auth] archive sync failed', error))
}

/**
 * Called when the server refuses the access token. Returns a new one, or null when the person has to sign in again.
 * Rejects when the server doesn't respond, so that a lost connection doesn't sign the person out.
 */
export async function relogin(): Promise<string | null> {
  const openid = useUserStore().openid || currentOpenid()
  if (!openid || openid.startsWith('local_')) return null
  const reply = await exchangeToken(openid)
  if (!isAnswer(reply)) throw new Error('no response to the token exchange')
  const token = replyData(reply)?.token ?? null
  // Otherwise the next start would take this openid again, and show the person's data to whoever opens the app.
  if (!token && currentOpenid() === openid) storage.remove('app_openid')
  return token
}
