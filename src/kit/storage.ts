import { withDatabase, type Database, type Sealed } from './database'
import { withTimeout } from './withTimeout'
import { seal, unseal } from './secrets'

/** What is stored, as JSON texts: reads are answered from here at once, writes go through to the device. */
const view = new Map<string, string>()

let encrypted: ReadonlySet<string> = new Set()

/** Tells the app's other windows which keys have changed. Absent while values live for this run only. */
let windows: BroadcastChannel | undefined

let told = () => {}

/** Does the work whenever another window has written something and it can be read here. */
export function onOtherWindow(work: () => void) {
  told = work
}

/** Writes on their way to the device, which takes or refuses them together. */
interface Batch {
  /** What the device holds of each key until then. */
  before: Map<string, string | undefined>
  landed: Promise<void>
}

/** Oldest first. */
const batches: Batch[] = []
let gathering: Batch | undefined

/**
 * Fills the view before anything reads it. If the device's store does not open, the run starts empty and writes nothing
 * there: a record begun anew must not replace the one that could not be read.
 */
export async function openStorage(options: { encrypted: readonly string[] }): Promise<void> {
  encrypted = new Set(options.encrypted)
  try {
    // Some browsers now and then never answer when they open a database.
    const rows = await withTimeout(readAll(), 5000)
    for (const { key, text } of rows) show(key, text)
    windows ??= new BroadcastChannel('storage')
    windows.onmessage = ({ data }: MessageEvent<string[]>) => void Promise.all(data.map(refresh)).then(told)
    for (const { key, text, stored } of rows) if (encrypted.has(key) && stored === text) write(key, text)
  } catch (error) {
    console.warn('[storage] nothing lasts beyond this run:', error)
  }
}

/** A fresh copy; nothing when the value is missing or does not parse. */
export function readItem(key: string): unknown {
  const text = view.get(key)
  if (text === undefined) return undefined
  try {
    return JSON.parse(text)
  } catch {
    // Neither the key nor the error goes to the log: they can hold a phone number or parts of the value.
    console.warn('[storage] a value does not parse')
    return undefined
  }
}

export function writeItem(key: string, value: unknown): void {
  write(key, JSON.stringify(value))
}

export function removeItem(key: string): void {
  write(key, undefined)
}

export const itemKeys = (): string[] => [...view.keys()]

export const itemsSize = (): number => new Blob([...view].flat()).size

/**
 * Resolves when the writes of this task have landed. Rejects when the device refused one of them; it then has its old
 * value back.
 */
export async function settled(): Promise<void> {
  const landings = batches.map(({ landed }) => landed)
  // Whoever hears of a refusal must find all refused keys with their old values.
  await Promise.allSettled(landings)
  await Promise.all(landings)
}

function write(key: string, text: string | undefined) {
  const before = view.get(key)
  if (before === text && !encrypted.has(key)) return
  show(key, text)
  if (!windows) return
  const batch = (gathering ??= startBatch())
  if (!batch.before.has(key)) batch.before.set(key, before)
}

function show(key: string, text: string | undefined) {
  if (text === undefined) view.delete(key)
  else view.set(key, text)
}

function startBatch(): Batch {
  const batch: Batch = { before: new Map(), landed: Promise.resolve().then(() => land(batch)) }
  batch.landed.catch(error => console.warn('[storage] refused:', error))
  batches.push(batch)
  return batch
}

async function land(batch: Batch) {
  if (gathering === batch) gathering = undefined
  const keys = [...batch.before.keys()]
  try {
    await withDatabase(database => putAll(database, keys))
    windows?.postMessage(keys)
  } catch (error) {
    undo(batch)
    throw error
  } finally {
    batches.splice(batches.indexOf(batch), 1)
  }
}

/** Gives the refused keys their old values back, except where a newer write is on its way: that one takes them over. */
function undo(batch: Batch) {
  const later = batches.slice(batches.indexOf(batch) + 1)
  for (const [key, before] of batch.before) {
    const newer = later.find(other => other.before.has(key))
    if (newer) newer.before.set(key, before)
    else show(key, before)
  }
}

/** Everything in one transaction, told to finish at once: it then lands even if the app is killed in the next moment. */
async function putAll(database: Database, keys: string[]) {
  const rows = await Promise.all(keys.map(toRow))
  const { store, done } = database.transaction('items', 'readwrite', { durability: 'strict' })
  const changes = rows
    .filter(({ key, text }) => view.get(key) === text)
    .map(({ key, stored }) => (stored === undefined ? store.delete(key) : store.put(stored, key)))
  store.transaction.commit()
  await Promise.all([...changes, done])
}

interface Row {
  key: string
  text: string | undefined
  stored: string | Sealed | undefined
}

async function toRow(key: string): Promise<Row> {
  const text = view.get(key)
  if (text === undefined || !encrypted.has(key)) return { key, text, stored: text }
  try {
    return { key, text, stored: await seal(text) }
  } catch (error) {
    console.warn('[storage] kept for this run only:', key, error)
    return { key, text, stored: undefined }
  }
}

async function fromRow(key: string, stored: string | Sealed | undefined): Promise<Row> {
  if (stored === undefined || typeof stored === 'string') return { key, text: stored, stored }
  try {
    return { key, text: await unseal(stored), stored }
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

/** Takes over what another window has written. */
async function refresh(key: string) {
  try {
    const { text } = await fromRow(key, await withDatabase(database => database.get('items', key)))
    if (!batches.some(({ before }) => before.has(key))) show(key, text)
  } catch (error) {
    console.warn('[storage] not refreshed:', error)
  }
}
