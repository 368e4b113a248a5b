import type { Address, PagePath, TabPath } from '@/kit/address'
import { navigateTo, redirectTo, reLaunch, switchTab, type NavigationCall } from '@/kit/navigator'
import { toast } from '@/kit/overlay'
import { readItem, removeItem, writeItem } from '@/kit/storage'
import { routablePages, tabPages } from '@/routes'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { storage } from '@/utils/storage'

const home = '/pages/index/index'
const login = '/pages/login/login'
const redirectKey = 'login_redirect'

/** The pages that open without a sign-in. */
const publicPages: ReadonlySet<string> = new Set<PagePath | '/dev'>([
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

export const isTabAddress = (text: string): text is Address<TabPath> => tabPages.has(pathOf(text))

/** Checks an address that comes from outside the code: from storage, a query or the server. */
export const isPageAddress = (text: string): text is Address => isTabAddress(text) || routablePages.has(pathOf(text))

const openers = { navigateTo, redirectTo, reLaunch }

/** Opens any page: a tab by switching to it, any other page as `mode` says. */
export const openPage: (address: Address, mode?: NavigationCall) => void = openLink

/** `openPage` for an address from outside the code. An unknown page shows a toast. */
export function openLink(link: string, mode: NavigationCall = 'navigateTo') {
  if (!link) return
  if (mode === 'switchTab' || isTabAddress(link)) logFailure(switchTab(pathOf(link) as TabPath))
  else if (isPageAddress(link)) logFailure(openers[mode](link))
  else toast('该模块迁移中，敬请期待')
}

function logFailure(navigation: Promise<void>) {
  navigation.catch((error: unknown) => console.warn('[router]', error))
}

export const isSignedIn = () => !isGuestOpenid(currentOpenid()) && Boolean(storage.get('token'))

/** Runs before every navigation except going back. A refused target is stored, and opens after the sign-in. */
export function guardNavigation({ url }: { url: string }): boolean {
  if (!url || publicPages.has(pathOf(url)) || isSignedIn()) return true
  writeItem(redirectKey, url)
  logFailure(reLaunch(login))
  return false
}

/** Returns the target that the guard stored, and removes it. */
export function consumeLoginRedirect(fallback: Address = home): Address {
  const target = readItem(redirectKey)
  removeItem(redirectKey)
  return typeof target === 'string' && isPageAddress(target) && pathOf(target) !== login ? target : fallback
}
