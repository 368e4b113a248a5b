/*
 * Drives page opening, the sign-in guard and the remembered target with a mocked navigator but the
 * app's own storage helpers. The guard reads the openid and token from storage and stores a
 * refused address, which `consumeLoginRedirect` later takes out. Because the tests share that
 * storage, each one starts signed out and without a remembered target.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { pageAddress } from '@/kit/address'
import * as navigator from '@/kit/navigator'
import { notice } from '@/kit/overlay'
import { readItem, removeItem, writeItem } from '@/kit/storage'
import { consumeLoginRedirect, guardNavigation, openLink, openPage } from '@/utils/router'
import { storage } from '@/utils/storage'

// The stubs must return promises, since the router attaches a `catch` to each navigation.
vi.mock('@/kit/navigator', () => {
  const opens = () => vi.fn(() => Promise.resolve())
  return { navigateTo: opens(), redirectTo: opens(), reLaunch: opens(), switchTab: opens() }
})

const home = '/pages/index/index'
const login = '/pages/login/login'
const sport = pageAddress('/pages/health-checkin/health-checkin', { tab: 'sport' })

function signIn(openid: string, token: string) {
  storage.set('openid', openid)
  storage.set('token', token)
}

beforeEach(() => {
  vi.clearAllMocks()
  signIn('', '')
  removeItem('login_redirect')
})

// A tab is switched to whatever the mode says, and loses its query because `switchTab` gets the
// path alone. The check-in page is no tab, so it keeps `tab=sport` unless the caller asks for
// `switchTab`.
describe('openPage', () => {
  it.each([
    [pageAddress('/pages/mine/mine', { x: 1 }), 'navigateTo', 'switchTab', '/pages/mine/mine'],
    [sport, 'navigateTo', 'navigateTo', sport],
    [sport, 'redirectTo', 'redirectTo', sport],
    [sport, 'reLaunch', 'reLaunch', sport],
    [sport, 'switchTab', 'switchTab', '/pages/health-checkin/health-checkin'],
  ] as const)('%s by %s', (address, mode, call, target) => {
    openPage(address, mode)
    expect(navigator[call]).toHaveBeenCalledExactlyOnceWith(target)
  })

  // Being public to the guard doesn't make a page known to `openLink`: the splash page is on the
  // public list and still gets the toast.
  it.each(['/pages/splash/splash', '/pages/none/none'])('%s opens nothing', link => {
    openLink(link)
    expect(notice.value).toMatchObject({ text: '该模块迁移中，敬请期待' })
    expect(navigator.navigateTo).not.toHaveBeenCalled()
  })
})

describe('the guard', () => {
  // The guard compares the path before the query, including its leading slash. So
  // `/pages/mall/detail/detail?id=3` passes, while `pages/search/search` is refused although the
  // same path with a slash is public.
  it.each([
    [sport, false],
    ['/pages/mine/mine', false],
    ['/pages/health-archive/health-archive', false],
    ['pages/search/search', false],
    ['/pages/mall/mall', true],
    ['/pages/mall/detail/detail?id=3', true],
    [login, true],
  ])('lets a signed-out user open %s: %s', (url, allowed) => {
    expect(guardNavigation({ url })).toBe(allowed)
    expect(readItem('login_redirect')).toBe(allowed ? undefined : url)
    expect(vi.mocked(navigator.reLaunch).mock.calls).toEqual(allowed ? [] : [[login]])
  })

  it.each([
    ['sms:13800138000', 't1', true],
    ['sms:13800138000', '', false],
    ['guest', 't1', false],
    ['demo_1', 't1', false],
    ['local_1', 't1', false],
    ['', 't1', false],
  ])('counts openid "%s" with token "%s" as signed in: %s', (openid, token, signedIn) => {
    signIn(openid, token)
    // The target isn't public, so the answer depends on the openid and token alone.
    expect(guardNavigation({ url: sport })).toBe(signedIn)
  })
})

describe('after the sign-in', () => {
  it('the refused page opens, once', () => {
    // The second refusal overwrites the first, so `sport` is what opens. Reading also removes it,
    // which leaves the next call with its fallback.
    guardNavigation({ url: '/pages/mine/mine' })
    guardNavigation({ url: sport })
    expect(consumeLoginRedirect()).toBe(sport)
    expect(consumeLoginRedirect('/pages/mall/mall')).toBe('/pages/mall/mall')
  })

  // The login page is rejected with or without a query, as it would bring the person straight back
  // to the sign-in. The 7 stands for stored values that aren't text.
  it.each([login, `${login}?from=1`, '/pages/none/none', '/pages/splash/splash', 'https://example.com', 7])(
    'a remembered %s opens the home tab',
    target => {
      writeItem('login_redirect', target)
      expect(consumeLoginRedirect()).toBe(home)
    },
  )
})
