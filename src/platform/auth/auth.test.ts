/*
 * Checks how a sign-in is stored, renewed, handed to another person and merged with a phone
 * number's account. The storage and the Pinia stores are real; the network is a stub that answers
 * from `server`, logs to `sent` and can run a hook in the middle of a call through `onCall`. Two
 * people, Fang and Ming, take turns on one device, because the central rule is that nothing of one
 * person may reach the other, not even through a reply that arrives late. Each test starts with
 * empty storage and new stores.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { itemKeys, readItem, removeItem, writeItem } from '@/kit/storage'
import {
  applyPhoneBindResult,
  bindPhoneByWxCode,
  ensureLogin,
  hasBoundPhone,
  isUsableSignIn,
  normalizeUserProfile,
  pullRecord,
  relogin,
  storeSignIn,
} from '@/platform/auth'
import type { SignInData, UserProfile } from '@/services/account'
import { saveCheckinData } from '@/services/checkins/history'
import { syncHealthArchive } from '@/services/healthArchiveSync'
import { appServerOrigin } from '@/settings'
import { useCheckinStore } from '@/stores/checkin'
import { useFamilyStore } from '@/stores/family'
import { useUserStore } from '@/stores/user'
import { getBasicInfo, setHealthRecordContext, updateBasicInfo } from '@/utils/healthRecord'
import { storage } from '@/utils/storage'

// The archive sync is replaced, so that its requests do not appear in `sent` and its calls can be
// counted.
vi.mock('@/services/healthArchiveSync', () => ({ syncHealthArchive: vi.fn(async () => null) }))

/**
 * An openid of this form is what a sign-in by typed number gets when the server names none.
 */
const fang = 'sms:13800138000'
const ming = 'sms:13900139000'

/** The `data` of the server's responses, by method and path. Any other request gets code 404. */
let server: Record<string, unknown>
/**
 * Method, path and body of the requests in the order they were made.
 */
let sent: string[]
/** Runs when a call of that path has reached the server. */
let onCall: Record<string, () => void>

async function respond(url: string, { method, body }: RequestInit) {
  const call = `${method} ${url.slice(`${appServerOrigin}/api`.length)}`
  sent.push(body ? `${call} ${body}` : call)
  // Runs before the reply exists, so a sign-in made here has already happened when the waiting
  // code goes on.
  onCall[call]?.()
  // A refusal is an ordinary HTTP 200 whose body has code 404; failures of HTTP itself are stubbed
  // separately.
  return new Response(JSON.stringify(call in server ? { code: 0, data: server[call] } : { code: 404 }))
}

const signInData = (data: Partial<SignInData> = {}): SignInData => ({
  user: { id: 1, openid: fang, phone: '13800138000', nickname: '王芳', points: 5 },
  tokens: { accessToken: 'access', refreshToken: 'refresh' },
  ...data,
})
/**
 * Has no refresh token, phone or nickname, so that one found after Ming's sign-in must be left
 * over from Fang.
 */
const mingsData = signInData({ user: { id: 2, openid: ming }, tokens: { accessToken: 'mings' } })

beforeEach(() => {
  // The state of a sign-in lives in storage and in the stores, so both are renewed.
  itemKeys().forEach(removeItem)
  setActivePinia(createPinia())
  // Passed as a function, because the openid changes within a test and the health record has to
  // follow it.
  setHealthRecordContext({ getOpenid: () => useUserStore().openid })
  vi.stubGlobal('fetch', respond)
  vi.mocked(syncHealthArchive).mockClear()
  server = {}
  sent = []
  onCall = {}
})

describe('normalizeUserProfile', () => {
  // A missing name is filled from the other spellings, but a given nickName is not overwritten.
  // The gender code '2' becomes 女, while 0 stays as it is.
  it.each<[UserProfile, UserProfile]>([
    [{ name: '王芳' }, { name: '王芳', nickName: '王芳' }],
    [{ nickName: '芳' }, { name: '芳', nickName: '芳' }],
    [{ nickname: '小芳' }, { nickname: '小芳', name: '小芳', nickName: '小芳' }],
    [
      { name: '王芳', nickName: '芳' },
      { name: '王芳', nickName: '芳' },
    ],
    [{ gender: '2' }, { gender: '女' }],
    [{ gender: 0 }, { gender: 0 }],
  ])('%j', (profile, result) => {
    expect(normalizeUserProfile(profile)).toEqual({ ...result, avatarUrl: '', avatar: '' })
  })

  it('keeps the last avatar when the server has only the default one', () => {
    const avatar = `${appServerOrigin}/images/fang.png`
    // This first call has a lasting effect: the avatar is remembered and replaces the default
    // picture in the second call. The relative path is completed with the server's origin.
    expect(normalizeUserProfile({ avatar: '/images/fang.png' })).toMatchObject({ avatar, avatarUrl: avatar })
    expect(normalizeUserProfile({ avatarUrl: '/images/default-avatar.png' })).toMatchObject({
      avatar,
      avatarUrl: avatar,
    })
  })
})

describe('a sign-in', () => {
  it('is stored with the typed number as identity when the server gives none', () => {
    // The user has no openid, so the typed number supplies it.
    const data = signInData({ user: { id: 1 }, defaultMember: { id: 7 } })
    expect(storeSignIn(data, '13800138000')).toBe(fang)
    expect(['token', 'refreshToken', 'openid', 'app_openid'].map(storage.get)).toEqual([
      'access',
      'refresh',
      fang,
      fang,
    ])
    expect(useUserStore()).toMatchObject({ token: 'access', openid: fang, userInfo: { height: '', birthday: '' } })
    expect(useFamilyStore().ownerMemberId).toBe(7)
  })

  // The access token decides: an empty user is accepted with one, and no token or an empty token
  // object is refused.
  it.each([
    [undefined, false],
    [{}, false],
    [{ user: {}, tokens: null }, false],
    [{ user: {}, tokens: {} }, false],
    [{ user: {}, tokens: { accessToken: 'access' } }, true],
  ])('with the response %j is usable: %s', (data, usable) => {
    expect(isUsableSignIn(data as SignInData)).toBe(usable)
  })

  // Fills the places where a person leaves traces: credentials, bound phone, flags, chosen member,
  // today's check-ins, avatar and plain storage keys. A new personal key has to be listed in
  // personalKeys, or the next person would find its value.
  function useTheAppAsFang() {
    storeSignIn(signInData({ defaultMember: { id: 7 }, defaultFamily: { name: '王芳的家' } }), '13800138000')
    applyPhoneBindResult({ code: 0, data: signInData() })
    useUserStore().setNeedGuide(true)
    useUserStore().setAmbassador(true)
    useUserStore().setUserInfo({ height: 162 })
    useFamilyStore().selectMember({ id: 9 })
    useCheckinStore().setToday('water', { totalMl: 250 })
    normalizeUserProfile({ avatar: '/images/fang.png' })
    for (const key of ['userInfo', 'onboarding_done', 'search_history']) writeItem(key, ['hers'])
    // Belongs to the device and not to Fang, so it is expected to survive the change of person.
    writeItem('login_redirect', '/pages/mine/mine')
  }

  it('leaves nothing of the last person to the next, also after a sign-out', () => {
    useTheAppAsFang()
    useUserStore().clearAuth()
    storeSignIn(mingsData, '13900139000')

    // Keys with Fang's openid may keep her data, since Ming's session does not read them. The
    // values set aside lie under such a key too.
    const sharedKeys = itemKeys().filter(key => !key.includes(fang))
    // The search covers values, not key names, so the key refreshToken does not match by itself.
    // The last alternative finds the member id 7 in JSON.
    expect(JSON.stringify(sharedKeys.map(readItem))).not.toMatch(/13800138000|王芳|fang|hers|refresh|:7/)
    expect(useUserStore()).toMatchObject({ openid: ming, isAmbassador: false, needGuide: false })
    expect(useUserStore().userInfo).toMatchObject({ id: 2, height: '' })
    expect(useFamilyStore()).toMatchObject({ currentMember: null, ownerMember: null })
    expect(useCheckinStore().today).toEqual({})
    expect(readItem('login_redirect')).toBe('/pages/mine/mine')
  })

  it('of the same person again keeps what is theirs', () => {
    useTheAppAsFang()
    useUserStore().clearAuth()
    storeSignIn(signInData({ tokens: { accessToken: 'newer' } }), '13800138000')
    // The second reply has no refresh token. For the same person the earlier one stays, or the
    // next renewal would be impossible.
    expect(storage.get('refreshToken')).toBe('refresh')
    expect(readItem('search_history')).toEqual(['hers'])
    expect(useUserStore().needGuide).toBe(true)
  })

  it.each([
    ['is still signed in', () => {}],
    ['has signed out', () => useUserStore().clearAuth()],
  ])('sets the values aside on a device that never recorded their owner, who %s', (_, prepare) => {
    useTheAppAsFang()
    // Without these two keys the device has no note of whose values it holds. They must still be
    // hidden from Ming and come back to Fang.
    storage.remove('last_openid')
    storage.remove('app_openid')
    prepare()
    storeSignIn(mingsData, '13900139000')
    expect(readItem('search_history')).toBeUndefined()
    storeSignIn(signInData(), '13800138000')
    expect(readItem('search_history')).toEqual(['hers'])
    expect(useUserStore().needGuide).toBe(true)
  })

  it('brings the profile and the basic information into the record', async () => {
    storeSignIn(signInData(), '13800138000')
    // Values are tidied on the way in: the height '162.0' becomes '162' and gender 2 becomes 女.
    // The weight 0, the blank smoking and the null education count as unknown and are left out.
    server[`GET /user/${fang}`] = { name: '微信用户', gender: 2, birthday: '1965-03-02', height: '162.0', weight: 0 }
    server['GET /health-record/basic-info'] = { blood_type: 'A', smoking: ' ', sleep_hours: 7, education: null }
    await pullRecord(fang)
    expect(getBasicInfo()).toEqual({
      name: '微信用户',
      gender: '女',
      birthday: '1965-03-02',
      height: '162',
      bloodType: 'A',
      sleepHours: 7,
    })
  })

  it('keeps the basic information when the profile fails', async () => {
    storeSignIn(signInData(), '13800138000')
    server['GET /health-record/basic-info'] = { occupation: '教师' }
    // A text where an object is expected. The two answers are handled separately, so the
    // occupation still arrives.
    server[`GET /user/${fang}`] = 'no profile'
    await pullRecord(fang)
    expect(getBasicInfo()).toEqual({ occupation: '教师' })
  })
})

describe('ensureLogin', () => {
  function storeFangsCredentials(
    secrets: Record<string, string> = { openid: fang, token: 'old', refreshToken: 'refresh' },
  ) {
    for (const [key, value] of Object.entries(secrets)) storage.set(key, value)
  }

  // The openid is looked for in two places. One that starts with local_ was made on the device and
  // is passed over for that of the last sign-in.
  it.each([
    ['the openid', { openid: fang, token: 'old', refreshToken: 'refresh' }],
    ['the last sign-in', { app_openid: fang, token: 'old', refreshToken: 'refresh' }],
    ['the last sign-in, not a local openid', { openid: 'local_1', app_openid: fang, refreshToken: 'refresh' }],
  ])('renews the sign-in of %s', async (_, secrets) => {
    storeFangsCredentials(secrets)
    server = {
      'POST /auth': { token: 'new', isNew: true },
      [`GET /user/${fang}`]: { name: '王芳', gender: '不便透露' },
    }
    expect(await ensureLogin()).toBe(fang)
    // The renewal comes first, so that the profile is requested with the new token.
    expect(sent).toEqual([`POST /auth {"openid":"${fang}","refreshToken":"refresh"}`, `GET /user/${fang}`])
    expect(storage.get('token')).toBe('new')
    // The reply's isNew turns into needGuide.
    expect(useUserStore()).toMatchObject({ token: 'new', openid: fang, needGuide: true, userInfo: { name: '王芳' } })
    expect(getBasicInfo()).toEqual({ name: '王芳', gender: '不便透露' })
    // ensureLogin does not wait for the sync, so the test has to.
    await vi.waitFor(() => expect(syncHealthArchive).toHaveBeenCalledExactlyOnceWith(true))
  })

  it('is ready at once, and asks nothing, when nobody is known', async () => {
    // A local openid is not an identity for the server. It is removed with its token, and no
    // request is made.
    storeFangsCredentials({ openid: 'local_1', token: 'made up' })
    expect(await ensureLogin()).toBe('')
    expect(sent).toEqual([])
    // Ready although nobody is signed in, as code that waits for the login would otherwise wait
    // forever.
    expect(useUserStore()).toMatchObject({ loginReady: true, token: '' })
    expect(storage.get('openid')).toBeNull()
  })

  it('keeps the stored sign-in when the server refuses everything', async () => {
    // `server` is empty, so the renewal and the profile both get code 404. A refusal here must not
    // cost the person the stored sign-in.
    storeFangsCredentials()
    expect(await ensureLogin()).toBe(fang)
    expect(storage.get('token')).toBe('old')
  })

  it('sends the server a name that only the device has', async () => {
    // With no refresh token there is no renewal, and the profile is the first request.
    storeFangsCredentials({ openid: fang, token: 'old' })
    useUserStore().setToken('old', fang)
    updateBasicInfo({ name: '王芳' })
    server[`GET /user/${fang}`] = { name: '微信用户' }
    await ensureLogin()
    // The server has just the placeholder name, so the device's name wins and is sent back.
    expect(sent).toEqual([`GET /user/${fang}`, `POST /user/update-profile {"openid":"${fang}","name":"王芳"}`])
    expect(useUserStore().displayName).toBe('王芳')
    expect(getBasicInfo().name).toBe('王芳')
  })

  it('keeps the weight of the last weighing, which the server may not have yet', async () => {
    storeFangsCredentials({ openid: fang, token: 'old' })
    useUserStore().setToken('old', fang)
    saveCheckinData('weight', { weight: 58 })
    server[`GET /user/${fang}`] = { height: 162, weight: 60 }
    await ensureLogin()
    // The device's 58 stays over the server's 60, while the height, which the device lacks, is
    // filled in as text.
    expect(getBasicInfo()).toMatchObject({ height: '162', weight: 58 })
  })

  it('does not copy the placeholder name into the record', async () => {
    storeFangsCredentials({ openid: fang, token: 'old' })
    server[`GET /user/${fang}`] = { name: '微信用户', birthday: '1965-03-02' }
    await ensureLogin()
    expect(getBasicInfo()).toEqual({ birthday: '1965-03-02' })
  })

  it.each(['POST /auth', `GET /user/${fang}`])(
    'writes nothing once somebody else has signed in during %s',
    async call => {
      storeFangsCredentials()
      server = { 'POST /auth': { token: 'fangs', isNew: true }, [`GET /user/${fang}`]: { name: '王芳', height: 162 } }
      // Ming signs in while Fang's request is under way, so its reply comes back to a device that
      // is no longer hers.
      onCall[call] = () => storeSignIn(mingsData, '13900139000')
      // The result is the person signed in now, not the one the call began with.
      expect(await ensureLogin()).toBe(ming)
      // Fang's login stops at this call: after a late renewal not even her profile is requested.
      expect(sent.at(-1)).toContain(call)
      expect(storage.get('token')).toBe('mings')
      expect(useUserStore().userInfo?.name).toBeUndefined()
      expect(getBasicInfo()).toEqual({})
      expect(syncHealthArchive).not.toHaveBeenCalled()
    },
  )
})

describe('relogin', () => {
  // The last column is the number of requests. Without a refresh token or a server-side openid,
  // null is returned before the network is used.
  it.each([
    ['a new token', { openid: fang, refreshToken: 'refresh' }, { token: 'new' }, 'new', 1],
    ['nothing when refused', { openid: fang, refreshToken: 'refresh' }, {}, null, 1],
    ['nothing without a refresh token', { openid: fang }, { token: 'new' }, null, 0],
    ['nothing for a local openid', { openid: 'local_1', refreshToken: 'refresh' }, { token: 'new' }, null, 0],
    ['nothing for nobody', { refreshToken: 'refresh' }, { token: 'new' }, null, 0],
  ])('returns %s', async (_, secrets, reply, token, calls) => {
    for (const [key, value] of Object.entries(secrets)) storage.set(key, value)
    server['POST /auth'] = reply
    expect(await relogin()).toBe(token)
    expect(storage.get('token')).toBe(token)
    expect(sent).toHaveLength(calls)
  })

  // A refusal gives null, but a broken server rejects. Callers need the difference, because null
  // means that the sign-in is over.
  it.each([
    ['an error page', async () => new Response('<html>', { status: 500 })],
    ['an error', async () => new Response('{"code":500}', { status: 500 })],
  ])('rejects on %s, so that nobody is signed out', async (_, fail) => {
    storeSignIn(signInData(), '13800138000')
    vi.stubGlobal('fetch', fail)
    await expect(relogin()).rejects.toThrow()
  })

  it('gives nobody the token of somebody else', async () => {
    storeSignIn(signInData(), '13800138000')
    server['POST /auth'] = { token: 'fangs' }
    onCall['POST /auth'] = () => storeSignIn(mingsData, '13900139000')
    // The token was issued for Fang, so it is neither returned nor stored over Ming's.
    expect(await relogin()).toBeNull()
    expect(storage.get('token')).toBe('mings')
  })
})

describe('binding a phone number', () => {
  // The text comes from message, then msg, then a default. The last reply reports success but has
  // no tokens, and storing it would leave a person without credentials.
  it.each([
    [null, '绑定失败，请重试'],
    [{ code: 3, message: '验证码错误' }, '验证码错误'],
    [{ code: 3, msg: '验证码已过期' }, '验证码已过期'],
    [{ code: 0 }, '绑定失败，请重试'],
    [{ code: 0, data: { user: { id: 1 } } as SignInData }, '绑定返回数据异常，请重试'],
  ])('with the response %j shows "%s" and stores nothing', (reply, message) => {
    expect(() => applyPhoneBindResult(reply)).toThrow(message)
    // Both checks come before the first write, so a failed binding leaves the storage untouched.
    expect(itemKeys()).toEqual([])
  })

  it('keeps the number, and drops what the merged account replaces', () => {
    storeSignIn(signInData({ defaultFamily: { name: '旧家' }, defaultMember: { id: 7 } }), '13800138000')
    useUserStore().setAmbassador(true)
    // The reply names a member but no family. The old family must therefore disappear, and member
    // 8 must be stored after the old values are dropped, or it would be dropped with them.
    const result = applyPhoneBindResult({ code: 0, data: signInData({ merged: true, defaultMember: { id: 8 } }) })
    expect(result).toMatchObject({ phone: '13800138000', merged: true, applied: { openid: fang, userId: 1 } })
    expect(readItem('defaultFamily')).toBeUndefined()
    expect(useFamilyStore().ownerMemberId).toBe(8)
    expect(useUserStore().isAmbassador).toBe(false)
    expect(getBasicInfo().phone).toBe('13800138000')
    // The merge removes the bound number as well, and it is written again as the last step.
    expect(hasBoundPhone()).toBe(true)
  })

  it('takes over the merged account’s pending uploads', () => {
    storeSignIn(mingsData, '13900139000')
    // The key has Ming's openid, which is read before the switch; afterwards the current openid is
    // Fang's and these uploads would not be found.
    writeItem(`pending_uploads_${ming}`, [{ key: 'k', kind: 'weight', path: 'weight', body: { weight: 60 } }])
    applyPhoneBindResult({ code: 0, data: signInData({ merged: true }) })
    expect(readItem(`pending_uploads_${fang}`)).toMatchObject([{ key: 'k', body: { weight: 60 } }])
  })

  it('takes over the medical records that the merged account has on the device', () => {
    storeSignIn(mingsData, '13900139000')
    writeItem(`health_record_${ming}`, { visitRecord: [{ id: '2', serverId: null }] })
    writeItem(`health_record_${fang}`, { visitRecord: [{ id: '1', serverId: '7' }] })
    applyPhoneBindResult({ code: 0, data: signInData({ merged: true }) })
    // Both lists are kept, with the former account's record before the one already there.
    expect(readItem(`health_record_${fang}`)).toMatchObject({ visitRecord: [{ id: '2' }, { id: '1' }] })
  })

  it('with a one-time code needs the code', async () => {
    await expect(bindPhoneByWxCode('')).rejects.toThrow('缺少微信手机号授权code')
    // The empty code is refused on the device, before any request.
    expect(sent).toEqual([])
  })
})
