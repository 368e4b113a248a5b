import { withDatabase, type Database, type Encrypted } from './database'
import { encrypt, decrypt } from './secrets'
import { withTimeout } from './withTimeout'

/** All stored values as JSON strings. Reads come from this cache; writes also go to the database. */
const cache = new Map<string, string>()

let encrypted: ReadonlySet<string> = new Set()

/** Sends changed keys to the app's other windows. Undefined while the database isn't open. */
let channel: BroadcastChannel | undefined

let onOtherWindowWrite = () => {}

/** Calls `work` after a write by another window has become readable here. */
export function onOtherWindow(work: () => void) {
  onOtherWindowWrite = work
}

/** Pending writes that succeed or fail together. */
interface Batch {
  /** Each key's value in the database before this batch. */
  before: Map<string, string | undefined>
  committed: Promise<void>
}

/** Oldest first. */
const batches: Batch[] = []
let openBatch: Batch | undefined

/**
 * Fills the cache; call it before any read. If the database doesn't open, the app starts empty and persists nothing, so
 * that new data can't overwrite the data that couldn't be read.
 */
export async function openStorage(options: { encrypted: readonly string[] }): Promise<void> {
  encrypted = new Set(options.encrypted)
  try {
    // In some browsers, opening a database occasionally hangs.
    const rows = await withTimeout(readAll(), 5000)
    for (const { key, text } of rows) setCached(key, text)
    channel ??= new BroadcastChannel('storage')
    channel.onmessage = ({ data }: MessageEvent<string[]>) =>
      void Promise.all(data.map(refresh)).then(onOtherWindowWrite)
    for (const { key, text, stored } of rows) if (encrypted.has(key) && stored === text) write(key, text)
  } catch (error) {
    console.warn('[storage] not persisted in this run:', error)
  }
}

/** Returns a new copy of the value, or undefined if it is missing or isn't valid JSON. */
export function readItem(key: string): unknown {
  const text = cache.get(key)
  if (text === undefined) return undefined
  try {
    return JSON.parse(text)
  } catch {
    // Don't log the key or the error: they can contain a phone number or parts of the value.
    console.warn('[storage] a value does not parse')
    return undefined
  }
}

/**
 * Caches what is computed from a large stored value: calls `derive` again only when the key or its value has changed.
 * Callers share the result, so they must not change it.
 */
export function derivedFromItem<T>(derive: () => T): (key: string) => T {
  let last: { key: string; text: string | undefined; result: T } | undefined
  return key => {
    if (last?.key !== key || last.text !== cache.get(key)) {
      const result = derive()
      last = { key, text: cache.get(key), result }
    }
    return last.result
  }
}

export function writeItem(key: string, value: unknown): void {
  write(key, JSON.stringify(value))
}

export function removeItem(key: string): void {
  write(key, undefined)
}

export const itemKeys = (): string[] => [...cache.keys()]

export const itemsSize = (): number => new Blob([...cache].flat()).size

/** Resolves when all pending writes are in the database. Rejects if one fails; its key then has its old value again. */
export async function settled(): Promise<void> {
  const commits = batches.map(({ committed }) => committed)
  // Wait for all batches first, so that every failed one is rolled back before the caller sees the error.
  await Promise.allSettled(commits)
  await Promise.all(commits)
}

function write(key: string, text: string | undefined) {
  const before = cache.get(key)
  if (before === text && !encrypted.has(key)) return
  setCached(key, text)
  if (!channel) return
  const batch = (openBatch ??= startBatch())
  if (!batch.before.has(key)) batch.before.set(key, before)
}

function setCached(key: string, text: string | undefined) {
  if (text === undefined) cache.delete(key)
  else cache.set(key, text)
}

function startBatch(): Batch {
  const batch: Batch = { before: new Map(), committed: Promise.resolve().then(() => commit(batch)) }
  batch.committed.catch(error => console.warn('[storage] write failed:', error))
  batches.push(batch)
  return batch
}

async function commit(batch: Batch) {
  if (openBatch === batch) openBatch = undefined
  const keys = [...batch.before.keys()]
  try {
    await withDatabase(database => putAll(database, keys))
    channel?.postMessage(keys)
  } catch (error) {
    rollBack(batch)
    throw error
  } finally {
    batches.splice(batches.indexOf(batch), 1)
  }
}

/** Restores the old values. If a key has a newer pending write, that batch inherits the old value instead. */
function rollBack(batch: Batch) {
  const later = batches.slice(batches.indexOf(batch) + 1)
  for (const [key, before] of batch.before) {
    const newer = later.find(other => other.before.has(key))
    if (newer) newer.before.set(key, before)
    else setCached(key, before)
  }
}

/** Uses one transaction and commits it at once, so that it completes even if the app is killed right afterwards. */
async function putAll(database: Database, keys: string[]) {
  const rows = await Promise.all(keys.map(toRow))
  const { store, done } = database.transaction('items', 'readwrite', { durability: 'strict' })
  const changes = rows
    .filter(({ key, text }) => cache.get(key) === text)
    .map(({ key, stored }) => (stored === undefined ? store.delete(key) : store.put(stored, key)))
  store.transaction.commit()
  await Promise.all([...changes, done])
}

interface Row {
  key: string
  text: string | undefined
  stored: string | Encrypted | undefined
}

async function toRow(key: string): Promise<Row> {
  const text = cache.get(key)
  if (text === undefined || !encrypted.has(key)) return { key, text, stored: text }
  try {
    return { key, text, stored: await encrypt(text) }
  } catch (error) {
    console.warn('[storage] kept for this run only:', key, error)
    return { key, text, stored: undefined }
  }
}

async function fromRow(key: string, stored: string | Encrypted | undefined): Promise<Row> {
  if (stored === undefined || typeof stored === 'string') return { key, text: stored, stored }
  try {
    return { key, text: await decrypt(stored), stored }
  } catch (error) {
    console.warn('[storage] lost:', key, error)
    return { key, text: undefined, stored }
  }
}

async function readAll(): Promise<Row[]> {
  const [keys, values] = await withDatabase(database => {
    const { store } = database.transaction('items')
    return Promise.all([store.getAllKeys(), store.getAll()])
  })
  return Promise.all(keys.map((key, index) => fromRow(key, values[index])))
}

/** Reads a key that another window has written. */
async function refresh(key: string) {
  try {
    const { text } = await fromRow(key, await withDatabase(database => database.get('items', key)))
    if (!batches.some(({ before }) => before.has(key))) setCached(key, text)
  } catch (error) {
    console.warn('[storage] not refreshed:', error)
  }
}
