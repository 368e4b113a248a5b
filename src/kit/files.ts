import { withDatabase } from './database'
import { DeviceError } from './error'

/** Picked and downloaded files by their `blob:` address. */
const temporaryFiles = new Map<string, Blob>()

/** Object URLs of saved files, created on first use. */
const objectUrls = new Map<string, Promise<string>>()

const savedPrefix = 'file:'
const idOf = (address: string) => address.slice(savedPrefix.length)

/** Returns an address that is valid until the app is closed or the file is removed. */
export function blobAddress(blob: Blob): string {
  const address = URL.createObjectURL(blob)
  temporaryFiles.set(address, blob)
  return address
}

/** Returns an address that survives a restart. */
export async function saveFile(address: string): Promise<string> {
  const file = await readFile(address)
  const saved = { data: await file.arrayBuffer(), type: file.type, savedAt: Date.now() }
  const id = `${saved.savedAt}-${Math.random().toString(36).slice(2)}`
  await withDatabase(database => database.put('files', saved, id))
  return savedPrefix + id
}

export async function removeFile(address: string): Promise<void> {
  if (temporaryFiles.delete(address)) URL.revokeObjectURL(address)
  if (!address.startsWith(savedPrefix)) return
  await withDatabase(database => database.delete('files', idOf(address)))
  const url = await objectUrls.get(address)
  if (url) URL.revokeObjectURL(url)
  objectUrls.delete(address)
}

export interface SavedFile {
  address: string
  size: number
  savedAt: number
}

export function savedFiles(): Promise<SavedFile[]> {
  return withDatabase(async database => {
    const files: SavedFile[] = []
    // A cursor, so that only one file is in memory at a time.
    for await (const { key, value } of database.transaction('files').store) {
      files.push({ address: savedPrefix + key, size: value.data.byteLength, savedAt: value.savedAt })
    }
    return files
  })
}

export async function readFile(address: string): Promise<Blob> {
  const file =
    temporaryFiles.get(address) ??
    (address.startsWith(savedPrefix) ? await readSaved(address) : await fetchFile(address))
  if (!file) throw new DeviceError(`readFile:fail no such file ${address}`)
  return file
}

async function readSaved(address: string): Promise<Blob | undefined> {
  const saved = await withDatabase(database => database.get('files', idOf(address)))
  return saved && new Blob([saved.data], { type: saved.type })
}

async function fetchFile(address: string): Promise<Blob | undefined> {
  try {
    const response = await fetch(address)
    return response.ok ? await response.blob() : undefined
  } catch (error) {
    throw new DeviceError(`readFile:fail ${error}`)
  }
}

/** Returns a URL that an `<img>` can load. */
export function showable(address: string): Promise<string> {
  if (!address.startsWith(savedPrefix)) return Promise.resolve(address)
  const url = objectUrls.get(address) ?? readFile(address).then(file => URL.createObjectURL(file))
  objectUrls.set(address, url)
  url.catch(() => objectUrls.delete(address))
  return url
}
