import { chronicCategories } from '@/health/chronic/diseases'
import { readItem, removeItem, writeItem } from '@/kit/storage'
import { isObject, objectsOf, type Fields } from '@/lib/json'
import { currentOpenid } from '@/utils/identity'
import { idsOf, normalizeChronicMed, type ChronicMed, type ChronicMedRow, type MedsScope } from './medsApi'

/** An add or a removal that the server has not answered yet. */
export type ChronicMedsOp = { type: 'add'; med: ChronicMed } | { type: 'remove'; id: string }

export const getOpenidOrGuest = () => currentOpenid() || 'guest'

const chronicMedsKey = (prefix: string) => (scope: MedsScope) => `${prefix}${scope.category}_${scope.openid}`
const listKey = chronicMedsKey('chronic_meds_')
const queueKey = chronicMedsKey('chronic_meds_queue_')
const migratedKey = chronicMedsKey('chronic_meds_migrated_')

const readList = (scope: MedsScope) => objectsOf<ChronicMedRow>(readItem(listKey(scope))).map(normalizeChronicMed)

export const writeList = (scope: MedsScope, meds: ChronicMed[]) => writeItem(listKey(scope), meds)

export const readQueue = (scope: MedsScope) =>
  objectsOf<ChronicMedsOp>(readItem(queueKey(scope))).filter(op =>
    op.type === 'add' ? isObject(op.med) : op.type === 'remove',
  )

const writeQueue = (scope: MedsScope, queue: ChronicMedsOp[]) => writeItem(queueKey(scope), queue)

export const enqueueChronicMedsOp = (scope: MedsScope, op: ChronicMedsOp) =>
  writeQueue(scope, [...readQueue(scope), op])

const targetOf = (op: ChronicMedsOp) => (op.type === 'add' ? op.med.clientId : op.id)

/** Applying an operation twice is the same as applying it once. */
function apply(meds: ChronicMed[], op: ChronicMedsOp): ChronicMed[] {
  const isTarget = (med: ChronicMed) => idsOf(med).includes(targetOf(op))
  if (op.type === 'remove') return meds.filter(med => !isTarget(med))
  return meds.some(isTarget) ? meds : [op.med, ...meds]
}

/** The stored list with the queue laid over it. Undefined while the device can't tell whether there are medicines. */
export function readMeds(scope: MedsScope): ChronicMed[] | undefined {
  const meds = readQueue(scope).reduce(apply, readList(scope))
  return meds.length || Array.isArray(readItem(listKey(scope))) ? meds : undefined
}

/** Looks for the operation itself, because another window may have dequeued it already. */
export function dequeue(scope: MedsScope, done: ChronicMedsOp) {
  const left = readQueue(scope).filter(op => op.type !== done.type || targetOf(op) !== targetOf(done))
  writeQueue(scope, left)
}

/** Moves an operation from the queue into the list. Writes that are made together are stored together or not at all. */
export function markAccepted(scope: MedsScope, op: ChronicMedsOp, serverId?: number | string) {
  const withServerId = (med: ChronicMed) =>
    idsOf(med).includes(targetOf(op)) ? { ...med, id: String(serverId), clientId: targetOf(op), serverId } : med
  writeList(scope, apply(readList(scope), op).map(withServerId))
  dequeue(scope, op)
}

/** Earlier versions kept the list only on the device. Its medicines are queued, oldest first, before all else. */
export function migrateChronicMeds(scope: MedsScope) {
  if (readItem(migratedKey(scope))) return
  const toAdd = (med: ChronicMed): ChronicMedsOp => ({ type: 'add', med: { ...med, clientId: med.clientId || med.id } })
  writeQueue(scope, [...readList(scope).map(toAdd).reverse(), ...readQueue(scope)])
  writeItem(migratedKey(scope), 1)
}

/** Today's ticks of all three diseases, by medicine id. They are never sent to the server. */
const ticksKey = (openid: string) => `meds_taken_${openid}_${new Date().toDateString()}`

export function readTicks(openid: string): Fields {
  const ticks = readItem(ticksKey(openid))
  return isObject(ticks) ? ticks : {}
}

export const writeTicks = (openid: string, ticks: Fields) =>
  writeItem(ticksKey(openid), { ...readTicks(openid), ...ticks })

/** After two accounts were merged, the remaining one sends the other's queued operations and keeps its ticks. */
export function takeOverMeds(formerOpenid: string) {
  const openid = getOpenidOrGuest()
  if (openid === formerOpenid) return
  writeTicks(openid, readTicks(formerOpenid))
  for (const category of chronicCategories) {
    const former = { openid: formerOpenid, category }
    migrateChronicMeds(former)
    for (const op of readQueue(former)) enqueueChronicMedsOp({ openid, category }, op)
    removeItem(queueKey(former))
  }
}
