import { afterEach, expect, it, vi } from 'vitest'
import { askSubscription, networkType, onNetworkChange, permission } from './device'

afterEach(() => vi.unstubAllGlobals())

it('tells of each change of the network until it is no longer asked', async () => {
  const told: string[] = []
  const stop = onNetworkChange(type => told.push(type))
  for (const onLine of [false, true]) {
    vi.stubGlobal('navigator', { onLine })
    dispatchEvent(new Event(onLine ? 'online' : 'offline'))
    await networkType()
  }
  stop()
  dispatchEvent(new Event('offline'))
  await networkType()
  expect(told).toEqual(['none', expect.not.stringMatching('none')])
})

it.each([
  ['refused', async () => ({ state: 'denied' })],
  ['unasked', async () => ({ state: 'prompt' })],
  ['unasked', () => Promise.reject(new TypeError('unknown permission'))],
])('answers %s for the camera', async (answer, query) => {
  vi.stubGlobal('navigator', { permissions: { query } })
  expect(await permission('camera')).toBe(answer)
})

it('refuses at once what a browser cannot do', async () => {
  const refusal = { errMsg: 'requestSubscribeMessage:fail unsupported platform' }
  await expect(askSubscription(['id'])).rejects.toMatchObject(refusal)
})
