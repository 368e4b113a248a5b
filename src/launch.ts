import { networkType, onNetworkChange } from './kit/device'
import { keepDraftsOf } from './kit/draft'
import { idle } from './kit/idle'
import { addInterceptor, firstPage, type NavigationCall } from './kit/navigator'
import { toast } from './kit/overlay'
import { onOtherWindow } from './kit/storage'
import { httpAuthHooks } from './services/http'
import { useAppStore } from './stores/app'
import { useFamilyStore } from './stores/family'
import { useUserStore } from './stores/user'
import { setHealthRecordContext } from './utils/healthRecord/context'
import { currentOpenid, holdPerson, lastOpenid } from './utils/identity'
import { maskPhone } from './utils/phone'
import { guardNavigation } from './utils/router'

let guarded = false

const auth = () => import('./platform/auth')

/** Runs once, before any page: restores the sign-in and connects the shared services. */
export function launch() {
  useUserStore().restore()
  keepDraftsOf(lastOpenid())
  useFamilyStore().hydrateOwner()
  useAppStore().initSystem()
  guardPages()
  connectHealthRecord()
  httpAuthHooks.relogin = async () => (await auth()).relogin()
  httpAuthHooks.clearAuth = () => useUserStore().clearAuth()
  watchNetwork()
  reloadWhenPersonChanges()
  void renewSignIn()
}

/** Runs background work once the first page is shown and the browser is idle. */
async function inSpareTime(work: () => Promise<void>, failure: string) {
  try {
    await firstPage
    await idle()
    await work()
  } catch (error) {
    console.warn(`[App] ${failure}`, error)
  }
}

/**
 * At launch, at each return to the foreground and when the network is back: sends the pending uploads, then syncs
 * the archive.
 */
export const catchUp = () =>
  inSpareTime(async () => {
    const { sendPendingUploads } = await import('./services/checkins/uploads')
    await sendPendingUploads()
    const { syncHealthArchive } = await import('./services/healthArchiveSync')
    await syncHealthArchive()
  }, 'archive sync failed')

/** Another window may have signed in somebody else; this window must then stop acting for the previous user. */
function isSomebodyElse() {
  const openid = currentOpenid()
  return openid !== '' && openid !== useUserStore().openid
}

/** A sign-in makes several writes. Reload only once: a second reload during the first can crash Chromium's tab. */
function reloadWhenPersonChanges() {
  let isReloading = false
  onOtherWindow(() => {
    if (isReloading || !isSomebodyElse()) return
    isReloading = true
    location.reload()
  })
}

function guardPages() {
  if (guarded) return
  guarded = true
  const calls: NavigationCall[] = ['navigateTo', 'redirectTo', 'reLaunch', 'switchTab']
  for (const call of calls) addInterceptor(call, guardNavigation)
}

/** The record asks at each use, so it always sees who is signed in now. */
function connectHealthRecord() {
  const user = useUserStore()
  const family = useFamilyStore()
  setHealthRecordContext({
    getOpenid: () => user.openid || 'guest',
    getCurrentMember: () => family.currentMember,
    getCurrentMemberIndex: () => (family.currentMember ? 1 : 0),
    getOwnerMemberId: () => family.ownerMemberId,
    getUserInfo: () => user.userInfo,
    syncCheckin: async (...upload) => {
      const { uploadCheckin } = await import('./services/checkins/uploads')
      return isSomebodyElse() ? null : uploadCheckin(...upload)
    },
  })
}

function watchNetwork() {
  const follow = (type: string) => {
    const online = type !== 'none'
    useAppStore().setOnline(online)
    httpAuthHooks.isOnline = online
    if (online) void catchUp()
    else toast('网络已断开')
  }
  onNetworkChange(follow)
  void networkType().then(follow)
}

function renewSignIn() {
  const isSamePerson = holdPerson()
  return inSpareTime(async () => {
    const { ensureLogin } = await auth()
    // A 401 may have signed the user out meanwhile; don't restore the old token.
    if (!isSamePerson()) return
    const openid = await ensureLogin()
    if (openid) console.log('[App] login ready, openid=', maskPhone(openid))
  }, 'ensureLogin error')
}
