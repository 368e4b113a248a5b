import { withDatabase, type Sealed } from './database'

let key: Promise<CryptoKey> | undefined

/** The key never leaves the browser. Of two windows that start at once, both take the one that was kept first. */
async function openKey(): Promise<CryptoKey> {
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  return withDatabase(async database => {
    const { store, done } = database.transaction('keys', 'readwrite')
    const kept = await store.get('items')
    if (!kept) await store.put(fresh, 'items')
    await done
    return kept ?? fresh
  })
}

export async function seal(text: string): Promise<Sealed> {
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const data = await crypto.subtle.encrypt(
    { name: 'AES-GCM', iv },
    await (key ??= openKey()),
    new TextEncoder().encode(text),
  )
  return { iv, data }
}

export async function unseal({ iv, data }: Sealed): Promise<string> {
  return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, await (key ??= openKey()), data))
}
