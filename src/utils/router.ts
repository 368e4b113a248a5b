import { navigateTo, redirectTo, reLaunch, switchTab } from '@/kit/navigator'
import { toast } from '@/kit/overlay'
import { readItem, removeItem, writeItem } from '@/kit/storage'
import { routablePages, tabPages } from '@/routes'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { storage } from '@/utils/storage'

const home = '/pages/index/index'
const login = '/pages/login/login'
const redirectKey = 'login_redirect'

/** What opens without a sign-in. */
const publicPages: ReadonlySet<string> = new Set([
  home,
  '/pages/services/services',
  '/pages/mall/mall',
  '/pages/splash/splash',
  login,
  '/pages/bind-phone/bind-phone',
  '/pages/gene/gene-intro/gene-intro',
  '/pages/gene/gene-letter/gene-letter',
  '/pages/mall/detail/detail',
  '/pages/service-detail/service-detail',
  '/pages/search/search',
  '/pages/more/webview/webview',
  '/dev',
])

const pathOf = (address: string) => address.split('?', 1)[0] ?? ''

const openers = { navigateTo, redirectTo, reLaunch }

/** Opens any page by its address: a tab by switching to it, anything else as `mode` says. */
export function openPage(address: string, mode: keyof typeof openers | 'switchTab' = 'navigateTo') {
  if (!address) return
  const path = pathOf(address)
  if (mode === 'switchTab' || tabPages.has(path)) follow(switchTab(path))
  else if (routablePages.has(path)) follow(openers[mode](address))
  else toast('该模块迁移中，敬请期待')
}

const follow = (opening: Promise<void>) => {
  opening.catch((error: unknown) => console.warn('[router]', error))
}

export const isSignedIn = () => !isGuestOpenid(currentOpenid()) && Boolean(storage.get('token'))

/** Asked before every navigation but going back. A refused target is remembered, and opens after the sign-in. */
export function guardNavigation({ url }: { url: string }): boolean {
  if (!url || publicPages.has(pathOf(url)) || isSignedIn()) return true
  writeItem(redirectKey, url)
  follow(reLaunch(login))
  return false
}

/** The target that the guard remembered, once. */
export function consumeLoginRedirect(fallback = home): string {
  const target = readItem(redirectKey)
  removeItem(redirectKey)
  if (typeof target !== 'string') return fallback
  const path = pathOf(target)
  return path !== login && (tabPages.has(path) || routablePages.has(path)) ? target : fallback
}
