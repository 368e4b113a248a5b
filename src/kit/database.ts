import { openDB, type DBSchema, type IDBPDatabase } from 'idb'
import { DeviceError } from './error'

export interface Encrypted {
  iv: BufferSource
  data: ArrayBuffer
}

interface Stores extends DBSchema {
  /** JSON strings, or their ciphertext for encrypted keys. */
  items: { key: string; value: string | Encrypted }
  keys: { key: string; value: CryptoKey }
  /** Stored as bytes, because some devices lose the content of stored blobs. */
  files: { key: string; value: { data: ArrayBuffer; type: string; savedAt: number } }
}

export type Database = IDBPDatabase<Stores>

let connection: Promise<Database> | undefined

/** A failure to open is ignored here: the caller of `connect` has handled it. */
function disconnect() {
  connection?.then(
    database => database.close(),
    () => undefined,
  )
  connection = undefined
}

/** Opened without a version: a window that still runs older code goes on after a newer one has changed the database. */
const connect = () =>
  (connection ??= openDB<Stores>('phone', undefined, {
    upgrade(database) {
      database.createObjectStore('items')
      database.createObjectStore('keys')
      database.createObjectStore('files')
    },
    blocking: disconnect,
    terminated: disconnect,
  }))

/**
 * Runs `work` on the database, within the current task if the connection is open. A lost connection causes many
 * different errors, so any failure is retried once on a new connection.
 */
export async function withDatabase<Result>(work: (database: Database) => Promise<Result>): Promise<Result> {
  try {
    return await work(await connect())
  } catch {
    disconnect()
  }
  try {
    return await work(await connect())
  } catch (error) {
    throw new DeviceError(`storage:fail ${error}`)
  }
}
