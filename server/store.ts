import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import type { ProfileUpdate } from '@/services/account'
import type { ReplyEnvelope } from '@/services/http'
import type { Subject } from './subject'

export type Profile = Pick<
  ProfileUpdate,
  'name' | 'gender' | 'birthday' | 'height' | 'weight' | 'age' | 'waist' | 'avatar' | 'phone'
>

/**
 * The fields of a person, by subject. A subject adds its own entry from its own file:
 * `declare module '../store' { interface PersonState { waist: { waists: Waist[] } } }`
 */
export interface PersonState {
  account: {
    id: number
    openid: string
    /** The number that signs in; empty until one is bound. The profile may have another number, for contact. */
    phone: string
    profile: Profile
  }
}

/** Turns `A | B` into `A & B`. */
type Intersection<Union> = (Union extends unknown ? (part: Union) => void : never) extends (all: infer All) => void
  ? All
  : never

/** Everything that belongs to one person: the fields of all subjects in one object. */
export type Person = Intersection<PersonState[keyof PersonState]>

export interface Token {
  /** The token itself is never stored. */
  hash: string
  openid: string
  use: 'access' | 'refresh'
  /** Epoch milliseconds. */
  until: number
}

export interface CachedReply {
  /** The hash of the request. */
  hash: string
  reply: ReplyEnvelope
  until: number
}

/**
 * The content of the data file. A subject adds state that all people share as an optional field, from its own file:
 * `declare module '../store' { interface Records { goods?: Goods[] } }`
 */
export interface Records {
  lastId: number
  people: Person[]
  tokens: Token[]
  replies: CachedReply[]
}

export interface StoreOptions {
  /** Where the records are saved; "memory" saves nothing. */
  dataFile?: string
  now?: () => Date
  print?: (line: string) => void
}

export interface Store {
  subjects: Subject[]
  records: Records
  /** No earlier records were found. */
  isNew: boolean
  /** Folder for uploaded files; none when everything stays in memory. */
  folder?: string
  /** Uploaded files by path, when there is no folder. */
  filesInMemory: Map<string, Buffer>
  now: () => Date
  print: (line: string) => void
  newId: () => number
  save: () => void
}

export function openStore(
  subjects: Subject[],
  { dataFile = 'memory', now = () => new Date(), print = console.log }: StoreOptions,
): Store {
  const file = dataFile === 'memory' ? undefined : dataFile
  const found = file ? readRecords(file, print) : undefined
  const records = found ?? { lastId: 0, people: [], tokens: [], replies: [] }
  records.people = records.people.map(person => withInitialState(subjects, person))
  return {
    subjects,
    records,
    isNew: !found,
    folder: file && dirname(file),
    filesInMemory: new Map(),
    now,
    print,
    newId: () => ++records.lastId,
    save: () => file && writeRecords(file, records, print),
  }
}

/** Adds the subjects' fields that a person doesn't have yet. */
export const withInitialState = (subjects: Subject[], person: PersonState['account']): Person =>
  Object.assign({}, ...subjects.map(subject => subject.initialState?.()), person)

function readRecords(file: string, print: (line: string) => void): Records | undefined {
  if (!existsSync(file)) return undefined
  const records = parseRecords(readFileSync(file, 'utf8'))
  if (records) return records
  const backup = `${file}.broken-${Date.now()}`
  renameSync(file, backup)
  print(`The back end can't read ${file}. It starts empty; the old file is kept as ${backup}`)
  return undefined
}

function parseRecords(text: string): Records | undefined {
  try {
    const records: Partial<Records> | null = JSON.parse(text)
    const lists = [records?.people, records?.tokens, records?.replies]
    return typeof records?.lastId === 'number' && lists.every(Array.isArray) ? (records as Records) : undefined
  } catch {
    return undefined
  }
}

/** Writes a new file and renames it, so that an interrupted write can't damage the old one. */
function writeRecords(file: string, records: Records, print: (line: string) => void): void {
  try {
    mkdirSync(dirname(file), { recursive: true })
    writeFileSync(`${file}.new`, JSON.stringify(records), { mode: 0o600 })
    renameSync(`${file}.new`, file)
  } catch (error) {
    print(`The back end can't write ${file}, so changes will be lost when it stops: ${error}`)
  }
}
