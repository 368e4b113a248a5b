import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import type { ProfileUpdate } from '@/services/account'
import type { AssessmentType } from '@/services/assessments'
import type { DailyTask } from '@/services/checkins'
import type { FamilyMember } from '@/services/family'
import type { ArchiveBasicInfo, VitalKind, VitalRows } from '@/services/healthArchive'
import type { ReplyEnvelope } from '@/services/http'
import type { LabGroup, LabMetric } from '@/services/labReports'
import type { PeriodPrediction } from '@/services/period'
import type { BoundScale, ScaleBodyData, ScaleRow } from '@/services/scale'

export type Profile = Pick<
  ProfileUpdate,
  'name' | 'gender' | 'birthday' | 'height' | 'weight' | 'age' | 'waist' | 'avatar' | 'phone'
>

export interface Assessment {
  id: number
  type: AssessmentType
  data: unknown
  created_at: string
}

export interface DoneTask extends DailyTask {
  date: string
}

/** An uploaded report with the values that were read from it. */
export interface LabReport extends Pick<LabGroup, 'fileName' | 'hospital' | 'branch' | 'reportDate'> {
  id: number
  values: Pick<LabMetric, 'key' | 'value' | 'status' | 'snippet' | 'confidence'>[]
  /** Keys of the metrics that have become check-ins. */
  imported: string[]
}

/** Written this way it counts as an object with any fields, which the archive asks for. */
export type BodyData = Record<keyof ScaleBodyData, number>

export interface Weighing extends ScaleRow {
  id: number
  measureTime: string
  bodyData: BodyData | null
}

/** Everything that belongs to one person, so that nobody's rows can be mixed up with another's. */
export interface Person {
  id: number
  openid: string
  /** The number that signs in; empty until one is bound. People may give another one to call in their profile. */
  phone: string
  inviteCode: string
  invitedBy?: number
  profile: Profile
  basicInfo: ArchiveBasicInfo
  vitals: { [Kind in VitalKind]?: VitalRows[Kind][] }
  assessments: Assessment[]
  doneTasks?: DoneTask[]
  labReports?: LabReport[]
  scales?: BoundScale[]
  /** What came from the scale, newest first. */
  weighings?: Weighing[]
  /** The other members of the family. */
  relatives?: FamilyMember[]
  period?: PeriodPrediction
}

export interface Token {
  /** Of the token itself, which is nowhere written down. */
  hash: string
  openid: string
  use: 'access' | 'refresh'
  /** Epoch milliseconds. */
  until: number
}

export interface KeptReply {
  /** Of the request that it answered. */
  hash: string
  reply: ReplyEnvelope
  until: number
}

interface Records {
  lastId: number
  people: Person[]
  tokens: Token[]
  replies: KeptReply[]
}

export interface StoreOptions {
  /** Where everything is kept; "memory" keeps nothing. */
  dataFile?: string
  now?: () => Date
  print?: (line: string) => void
}

export interface Store {
  records: Records
  /** No earlier records were found. */
  isNew: boolean
  /** Folder for uploaded files; none when everything stays in memory. */
  folder?: string
  now: () => Date
  print: (line: string) => void
  newId: () => number
  save: () => void
}

export function openStore({ dataFile = 'memory', now = () => new Date(), print = console.log }: StoreOptions): Store {
  const file = dataFile === 'memory' ? undefined : dataFile
  const found = file ? readRecords(file, print) : undefined
  const records = found ?? { lastId: 0, people: [], tokens: [], replies: [] }
  return {
    records,
    isNew: !found,
    folder: file && dirname(file),
    now,
    print,
    newId: () => ++records.lastId,
    save: () => file && writeRecords(file, records, print),
  }
}

function readRecords(file: string, print: (line: string) => void): Records | undefined {
  if (!existsSync(file)) return undefined
  const records = parseRecords(readFileSync(file, 'utf8'))
  if (records) return records
  const aside = `${file}.broken-${Date.now()}`
  renameSync(file, aside)
  print(`The back end can't read ${file}. It starts empty; the old file is kept as ${aside}`)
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

/** A new file takes the old one's place, so that an interrupted write harms nothing. */
function writeRecords(file: string, records: Records, print: (line: string) => void): void {
  try {
    mkdirSync(dirname(file), { recursive: true })
    writeFileSync(`${file}.new`, JSON.stringify(records), { mode: 0o600 })
    renameSync(`${file}.new`, file)
  } catch (error) {
    print(`The back end can't write ${file}, what is new will be lost when it stops: ${error}`)
  }
}
