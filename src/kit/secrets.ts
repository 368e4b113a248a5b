/*
 * Encrypts text with AES-GCM and decrypts it again, using one key that is kept in the database.
 * Whichever function is called first starts openKey, and the shared promise makes overlapping
 * calls wait for the same key.
 */
import { withDatabase, type Encrypted } from './database'

let key: Promise<CryptoKey> | undefined

/** The key can't be exported. If two windows start at once, both use the key that was stored first. */
async function openKey(): Promise<CryptoKey> {
  // Generated before the transaction opens, because an IndexedDB transaction commits itself while
  // other work is awaited.
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  return withDatabase(async database => {
    const { store, done } = database.transaction('keys', 'readwrite')
    const stored = await store.get('items')
    if (!stored) await store.put(fresh, 'items')
    await done
    return stored ?? fresh
  })
}

export async function encrypt(text: string): Promise<Encrypted> {
  // A new IV for each call: AES-GCM must never repeat one under the same key.
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const data = await crypto.subtle.encrypt(
    { name: 'AES-GCM', iv },
    await (key ??= openKey()),
    new TextEncoder().encode(text),
  )
  return { iv, data }
}

export async function decrypt({ iv, data }: Encrypted): Promise<string> {
  return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, await (key ??= openKey()), data))
}
