/*
 * Runs the upload queue against a fake server, from saving or deleting an entry to the requests
 * that go out. A test sets `respond`, saves entries and awaits `sendPendingUploads`, which joins
 * the run that saving has already started. `syncCheckin` keeps the bodies that got a reply, while
 * the stored queue shows what is still to be sent. `respond`, `received` and `openid` are shared,
 * so they are reset before each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { itemKeys, openStorage, readItem, removeItem, settled } from '@/kit/storage'
import { setHealthRecordContext, type HealthRecordContext } from '@/utils/healthRecord'
import { deleteCheckinRecord, getCheckinHistory, removeCheckinByMatch, saveCheckinData } from './history'
import { sendPendingUploads } from './uploads'

/** What the server has received, and its reply; null is no response. */
let received: object[] = []
let respond: (body: object) => unknown
let openid = 'o1'

const syncCheckin = vi.fn<NonNullable<HealthRecordContext['syncCheckin']>>(async (_, body) => {
  const reply = await respond(body)
  if (reply) received.push(body)
  return reply
})

const pending = (owner = openid) => (readItem(`pending_uploads_${owner}`) as unknown[] | undefined)?.length ?? 0
const goOnline = (online: boolean) => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online)

beforeEach(async () => {
  await openStorage({ encrypted: [] })
  itemKeys().forEach(removeItem)
  received = []
  respond = () => ({ code: 0 })
  openid = 'o1'
  syncCheckin.mockClear()
  setHealthRecordContext({ getOpenid: () => openid, syncCheckin })
})
afterEach(() => void vi.restoreAllMocks())

it('sends a reading taken offline later, once, under the same key', async () => {
  goOnline(false)
  respond = () => null
  saveCheckinData('bloodSugar', { value: 5.5 })
  saveCheckinData('bloodSugar', { value: 6.5 })
  await sendPendingUploads()
  // The two saves and the explicit call share one run, which stops offline at the first unanswered
  // upload: one request, two stored readings.
  expect([syncCheckin.mock.calls.length, pending()]).toEqual([1, 2])

  goOnline(true)
  respond = () => ({ code: 0 })
  await Promise.all([sendPendingUploads(), sendPendingUploads()])
  expect(received).toEqual([{ value: 5.5 }, { value: 6.5 }])
  // Three requests went out: 5.5 offline, 5.5 again, then 6.5. The first two must carry one key,
  // or the server would take the retry for a new reading.
  const keys = syncCheckin.mock.calls.map(([, , { idempotencyKey }]) => idempotencyKey)
  expect(keys[0]).toBe(keys[1])
  expect(keys[2]).not.toBe(keys[1])

  await sendPendingUploads()
  expect([syncCheckin.mock.calls.length, pending()]).toEqual([3, 0])
})

// Code 0 and a refusal such as 400 end an upload. A 401 keeps it for the next sign-in, and the
// other replies don't count as an answer.
it.each([
  [{ code: 0 }, 0],
  [{ code: 400, message: '数值不正确' }, 0],
  [null, 1],
  ['<html>', 1],
  [{ data: {} }, 1],
  [{ code: 401 }, 1],
  [{ code: 429 }, 1],
  [{ code: 500 }, 1],
])('after %j %i uploads are pending', async (reply, left) => {
  respond = () => reply
  saveCheckinData('poop', { shapeId: 4 })
  await sendPendingUploads()
  expect(pending()).toBe(left)
})

it('is not held up by one reading that the server never accepts', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  // Only the entry with a remark has `notes` in its body. Its rejection becomes a null reply, and
  // the run goes on to the next key it hasn't tried.
  respond = body => ('notes' in body ? Promise.reject(new Error('reset')) : { code: 0 })
  saveCheckinData('sleep', { hours: 7, remark: 'drop table' })
  saveCheckinData('sleep', { hours: 8 })
  await sendPendingUploads()
  expect([received, pending()]).toEqual([[{ duration: 8 }], 1])
})

it('sends only the last total of a day, with the amounts added since', async () => {
  respond = () => null
  saveCheckinData('water', { value: 250, date: '2024-05-01' })
  saveCheckinData('water', { value: 500, totalMl: 500, date: '2024-05-01' })
  saveCheckinData('water', { value: 750, totalMl: 750, date: '2024-05-01' })
  // This amount comes without a total, so it is added to the last one: 750 + 100 = 850. A new
  // total replaces the day's pending upload, and the other day keeps its own.
  saveCheckinData('water', { value: 100, date: '2024-05-01' })
  saveCheckinData('water', { value: 300, totalMl: 300, date: '2024-04-30' })
  await sendPendingUploads()
  respond = () => ({ code: 0 })
  await sendPendingUploads()
  expect(received).toEqual([
    { total_ml: 850, record_date: '2024-05-01' },
    { total_ml: 300, record_date: '2024-04-30' },
  ])
})

it('sends nothing of an entry that was deleted', async () => {
  respond = () => null
  for (const hours of [6, 7, 8]) saveCheckinData('sleep', { hours, id: hours })
  await sendPendingUploads()
  deleteCheckinRecord('sleep', 6)
  removeCheckinByMatch('sleep', { hours: 7 })
  respond = () => ({ code: 0 })
  await sendPendingUploads()
  expect(received).toEqual([{ duration: 8 }])
})

it('still sends a day’s pending uploads after a deletion by day', async () => {
  respond = () => null
  for (const duration of [30, 40]) saveCheckinData('sport', { duration, date: '2024-05-01' })
  await sendPendingUploads()
  deleteCheckinRecord('sport', 1, '2024-05-01')
  expect([getCheckinHistory('sport').length, pending()]).toEqual([0, 2])
})

it('sends a reading only under the sign-in of the person who recorded it', async () => {
  respond = () => {
    // The person changes while the request is under way. The run then reads the queue of o2, which
    // is empty, and the reading stays in that of o1.
    openid = 'o2'
    return null
  }
  saveCheckinData('sleep', { hours: 7 })
  await sendPendingUploads()
  respond = () => ({ code: 0 })
  await sendPendingUploads()
  expect([received, pending('o1')]).toEqual([[], 1])

  openid = 'o1'
  await sendPendingUploads()
  expect([received, pending('o1')]).toEqual([[{ duration: 7 }], 0])
})

it('queues nothing for a guest', async () => {
  openid = 'guest'
  respond = () => null
  // A guest's upload is posted at once and never stored, so it isn't retried.
  saveCheckinData('sleep', { hours: 7 })
  expect([syncCheckin.mock.calls.length, pending()]).toEqual([1, 0])
})

it('does not send what the device failed to store', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // Makes `settled` reject. A run waits for that before it reads the queue, and by then the upload
  // is no longer in it.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  saveCheckinData('sleep', { hours: 7 })
  await expect(settled()).rejects.toThrow('Quota')
  await sendPendingUploads()
  expect([getCheckinHistory('sleep'), received]).toEqual([[], []])
})
