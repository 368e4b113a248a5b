/*
 * Changes the contact number in a profile and checks that signing in still depends on the original
 * number alone.
 */
import { expect, it } from 'vitest'
import { startBackEnd } from '../testClient'

const phone = '13912345678'

it('does not use the contact number for signing in', async () => {
  const { send, signIn } = startBackEnd()
  const { openid, token } = await signIn(phone)
  await send('/user/update-profile', { body: { openid, name: '陈浩', phone: '13900000000' }, token })
  const profile = { name: '陈浩', nickName: '陈浩', phone: '13900000000' }
  expect(await send(`/user/${openid}`, { token })).toMatchObject({ data: profile })
  // A different openid means that the contact number opened another account instead of leading to
  // this one.
  expect((await signIn('13900000000')).openid).not.toBe(openid)
  expect((await signIn(phone)).openid).toBe(openid)
})
