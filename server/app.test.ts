/*
 * Sends a table of faulty requests to the back end and checks that each one is refused with the
 * expected code. Every case starts a new back end with two signed-in accounts and fills the
 * placeholders in its path and call with their real tokens and openids. After the refusal, the
 * second account must still have its empty name.
 */
import { describe, expect, it } from 'vitest'
import { startBackEnd } from './testClient'

const phone = '13912345678'
/**
 * Valid by itself: 3 points lie within the accepted 0 to 100, so the cases that send it fail for
 * the person or member they name.
 */
const task = { id: 'walk', points: 3, steps: 8000 }

describe('a request is rejected for', () => {
  // The columns are title, path, call and expected code. The deep body is well-formed JSON, with
  // 5000 nested objects in an outer one and 5001 closing braces, so its depth is what gets
  // refused. The large body has 3,000,000 characters, above the text limit of 2 * 1024 * 1024 =
  // 2,097,152 bytes.
  it.each([
    ['no token', '/health-record/full', {}, 401],
    ['a wrong token', '/health-record/full', { token: 'x' }, 401],
    ["another person's profile without a token", '/user/OTHER', {}, 401],
    ["another person's profile", '/user/OTHER', { token: 'ME' }, 403],
    ["a change of another person's profile", '/user/OTHER', { method: 'PUT', body: { name: 'x' }, token: 'ME' }, 403],
    ['another openid in the body', '/user/update-profile', { body: { openid: 'OTHER', name: 'x' }, token: 'ME' }, 403],
    ["another person's results", '/assessment/history/OTHER', { token: 'ME' }, 403],
    [
      'a check-in for an unknown member',
      '/checkin/sleep/add',
      { body: { duration: 7, memberId: 999 }, token: 'ME' },
      403,
    ],
    ["another person's task", '/checkin/complete', { body: { openid: 'OTHER', task }, token: 'ME' }, 403],
    [
      'a task for an unknown member',
      '/checkin/complete',
      { body: { openid: 'MYSELF', memberId: 999, task }, token: 'ME' },
      403,
    ],
    ['an invalid task', '/checkin/complete', { body: { openid: 'MYSELF', task: { id: 'walk' } }, token: 'ME' }, 400],
    ['a body that is not JSON', '/checkin/sleep/add', { body: '<html>', token: 'ME' }, 400],
    ['a list as body', '/auth/sms-code', { body: [] }, 400],
    ['a value of a wrong type', '/checkin/sleep/add', { body: { duration: { a: 1 } }, token: 'ME' }, 400],
    [
      'a body too deep to be saved',
      '/assessment/save',
      { body: `{"data":${'{"a":'.repeat(5000)}1${'}'.repeat(5001)}`, token: 'ME' },
      400,
    ],
    ['an invalid date', '/checkin/sleep/add', { body: { duration: 7, sleep_date: 'today' }, token: 'ME' }, 400],
    [
      'a day that does not exist',
      '/checkin/sleep/add',
      { body: { duration: 7, sleep_date: '2024-02-31' }, token: 'ME' },
      400,
    ],
    ['a check-in without values', '/checkin/sleep/add', { body: { sleep_date: '2024-05-01' }, token: 'ME' }, 400],
    ['an unknown kind', '/checkin/constructor/add', { body: { value: 1 }, token: 'ME' }, 404],
    ['an unknown path', '/no/such/thing', { token: 'ME' }, 404],
    ['a body that is too large', '/assessment/save', { body: 'x'.repeat(3_000_000), token: 'ME' }, 413],
  ])('%s', async (_what, path, call, code) => {
    const { send, signIn } = startBackEnd()
    const me = await signIn(phone)
    const other = await signIn('13912345679')
    // The table is built before any account exists, hence the placeholders. A string pattern
    // replaces the first match only, so a call can hold each placeholder once.
    const filled = JSON.parse(
      JSON.stringify(call).replace('"ME"', `"${me.token}"`).replace('OTHER', other.openid).replace('MYSELF', me.openid),
    )
    const reply = await send(path.replace('OTHER', other.openid), filled)
    expect(reply).toMatchObject({ status: code, code, message: expect.stringMatching(/./) })
    // A refused change that was saved anyway would show up here as the name "x".
    expect(await send(`/user/${other.openid}`, { token: other.token })).toMatchObject({ code: 0, data: { name: '' } })
  })
})
