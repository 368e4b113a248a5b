import { readItem, removeItem, writeItem } from '@/kit/storage'

/** Pages also read credentials and identities directly under this prefix. */
const secureKey = (key: string) => `_sec_${key}`

function set(key: string, value: unknown): void {
  if (value === null || value === undefined) return
  try {
    writeItem(secureKey(key), String(value))
  } catch (error) {
    console.warn('[storage] set failed:', key, error)
  }
}

function get(key: string): string | null {
  try {
    const value = readItem(secureKey(key)) || moveUnderPrefix(key)
    return value ? String(value) : null
  } catch (error) {
    console.warn('[storage] get failed:', key, error)
    return null
  }
}

/** Older versions kept these values under the plain key. */
function moveUnderPrefix(key: string): unknown {
  const value = readItem(key)
  if (!value) return null
  writeItem(secureKey(key), value)
  removeItem(key)
  return value
}

function remove(key: string): void {
  try {
    removeItem(secureKey(key))
  } catch (error) {
    console.warn('[storage] remove failed:', key, error)
  }
}

function setJSON(key: string, value: unknown): void {
  try {
    writeItem(key, JSON.stringify(value))
  } catch (error) {
    console.warn('[storage] setJSON failed:', key, error)
  }
}

function getJSON<T = unknown>(key: string, fallback: T | null = null): T | null {
  try {
    const text = readItem(key)
    return text ? (JSON.parse(String(text)) as T) : fallback
  } catch {
    return fallback
  }
}

/** Credentials and identities (`set`, `get`, `remove`), and small settings as JSON. Nothing here throws. */
export const storage = { set, get, remove, setJSON, getJSON }

export const secureStorage = { setSecure: set, getSecure: get, removeSecure: remove }
