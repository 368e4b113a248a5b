/*
 * Sends sleep check-ins to a back end started for each test and counts the rows in the archive, to
 * show that a repeated key adds no second row.
 */
import { describe, expect, it } from 'vitest'
import type { ServerArchive } from '@/services/healthArchive'
import { startBackEnd } from './testClient'

const phone = '13912345678'

describe('a request that is repeated with the same key', () => {
  // A missing archive or sleep block counts as 0 rows.
  const sleepRows = async (send: ReturnType<typeof startBackEnd>['send'], token: string) =>
    (await send<ServerArchive>('/health-record/full', { token })).data?.vitals?.sleep?.recent.length ?? 0

  it('runs once, also when both arrive at the same time', async () => {
    const { send, signIn } = startBackEnd()
    const { token } = await signIn(phone)
    const call = { body: { duration: 7 }, token, key: 'a' }
    // Both calls start before either has a reply, so the second can't rely on a kept reply and has
    // to wait for the first.
    const replies = await Promise.all([send('/checkin/sleep/add', call), send('/checkin/sleep/add', call)])
    expect(replies.map(({ code }) => code)).toEqual([0, 0])
    expect(await sleepRows(send, token)).toBe(1)
    await send('/checkin/sleep/add', { ...call, key: 'b' })
    expect(await sleepRows(send, token)).toBe(2)
  })

  it('runs again if the first one failed, and once for each person', async () => {
    const { send, signIn } = startBackEnd()
    const me = await signIn(phone)
    const other = await signIn('13912345679')
    const call = { body: { duration: 7 }, key: 'a' }
    // Without a token the call fails. Key `a` must stay usable afterwards, and each of two people
    // gets one row with it.
    expect(await send('/checkin/sleep/add', call)).toMatchObject({ code: 401 })
    await send('/checkin/sleep/add', { ...call, token: me.token })
    await send('/checkin/sleep/add', { ...call, token: other.token })
    expect([await sleepRows(send, me.token), await sleepRows(send, other.token)]).toEqual([1, 1])
  })
})
