/*
 * Checks that saving reports whether the device stored the writes, simulating a full device with
 * an IndexedDB `put` that throws.
 */
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { notice } from '@/kit/overlay'
import { openStorage, readItem, writeItem } from '@/kit/storage'
import { saveOnDevice } from './saveOnDevice'

beforeAll(() => openStorage({ encrypted: [] }))
// The spies replace methods on shared objects, so the real ones are put back.
afterEach(() => void vi.restoreAllMocks())

it('returns false when the device is full, and keeps the old value', async () => {
  expect(await saveOnDevice(() => writeItem('note', 'old'))).toBe(true)
  expect(notice.value).toBeUndefined()

  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  expect(await saveOnDevice(() => writeItem('note', 'new'))).toBe(false)
  // A failed write must not stay visible to later reads.
  expect(readItem('note')).toBe('old')
  expect(notice.value).toMatchObject({ kind: 'toast', text: '存储空间不足，保存失败' })
})
