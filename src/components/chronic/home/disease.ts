import type { ChronicCategory } from '@/health/chronic/diseases'
import type { LevelBadge } from '@/health/chronic/levels'
import type { Level } from '@/health/levels'
import type { Reply } from '@/services/http'

/** What tells one disease's home page from the others. */
export interface Disease<Replies extends unknown[] = unknown[], Body = unknown, Receipt = unknown> {
  category: ChronicCategory
  /** What is measured, such as 血压. */
  subject: string
  emoji: string
  /** The name of the first of today's two tasks. */
  measureTask: string
  hasMedsCard?: boolean
  /** Each returns undefined when it fails. */
  requests: { [At in keyof Replies]: (memberId: string) => Promise<Replies[At] | undefined> }
  /** A reply is missing until its request has succeeded once. */
  overviewOf(replies: Partial<Replies>): Overview
  form: RecordForm<Body, Receipt>
}

/** A part that is missing isn't known yet. */
export interface Overview {
  /** Null when there is no reading. */
  latest?: LatestReading | null
  task?: TaskState
  chart?: BarChart
  suggestions?: string[]
}

export interface LatestReading {
  time: string
  badge?: LevelBadge
  /** A reading has one figure, or several values with their names. */
  figure?: { value?: string | number; unit: string }
  values?: { name: string; value: number; mark?: Level }[]
  notes?: string[]
  /** What to do now. The first line is the most urgent. */
  urgent?: string[]
}

export interface TaskState {
  done: boolean
  tip: string
}

export interface BarChart {
  title: string
  /** The top of the scale, which starts at zero. */
  max: number
  /** Numbers, as they are written beside the scale. */
  scale: string[]
  /** Where the dashed line is drawn. */
  limit: number
  /** The names of the bars of a group, where it has two. */
  series?: [string, string]
  /** One for each reading, oldest first. */
  groups: { label: string; values: (number | undefined)[]; level?: string }[]
}

/** The texts of the record sheet as they were typed: one for each field, the `note`, and the `period` if it has one. */
export type Typed = Record<string, string>

export interface RecordForm<Body = unknown, Receipt = unknown> {
  fields: { name: string; label: string; placeholder: string; unit: string; decimal?: boolean }[]
  periods?: { options: { value: string; label: string }[]; initial: string }
  notePlaceholder: string
  /** The level of what is being typed. */
  preview?(typed: Typed): LevelBadge | undefined
  /** Why it can't be saved, if there is a reason. */
  validate(typed: Typed): string | undefined
  /** The question about an unusually high value. */
  question?(typed: Typed): string | undefined
  bodyOf(typed: Typed, memberId: string): Body
  send(body: Body, idempotencyKey: string): Reply<Receipt>
  /** `wait` ends early when the page is left. */
  afterSave?(receipt: Receipt, wait: (ms: number) => Promise<unknown>): Promise<void>
}
