/*
 * Checks network events, the mapping of permission states and the refusal of unsupported calls.
 * Where a test needs a certain device, it replaces `navigator` with an object that has just the
 * property in question.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { askSubscription, networkType, onNetworkChange, permission } from './device'

afterEach(() => vi.unstubAllGlobals())

it('reports each network change until it is unsubscribed', async () => {
  const reported: string[] = []
  const stop = onNetworkChange(type => reported.push(type))
  for (const onLine of [false, true]) {
    vi.stubGlobal('navigator', { onLine })
    dispatchEvent(new Event(onLine ? 'online' : 'offline'))
    // The listener awaits before it reports, so the report comes slightly later than the event.
    // This lets it through first.
    await networkType()
  }
  stop()
  dispatchEvent(new Event('offline'))
  // Leaves time for a third report, which would arrive if `stop` had left the listener in place.
  await networkType()
  expect(reported).toEqual(['none', expect.not.stringMatching('none')])
})

it.each([
  ['refused', async () => ({ state: 'denied' })],
  ['unasked', async () => ({ state: 'prompt' })],
  ['unasked', () => Promise.reject(new TypeError('unknown permission'))],
])('returns %s for the camera permission', async (answer, query) => {
  vi.stubGlobal('navigator', { permissions: { query } })
  expect(await permission('camera')).toBe(answer)
})

it('rejects at once what a browser cannot do', async () => {
  const refusal = { errMsg: 'requestSubscribeMessage:fail unsupported platform' }
  await expect(askSubscription(['id'])).rejects.toMatchObject(refusal)
})
