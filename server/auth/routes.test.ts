/*
 * Tests signing in through the HTTP interface: SMS codes, token renewal and binding a phone
 * number. The tests move the clock of the back end forward instead of waiting, and take codes from
 * what it prints. The largest test fills two accounts, joins them by binding a number and checks
 * what the remaining account holds.
 */
import { describe, expect, it } from 'vitest'
import type { SignInData, TokenData, UserProfile } from '@/services/account'
import type { ServerArchive } from '@/services/healthArchive'
import { startBackEnd } from '../testClient'

const phone = '13912345678'

describe('SMS codes', () => {
  it('work once, for their number and purpose', async () => {
    const { send, sentCode, lines } = startBackEnd()
    await send('/auth/sms-code', { body: { phone, purpose: 'login' } })
    const code = sentCode()
    // The printed line masks the middle of the number, as in 139****5678.
    expect(lines.join()).not.toContain(phone)
    // Codes are kept by purpose and number, so this attempt finds none and doesn't use up the real
    // one.
    expect(await send('/auth/app-sms-login', { body: { phone: '13912345679', code } })).toMatchObject({ code: 400 })
    expect(await send('/auth/app-sms-login', { body: { phone, code } })).toMatchObject({ status: 200, code: 0 })
    expect(await send('/auth/app-sms-login', { body: { phone, code } })).toMatchObject({ code: 400 })
  })

  it('expire after five minutes, and after five wrong attempts', async () => {
    const { send, sentCode, advanceMinutes } = startBackEnd()
    const ask = () => send('/auth/sms-code', { body: { phone } })
    const enter = (code: string) => send('/auth/app-sms-login', { body: { phone, code } })
    await ask()
    // Just past the lifetime of five minutes; at exactly five the code would still be accepted.
    advanceMinutes(5.1)
    expect(await enter(sentCode())).toMatchObject({ code: 400, message: '验证码已失效，请重新获取' })
    await ask()
    for (let tries = 0; tries < 5; tries++) {
      expect(await enter('wrong')).toMatchObject({ code: 400, message: '验证码错误' })
    }
    // The fifth wrong attempt deleted the code, so now even the right one fails.
    expect(await enter(sentCode())).toMatchObject({ code: 400 })
  })
})

describe('tokens', () => {
  it('are renewed with the refresh token of the same person only', async () => {
    const { send, signIn, advanceMinutes } = startBackEnd()
    const me = await signIn(phone)
    const other = await signIn('13912345679')
    // Access tokens last 120 minutes, refresh tokens 180 days: after 121 minutes only the refresh
    // token is still valid.
    advanceMinutes(121)
    expect(await send(`/user/${me.openid}`, { token: me.token })).toMatchObject({ status: 401, code: 401 })
    // The expired access token is sent along on purpose. Paths under /auth skip the general token
    // check, and renewal looks only at the refresh token in the body.
    const renew = (openid: string, refreshToken: unknown) =>
      send<TokenData>('/auth', { body: { openid, refreshToken }, token: me.token })
    // This token is valid but leads to the other person, whose openid differs from the one in the
    // body.
    expect(await renew(me.openid, other.refreshToken)).toMatchObject({ code: 401 })
    // A token is looked up together with its use, so an access token can't stand in for a refresh
    // token.
    expect(await renew(me.openid, me.token)).toMatchObject({ code: 401 })
    const renewed = await renew(me.openid, me.refreshToken)
    expect(await send(`/user/${me.openid}`, { token: renewed.data?.token ?? '' })).toMatchObject({ code: 0 })
  })
})

describe('binding a number', () => {
  it('that another account has joins the two accounts with all their data', async () => {
    const { send, signIn, sentCode, advanceMinutes } = startBackEnd()
    // This account owns the number that is bound later, so it is the one that remains, with its
    // openid and name.
    const old = await signIn(phone)
    await send('/user/update-profile', { body: { openid: old.openid, name: '周敏' }, token: old.token })
    await send('/checkin/weight/add', { body: { weight: 60, measure_date: '2024-05-01' }, token: old.token })
    const current = await signIn('13912345679')
    await send('/checkin/weight/add', { body: { weight: 61, measure_date: '2024-05-02' }, token: current.token })
    await send('/scale/record', { body: { weight: 61 }, token: current.token })
    const task = { id: 'walk', points: 3 }
    await send('/checkin/complete', { body: { openid: current.openid, task }, token: current.token })
    await send('/checkin/water/add', { body: { total_ml: 250 }, token: current.token })
    // Makes the 1500 ml of the old account later than the 250 ml of the current one. Of a day's
    // water only the latest amount stays, so the order in which the accounts are joined must not
    // matter.
    advanceMinutes(1)
    await send('/checkin/water/add', { body: { total_ml: 1500 }, token: old.token })

    await send('/auth/sms-code', { body: { phone, purpose: 'bind' } })
    // Both calls carry the same key, as when a tap is sent twice.
    const bind = () =>
      send<SignInData>('/auth/bind-phone', { body: { phone, code: sentCode() }, token: current.token, key: 'tap-1' })
    const bound = await bind()
    expect(bound.data).toMatchObject({ merged: true, user: { openid: old.openid, phone, nickname: '周敏' } })
    // The code is used up by now, so an equal answer means that the first reply was repeated and
    // nothing was joined again.
    expect(await bind()).toEqual(bound)

    const token = bound.data?.tokens.accessToken
    const archive = await send<ServerArchive>('/health-record/full', { token })
    // One weighing comes from each account, ordered by day with the newest first.
    expect(archive.data?.vitals?.weight?.recent.map(({ weight }) => weight)).toEqual([61, 60])
    expect(archive.data?.current).toMatchObject({ weight: 61, weightMeasureTime: '2024-05-02 00:00:00' })
    expect(archive.data?.vitals?.water?.recent.map(row => row.total_ml)).toEqual([1500])
    expect(archive.data).toMatchObject({ scale: { recent: [{ weight: 61 }] }, profile: { points: 3 } })
    // The token of the account that was given up must stop working.
    expect(await send('/health-record/full', { token: current.token })).toMatchObject({ code: 401 })
  })

  it('that is free changes the number of the account', async () => {
    const { send, signIn, sentCode } = startBackEnd()
    const me = await signIn(phone)
    const free = '13912345679'
    await send('/auth/sms-code', { body: { phone: free, purpose: 'bind' } })
    await send('/auth/bind-phone', { body: { phone: free, code: sentCode() }, token: me.token })
    // Nobody owned the number, so the openid and the earlier token stay valid and only the phone
    // changes.
    expect((await send<UserProfile>(`/user/${me.openid}`, { token: me.token })).data?.phone).toBe(free)
  })
})
