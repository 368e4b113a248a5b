import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { itemKeys, openStorage, readItem, removeItem, settled } from '@/kit/storage'
import { setHealthRecordContext, type HealthRecordContext } from '@/utils/healthRecord'
import { deleteCheckinRecord, getCheckinHistory, removeCheckinByMatch, saveCheckinData } from './history'
import { sendPendingUploads } from './uploads'

/** What the server has received, and its reply; null is no response. */
let received: object[] = []
let answer: (body: object) => unknown
let openid = 'o1'

const syncCheckin = vi.fn<NonNullable<HealthRecordContext['syncCheckin']>>(async (_, body) => {
  const reply = await answer(body)
  if (reply) received.push(body)
  return reply
})

const pending = (owner = openid) => (readItem(`pending_uploads_${owner}`) as unknown[] | undefined)?.length ?? 0
const goOnline = (online: boolean) => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online)

beforeEach(async () => {
  await openStorage({ encrypted: [] })
  itemKeys().forEach(removeItem)
  received = []
  answer = () => ({ code: 0 })
  openid = 'o1'
  syncCheckin.mockClear()
  setHealthRecordContext({ getOpenid: () => openid, syncCheckin })
})
afterEach(() => void vi.restoreAllMocks())

it('sends a reading taken offline later, once, under the same key', async () => {
  goOnline(false)
  answer = () => null
  saveCheckinData('bloodSugar', { value: 5.5 })
  saveCheckinData('bloodSugar', { value: 6.5 })
  await sendPendingUploads()
  expect([syncCheckin.mock.calls.length, pending()]).toEqual([1, 2])

  goOnline(true)
  answer = () => ({ code: 0 })
  await Promise.all([sendPendingUploads(), sendPendingUploads()])
  expect(received).toEqual([{ value: 5.5 }, { value: 6.5 }])
  const keys = syncCheckin.mock.calls.map(([, , { idempotencyKey }]) => idempotencyKey)
  expect(keys[0]).toBe(keys[1])
  expect(keys[2]).not.toBe(keys[1])

  await sendPendingUploads()
  expect([syncCheckin.mock.calls.length, pending()]).toEqual([3, 0])
})

it.each([
  [{ code: 0 }, 0],
  [{ code: 400, message: '数值不正确' }, 0],
  [null, 1],
  ['<html>', 1],
  [{ data: {} }, 1],
  [{ code: 401 }, 1],
  [{ code: 429 }, 1],
  [{ code: 500 }, 1],
])('after %j the upload is over or stays: %i left', async (reply, left) => {
  answer = () => reply
  saveCheckinData('poop', { shapeId: 4 })
  await sendPendingUploads()
  expect(pending()).toBe(left)
})

it('is not held up by one reading that the server never takes', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  answer = body => ('notes' in body ? Promise.reject(new Error('reset')) : { code: 0 })
  saveCheckinData('sleep', { hours: 7, remark: 'drop table' })
  saveCheckinData('sleep', { hours: 8 })
  await sendPendingUploads()
  expect([received, pending()]).toEqual([[{ duration: 8 }], 1])
})

it('sends of a day’s totals only the last, with the amounts added since', async () => {
  answer = () => null
  saveCheckinData('water', { value: 250, date: '2024-05-01' })
  saveCheckinData('water', { value: 500, totalMl: 500, date: '2024-05-01' })
  saveCheckinData('water', { value: 750, totalMl: 750, date: '2024-05-01' })
  saveCheckinData('water', { value: 100, date: '2024-05-01' })
  saveCheckinData('water', { value: 300, totalMl: 300, date: '2024-04-30' })
  await sendPendingUploads()
  answer = () => ({ code: 0 })
  await sendPendingUploads()
  expect(received).toEqual([
    { total_ml: 850, record_date: '2024-05-01' },
    { total_ml: 300, record_date: '2024-04-30' },
  ])
})

it('sends nothing of an entry that was deleted', async () => {
  answer = () => null
  for (const hours of [6, 7, 8]) saveCheckinData('sleep', { hours, id: hours })
  await sendPendingUploads()
  deleteCheckinRecord('sleep', 6)
  removeCheckinByMatch('sleep', { hours: 7 })
  answer = () => ({ code: 0 })
  await sendPendingUploads()
  expect(received).toEqual([{ duration: 8 }])
})

it('sends the others of a day when one was deleted that only its day could name', async () => {
  answer = () => null
  for (const duration of [30, 40]) saveCheckinData('sport', { duration, date: '2024-05-01' })
  await sendPendingUploads()
  deleteCheckinRecord('sport', 1, '2024-05-01')
  expect([getCheckinHistory('sport').length, pending()]).toEqual([0, 2])
})

it('leaves a reading to the person who took it', async () => {
  answer = () => {
    openid = 'o2'
    return null
  }
  saveCheckinData('sleep', { hours: 7 })
  await sendPendingUploads()
  answer = () => ({ code: 0 })
  await sendPendingUploads()
  expect([received, pending('o1')]).toEqual([[], 1])

  openid = 'o1'
  await sendPendingUploads()
  expect([received, pending('o1')]).toEqual([[{ duration: 7 }], 0])
})

it('keeps nothing for a guest, whom nobody would sign in again', async () => {
  openid = 'guest'
  answer = () => null
  saveCheckinData('sleep', { hours: 7 })
  expect([syncCheckin.mock.calls.length, pending()]).toEqual([1, 0])
})

it('does not send what the device refused to keep', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  saveCheckinData('sleep', { hours: 7 })
  await expect(settled()).rejects.toThrow('Quota')
  await sendPendingUploads()
  expect([getCheckinHistory('sleep'), received]).toEqual([[], []])
})
