import { defineStore } from 'pinia'
import { keepDraftsOf } from '@/kit/draft'
import { removeItem, writeItem } from '@/kit/storage'
import { isObject } from '@/lib/json'
import type { UserInfo } from '@/services/account'
import { isGuestOpenid } from '@/utils/identity'
import { placeholderName } from '@/utils/profile'
import { storage } from '@/utils/storage'

type ArchiveStatus = 'none' | 'basic' | 'full'

interface UserState {
  token: string
  openid: string
  userInfo: UserInfo | null
  /** A sign-in has run, or a token was restored. */
  loginReady: boolean
  isAmbassador: boolean
  /** The server reported a new account at the last sign-in. */
  needGuide: boolean
  /** How complete the profile is. */
  archiveStatus: ArchiveStatus
}

const isPresent = (value: unknown) => Boolean(value) && Number(value) !== 0

function archiveStatusOf(info: UserInfo | null): ArchiveStatus {
  if (!info) return 'none'
  const { name, height, weight } = info
  if (name && info.gender !== undefined && isPresent(height) && isPresent(weight)) return 'full'
  return name || height || weight ? 'basic' : 'none'
}

/** Older versions stored the openid under this key. */
function legacyOpenid(): string {
  const openid = storage.getJSON('openid_obj')
  return typeof openid === 'string' ? openid : ''
}

function storedInfo(): UserInfo | null {
  const info = storage.getJSON<UserInfo>('user_info')
  return isObject(info) ? info : null
}

export const useUserStore = defineStore('user', {
  state: (): UserState => ({
    token: '',
    openid: '',
    userInfo: null,
    loginReady: false,
    isAmbassador: false,
    needGuide: false,
    archiveStatus: 'none',
  }),

  getters: {
    isLogin: state => Boolean(state.token),
    displayName: state => state.userInfo?.name || state.userInfo?.nickname || placeholderName,
  },

  actions: {
    restore() {
      this.token = storage.get('token') ?? ''
      this.openid = storage.get('openid') ?? legacyOpenid()
      this.userInfo = storedInfo()
      this.loginReady = this.isLogin
      this.isAmbassador = storage.getJSON('is_ambassador') === true
      this.needGuide = storage.getJSON('need_guide') === true
      this.recomputeArchive()
    },

    setToken(token: string, openid: string) {
      this.token = token
      storage.set('token', token)
      if (openid) {
        this.openid = openid
        storage.set('openid', openid)
        storage.set('last_openid', openid)
        keepDraftsOf(openid)
        // Some pages read the plain key directly, and must not find a guest's openid there.
        if (!isGuestOpenid(openid)) writeItem('openid', openid)
      }
      this.loginReady = true
    },

    setUserInfo(fields: UserInfo) {
      this.userInfo = { ...this.userInfo, ...fields }
      storage.setJSON('user_info', this.userInfo)
      this.recomputeArchive()
    },

    setAmbassador(isAmbassador: boolean) {
      this.isAmbassador = isAmbassador
      storage.setJSON('is_ambassador', isAmbassador)
    },

    setNeedGuide(needGuide: boolean) {
      this.needGuide = needGuide
      storage.setJSON('need_guide', needGuide)
    },

    recomputeArchive() {
      this.archiveStatus = archiveStatusOf(this.userInfo)
    },

    /** Signs out on this device. The values that the next sign-in needs stay. */
    clearAuth() {
      const { needGuide, openid } = this
      // The personal values stay too, so their owner must be on record.
      if (openid && !storage.get('last_openid')) storage.set('last_openid', openid)
      this.$reset()
      this.needGuide = needGuide
      storage.remove('token')
      storage.remove('openid')
      for (const key of ['openid', 'token', 'user_info', 'is_ambassador']) removeItem(key)
    },
  },
})
