import { openDB, type DBSchema, type IDBPDatabase } from 'idb'
import { DeviceError } from './error'

export interface Sealed {
  iv: BufferSource
  data: ArrayBuffer
}

interface Stores extends DBSchema {
  /** JSON texts; those of encrypted keys are sealed. */
  items: { key: string; value: string | Sealed }
  keys: { key: string; value: CryptoKey }
  /** As bytes, since some phones lose the content of stored blobs. */
  files: { key: string; value: { data: ArrayBuffer; type: string; savedAt: number } }
}

export type Database = IDBPDatabase<Stores>

let connection: Promise<Database> | undefined

/** A connection that never opened has told its own caller. */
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
 * Works on the device's database, in the same task while the connection stands. A lost connection shows itself in many
 * ways, so whatever fails is tried once more on a new one.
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
