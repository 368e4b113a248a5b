/*
 * Tests how `holdPicture` shares, frees, retries and queues its downloads. Only the `download`
 * function of the request layer is replaced, so the cache and the queue run as in the app. Both
 * live in the module and outlast a test, so each test needs picture names of its own.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/utils/storage'
import { holdPicture } from './protectedPictures'

/**
 * `vi.mock` is moved above the imports, so the mock it refers to must be created by `vi.hoisted`.
 */
const { download } = vi.hoisted(() => ({ download: vi.fn() }))
vi.mock('@/kit/request', () => ({ download }))

const picture = { status: 200, data: new Blob(['a picture']) }
const hold = (name: string) => holdPicture(`${location.origin}/api/${name}`)
const downloaded = () => download.mock.calls.map(([{ url }]) => url.split('/').at(-1))

beforeEach(() => {
  vi.useFakeTimers()
  download.mockReset().mockResolvedValue(picture)
  // A later test signs in somebody else, and the openid is part of the cache key.
  storage.set('openid', 'first')
})
afterEach(() => vi.useRealTimers())

it('downloads a picture once, and frees it some time after its last holder has gone', async () => {
  const revoke = vi.spyOn(URL, 'revokeObjectURL')
  const one = hold('shared')
  const address = await one.load()
  one.release()
  // Holding again clears the removal timer that the release has just set, so running all timers
  // revokes nothing yet.
  const other = hold('shared')
  await vi.runAllTimersAsync()
  expect([await other.load(), downloaded(), revoke.mock.calls]).toEqual([address, ['shared'], []])
  other.release()
  await vi.runAllTimersAsync()
  expect(revoke).toHaveBeenCalledWith(address)
})

it("tries again after a failure, and never hands out the previous person's picture", async () => {
  download.mockResolvedValueOnce({ status: 500, data: picture.data })
  const held = hold('private')
  await expect(held.load()).rejects.toThrow()
  await held.load()
  storage.set('openid', 'second')
  // A cache that ignored the person would return the first picture here and never meet the 404.
  download.mockResolvedValue({ status: 404, data: { code: 404 } })
  await expect(hold('private').load()).rejects.toThrow()
})

it('downloads three at a time, then the latest first, and none that nobody needs any more', async () => {
  const held = [...'abcdef'].map(hold)
  const loads = Promise.allSettled(held.map(({ load }) => load()))
  // This is still in time: `load` waits for its turn first, so no download has started yet.
  download.mockImplementation(() => new Promise(resolve => setTimeout(resolve, 100, picture)))
  // While "a", "b" and "c" run, "d", "e" and "f" wait. The first free turn goes to "f", the next
  // to "e", which has no holder, fails without a download and passes its turn on to "d".
  held[4]?.release()
  await vi.advanceTimersByTimeAsync(50)
  expect(downloaded()).toEqual([...'abc'])
  await vi.advanceTimersByTimeAsync(500)
  await loads
  expect(downloaded()).toEqual([...'abcfd'])
})

it('leaves a picture on another site to the browser', async () => {
  expect(await holdPicture('https://other.test/a.png').load()).toBe('https://other.test/a.png')
  expect(download).not.toHaveBeenCalled()
})
