import { withDatabase } from './database'
import { DeviceError } from './error'

/** Picked and downloaded files by their `blob:` address. */
const held = new Map<string, Blob>()

/** What an image can show of each saved file, made when it is first asked for. */
const shown = new Map<string, Promise<string>>()

const savedPrefix = 'file:'
const idOf = (address: string) => address.slice(savedPrefix.length)

/** An address that lasts until the app is closed or the file removed. */
export function blobAddress(blob: Blob): string {
  const address = URL.createObjectURL(blob)
  held.set(address, blob)
  return address
}

/** Yields an address that survives a restart. */
export async function saveFile(address: string): Promise<string> {
  const file = await readFile(address)
  const saved = { data: await file.arrayBuffer(), type: file.type, savedAt: Date.now() }
  const id = `${saved.savedAt}-${Math.random().toString(36).slice(2)}`
  await withDatabase(database => database.put('files', saved, id))
  return savedPrefix + id
}

export async function removeFile(address: string): Promise<void> {
  if (held.delete(address)) URL.revokeObjectURL(address)
  if (!address.startsWith(savedPrefix)) return
  await withDatabase(database => database.delete('files', idOf(address)))
  const url = await shown.get(address)
  if (url) URL.revokeObjectURL(url)
  shown.delete(address)
}

export interface SavedFile {
  address: string
  size: number
  savedAt: number
}

export function savedFiles(): Promise<SavedFile[]> {
  return withDatabase(async database => {
    const files: SavedFile[] = []
    // One after the other, so that the files are never in memory together.
    for await (const { key, value } of database.transaction('files').store) {
      files.push({ address: savedPrefix + key, size: value.data.byteLength, savedAt: value.savedAt })
    }
    return files
  })
}

export async function readFile(address: string): Promise<Blob> {
  const file =
    held.get(address) ?? (address.startsWith(savedPrefix) ? await readSaved(address) : await fetchFile(address))
  if (!file) throw new DeviceError(`readFile:fail no such file ${address}`)
  return file
}

async function readSaved(address: string): Promise<Blob | undefined> {
  const saved = await withDatabase(database => database.get('files', idOf(address)))
  return saved && new Blob([saved.data], { type: saved.type })
}

async function fetchFile(address: string): Promise<Blob | undefined> {
  try {
    const reply = await fetch(address)
    return reply.ok ? await reply.blob() : undefined
  } catch (error) {
    throw new DeviceError(`readFile:fail ${error}`)
  }
}

/** Yields an address that an image can show. */
export function showable(address: string): Promise<string> {
  if (!address.startsWith(savedPrefix)) return Promise.resolve(address)
  const url = shown.get(address) ?? readFile(address).then(file => URL.createObjectURL(file))
  shown.set(address, url)
  url.catch(() => shown.delete(address))
  return url
}
