/*
 * Runs the storage module against an in-memory IndexedDB that is empty at the start of each test.
 * Each start() makes a separate module instance on that database, so a second one acts as a
 * restart or as another window. onDevice and putOnDevice bypass the module to reach the stored
 * rows. Writes show in the cache at once but reach the database later, so tests wait for settled()
 * before they look there.
 */
import { IDBFactory } from 'fake-indexeddb'
import { openDB } from 'idb'
import { beforeEach, expect, it, vi } from 'vitest'

/** Restarts the app on the same device. The earlier instance keeps running, like a second window. */
async function start() {
  // Without the reset, the import would return the running instance with its filled cache.
  vi.resetModules()
  const storage = await import('./storage')
  await storage.openStorage({ encrypted: ['token'] })
  return storage
}

async function onDevice(key: string): Promise<unknown> {
  const database = await openDB('phone')
  const value = await database.get('items', key)
  database.close()
  return value
}

/**
 * Takes the value in its stored form: JSON text for a plain key, or an object with `iv` and `data`
 * for an encrypted one.
 */
async function putOnDevice(key: string, value: unknown) {
  const database = await openDB('phone')
  await database.put('items', value, key)
  database.close()
}

/** Makes the database reject long values. */
const fillDevice = () => {
  // Taken before the spy replaces it; otherwise the mock would call itself.
  const put = IDBObjectStore.prototype.put
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, value, key) {
    // `long` is 202 characters as JSON and is refused. An encrypted row is an object, which
    // String() turns into a short text, so it would pass.
    if (String(value).length > 100) throw new DOMException('full', 'QuotaExceededError')
    return put.call(this, value, key)
  })
}
const long = 'x'.repeat(200)

/** Runs the microtasks of the current task. */
const endOfTask = async () => {
  for (let i = 0; i < 50; i++) await null
}

beforeEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  vi.stubGlobal('indexedDB', new IDBFactory())
})

it('keeps any JSON value across a restart and returns new copies', async () => {
  const before = await start()
  const values = { list: [{ weight: 60.5 }], text: '', zero: 0, no: false, nothing: null, name: '王小明' }
  for (const [key, value] of Object.entries(values)) before.writeItem(key, value)
  before.writeItem('gone', 1)
  before.removeItem('gone')
  await before.settled()

  const after = await start()
  expect(Object.fromEntries(after.itemKeys().map(key => [key, after.readItem(key)]))).toEqual(values)
  ;(after.readItem('list') as unknown[]).push('changed')
  // The push changed only a parsed copy, since the cache holds the JSON text.
  expect(after.readItem('list')).toEqual(values.list)
})

it('sends a write to the database before the task ends', async () => {
  const storage = await start()
  const handedOver = vi.spyOn(IDBTransaction.prototype, 'commit')
  storage.writeItem('entry', 'saved')
  // Not settled(): the commit must be requested within microtasks alone, without waiting for a
  // later task.
  await endOfTask()
  expect(handedOver).toHaveBeenCalledOnce()
})

it('rolls back failed writes and rejects', async () => {
  const storage = await start()
  storage.writeItem('record', 'old')
  await storage.settled()
  fillDevice()

  // Both writes fall into one batch and fail together. `record` returns to "old", and `list`,
  // which had no value before, disappears from the keys.
  storage.writeItem('record', long)
  storage.writeItem('list', long)
  expect(storage.readItem('record')).toBe(long)
  await expect(storage.settled()).rejects.toThrow('Quota')
  expect(storage.readItem('record')).toBe('old')
  expect(storage.itemKeys()).toEqual(['record'])

  storage.writeItem('record', 'short')
  await storage.settled()
  expect((await start()).readItem('record')).toBe('short')
})

// If the first batch is still pending at the second write, its rollback hands "old" to the second
// batch instead of touching the cache. So "newer" stays when it is stored, and "old" returns when
// it is refused as well.
it.each([
  ['taken', 'newer', 'newer'],
  ['refused too', `${long}!`, 'old'],
])('after a failed write, a later write that was %s decides the value', async (_, newer, kept) => {
  const storage = await start()
  storage.writeItem('record', 'old')
  await storage.settled()
  fillDevice()

  storage.writeItem('record', long)
  await endOfTask()
  storage.writeItem('record', newer)
  // settled() rejects while a failed batch is still listed. Finished batches leave the list, so a
  // retry resolves.
  await vi.waitFor(() => storage.settled())
  expect(storage.readItem('record')).toBe(kept)
  expect(await onDevice('record')).toBe(JSON.stringify(kept))
})

it('stores encrypted keys in no readable form, in the order of the writes', async () => {
  const storage = await start()
  // These four calls share one batch, which reads the cache only when it commits, so just "last"
  // is encrypted.
  storage.writeItem('token', 'first')
  storage.writeItem('token', 'second')
  storage.removeItem('token')
  storage.writeItem('token', 'last')
  await storage.settled()

  expect(await onDevice('token')).toEqual({ iv: expect.anything(), data: expect.anything() })
  const after = await start()
  expect(after.readItem('token')).toBe('last')
  after.writeItem('token', 'signed out while it is being encrypted')
  await endOfTask()
  // The encryption has started with the old text. putAll compares that text with the cache before
  // storing, so the removed token is skipped.
  after.removeItem('token')
  await after.settled()
  expect((await start()).itemKeys()).toEqual([])
})

it('encrypts what an older version left readable', async () => {
  // Creates the object stores first, because putOnDevice opens the database without an upgrade
  // step.
  await start()
  await putOnDevice('token', '"plain"')
  const storage = await start()
  expect(storage.readItem('token')).toBe('plain')
  // openStorage has queued a write of the token, because its row held readable text.
  await storage.settled()
  expect(await onDevice('token')).toHaveProperty('iv')
  expect((await start()).readItem('token')).toBe('plain')
})

it('keeps secrets for this run only when encryption is unavailable', async () => {
  // Without `subtle`, encrypt rejects. The row is then deleted rather than stored readable, while
  // the cache keeps the secret and the batch still succeeds.
  vi.stubGlobal('crypto', {})
  const storage = await start()
  storage.writeItem('token', 'secret')
  storage.writeItem('other', 1)
  await storage.settled()
  expect(storage.readItem('token')).toBe('secret')
  expect((await start()).itemKeys()).toEqual(['other'])
})

it('loses only the value that cannot be read', async () => {
  const storage = await start()
  storage.writeItem('good', 1)
  await storage.settled()
  // This text is loaded and fails only in readItem; the token below already fails in decrypt and
  // never enters the cache.
  await putOnDevice('broken', '{"half":')
  await putOnDevice('token', { iv: new Uint8Array(12), data: new ArrayBuffer(20) })
  const after = await start()
  expect(['good', 'broken', 'token'].map(after.readItem)).toEqual([1, undefined, undefined])
})

it('shows one window what the other wrote and removed', async () => {
  const one = await start()
  const other = await start()
  one.writeItem('goal', 2000)
  one.writeItem('token', 'new')
  // Polls, because settled() covers only a window's own writes. The other window gets the keys by
  // message and then reads the rows itself.
  await vi.waitFor(() => expect([other.readItem('goal'), other.readItem('token')]).toEqual([2000, 'new']))
  other.removeItem('goal')
  await vi.waitFor(() => expect(one.itemKeys()).toEqual(['token']))
})

it('keeps working after another window has changed the database', async () => {
  const storage = await start()
  // A higher version opens only after older connections have closed, so the write below can't rely
  // on the earlier one.
  const newer = await openDB('phone', 2)
  storage.writeItem('entry', 'kept')
  await storage.settled()
  expect(await newer.get('items', 'entry')).toBe('"kept"')
})

it('starts empty when the database hangs, and never overwrites what it could not read', async () => {
  const before = await start()
  before.writeItem('record', 'ten years')
  await before.settled()

  vi.useFakeTimers()
  // This request never fires an event, so opening hangs until the 5-second limit, which the 10
  // faked seconds pass.
  const open = vi.spyOn(indexedDB, 'open').mockReturnValue(new EventTarget() as IDBOpenDBRequest)
  const starting = start()
  await vi.advanceTimersByTimeAsync(10_000)
  const storage = await starting
  vi.useRealTimers()
  open.mockRestore()

  // The database can be opened again, but this instance has no channel, so the write stays in the
  // cache.
  storage.writeItem('record', 'new')
  await storage.settled()
  expect(storage.readItem('record')).toBe('new')
  expect(await onDevice('record')).toBe('"ten years"')
})

it('derives a value anew only after a write, a failed write or for another key', async () => {
  const { derivedFromItem, readItem, settled, writeItem } = await start()
  // Each call of the callback makes a new array, so toBe tells a shared result from a new one.
  const read = derivedFromItem(() => [readItem('a')])
  writeItem('a', 1)
  await settled()
  const first = read('a')
  expect(read('a')).toBe(first)
  expect(read('b')).not.toBe(first)
  fillDevice()
  writeItem('a', long)
  expect(read('a')).toEqual([long])
  await expect(settled()).rejects.toThrow()
  expect(read('a')).toEqual([1])
})
