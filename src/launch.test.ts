/*
 * Starts the app with startApp and checks what launch() connects: the network state, a change of
 * person in another window, and a sign-in that has ended.
 */
import { expect, it, vi } from 'vitest'
import { chenHao } from '../server/people'
import { startApp } from '../tests/app'

it('says when the network goes, and nothing when it comes back', async () => {
  const app = await startApp('/pages/index/index')
  const { httpAuthHooks } = await import('@/services/http')
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  dispatchEvent(new Event('offline'))
  await app.see('网络已断开')
  expect(httpAuthHooks.isOnline).toBe(false)
  await app.gone('网络已断开')
  onLine.mockReturnValue(true)
  dispatchEvent(new Event('online'))
  await app.pass(100)
  expect(httpAuthHooks.isOnline).toBe(true)
})

it('sends no check-in after somebody else has signed in from another window', async () => {
  const app = await startApp('/pages/index/index', { person: chenHao })
  await app.see('陈浩')
  const { saveCheckinData } = await import('@/services/checkins/history')
  // Once the stored person differs from the one in the user store, syncCheckin resolves to null
  // instead of uploading.
  await app.store('_sec_openid', 'somebody else')
  saveCheckinData('weight', { weight: 70 })
  await app.pass(30_000)
  expect(app.sent.filter(({ path }) => path.startsWith('/checkin'))).toEqual([])
})

it('stays signed out when the first page has found that the sign-in is over', async () => {
  const app = await startApp('/pages/index/index', { person: chenHao })
  await app.see('陈浩')
  // The back end now knows no token, so the sign-in that the restart restores is no longer valid.
  app.backEnd.store.records.tokens = []
  await app.restart('/pages/index/index')
  await app.see('自己')
  // Leaves time for renewSignIn, which runs only after the first page is shown and must not bring
  // back the cleared sign-in.
  await app.pass(5000)
  expect(await app.stored('_sec_openid')).toBeUndefined()
})
