/*
 * Tests the user, family and check-in stores together with the real storage modules. Each test
 * starts with empty storage and a fresh Pinia. What a store writes can then be checked in two
 * ways: through `storage`, as the app reads it, or through the raw items and their keys.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it } from 'vitest'
import { itemKeys, readItem, removeItem, writeItem } from '@/kit/storage'
import type { UserInfo } from '@/services/account'
import type { FamilyData } from '@/services/family'
import { useCheckinStore } from '@/stores/checkin'
import { memberIdOf, useFamilyStore } from '@/stores/family'
import { useUserStore } from '@/stores/user'
import { storage } from '@/utils/storage'

/**
 * A new Pinia forgets all state in memory but leaves the storage alone, as a restart of the app
 * does.
 */
const restart = () => setActivePinia(createPinia())

beforeEach(() => {
  itemKeys().forEach(removeItem)
  restart()
})

describe('user', () => {
  it('is the same after a restart', () => {
    const before = useUserStore()
    before.setToken('t1', 'sms:138')
    before.setUserInfo({ name: '王芳', gender: '女', height: 162, weight: '55' })
    before.setAmbassador(true)
    before.setNeedGuide(true)
    // `before` still belongs to the old Pinia and keeps its state, so it can be compared with the
    // restored store.
    restart()
    useUserStore().restore()
    expect(useUserStore().$state).toEqual(before.$state)
    expect(useUserStore()).toMatchObject({ isLogin: true, displayName: '王芳', archiveStatus: 'full' })
  })

  it('starts with the defaults where a stored value is broken', () => {
    storage.set('token', 't1')
    // Written raw, because `setJSON` would only store valid JSON. The flag below is valid JSON but
    // not `true`, so it counts as false too. Each value falls back on its own, and the token
    // survives.
    for (const key of ['user_info', 'is_ambassador']) writeItem(key, '{broken')
    writeItem('need_guide', '"yes"')
    useUserStore().restore()
    expect(useUserStore()).toMatchObject({ token: 't1', userInfo: null, isAmbassador: false, needGuide: false })
  })

  // "full" needs a name, a gender, a height and a weight. Only `undefined` counts as a missing
  // gender, so 0 is accepted. In the last row the null gender would pass as well, but the weight
  // "0" is zero as a number, which leaves "basic".
  it.each<[UserInfo, string]>([
    [{}, 'none'],
    [{ name: '', height: 0 }, 'none'],
    [{ name: '王芳' }, 'basic'],
    [{ weight: 55 }, 'basic'],
    [{ name: '王芳', height: 162, weight: 55 }, 'basic'],
    [{ name: '王芳', gender: 0, height: 162, weight: 55 }, 'full'],
    [{ name: '王芳', gender: null, height: '162', weight: '0' }, 'basic'],
  ])('with the profile %j the archive is %s', (info, status) => {
    useUserStore().setUserInfo(info)
    expect(useUserStore().archiveStatus).toBe(status)
  })

  // A guest's openid must be readable through `storage` but not under the plain key, which some
  // pages read directly.
  it.each(['local_1', 'demo_1'])('does not write %s to the plain key', openid => {
    useUserStore().setToken('t1', openid)
    expect(storage.get('openid')).toBe(openid)
    expect(readItem('openid')).toBeUndefined()
  })

  it('signs out completely, but remembers what the next sign-in needs', () => {
    const user = useUserStore()
    user.setToken('t1', 'sms:138')
    user.setUserInfo({ name: '王芳' })
    user.setAmbassador(true)
    user.setNeedGuide(true)
    // Set by hand, since no action of the user store writes this key.
    storage.set('app_openid', 'sms:138')
    user.clearAuth()
    expect(user).toMatchObject({ token: '', openid: '', userInfo: null, loginReady: false, needGuide: true })
    // The token, the profile, the ambassador flag and both copies of the openid are gone. Values
    // set through `storage.set` show up under a "_sec_" key, while `need_guide`, set as JSON,
    // keeps its plain name.
    expect(itemKeys().sort()).toEqual(['_sec_app_openid', '_sec_last_openid', 'need_guide'])
  })
})

// `memberId` is consulted only if `id` is null or missing. An `id` of 0 is therefore not replaced
// by the `memberId` 7 but gives null.
describe('family', () => {
  it.each([
    [{ id: 12 }, 12],
    [{ id: '12' }, 12],
    [{ id: null, memberId: 7 }, 7],
    [{ id: 0, memberId: 7 }, null],
    [{ id: -3 }, null],
    [{ id: 2.5 }, null],
    [{}, null],
    [null, null],
  ])('member %j has the id %s', (member, id) => {
    expect(memberIdOf(member)).toBe(id)
  })

  // One candidate for each rule: 8 is marked as owner, 6 has the signed-in openid and 7 is the
  // stored default member. The cases below take away the strongest candidate in turn, so that the
  // next rule decides.
  const members = [{ id: 5 }, { id: 6, openid: 'sms:138' }, { id: 7, name: '女儿' }, { id: 8, is_owner: 1 }]

  it.each<[string, FamilyData, number | null]>([
    ['the marked member', { members }, 8],
    ['the member with the own openid', { members: members.slice(0, 3) }, 6],
    ['the default member as the family lists it', { members: [{ id: 5 }, { id: 7 }] }, 7],
    ['the default member itself', { members: [{ id: 5 }] }, 7],
    ['the default member where the list is broken', { members: 'none' as unknown as [] }, 7],
  ])('is owned by %s', (_, family, owner) => {
    // Both values must be stored before `setFamily`, which reads them while it looks for the
    // owner.
    storage.set('openid', 'sms:138')
    storage.setJSON('defaultMember', { id: 7, name: '我' })
    useFamilyStore().setFamily(family)
    expect(useFamilyStore().ownerMemberId).toBe(owner)
  })

  it('keeps an owner once known, and targets the chosen member before them', () => {
    const family = useFamilyStore()
    family.setFamily({ members: [{ id: 1, isMain: true }] })
    // This list marks member 8 and lacks member 1, yet the owner stays, because `setFamily` looks
    // for one only while none is known.
    family.setFamily({ members })
    expect(family).toMatchObject({ ownerMemberId: 1, targetMemberId: 1, isSelf: true })
    family.selectMember({ id: 5 })
    expect(family).toMatchObject({ targetMemberId: 5, isSelf: false })
  })
})

it('a check-in done twice is done once', () => {
  const checkin = useCheckinStore()
  checkin.setToday('water', { totalMl: 250 })
  checkin.setToday('water', { totalMl: 500 })
  expect(checkin.doneKeys).toEqual(['water'])
  // The store doesn't add up: 500 replaces 250, so callers must pass the day's total.
  expect(checkin.today.water).toEqual({ totalMl: 500 })
  checkin.resetToday()
  expect(checkin.isDone('water')).toBe(false)
})
