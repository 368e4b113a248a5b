/*
 * No medicine is lost and none returns, because:
 * - every add and removal is in the stored queue before it is sent, and leaves it only with the server's answer;
 * - the requests for one list take turns, so a loaded list is never older than an answered operation;
 * - what is shown is the stored list with the queue laid over it.
 */
import type { ChronicCategory } from '@/health/chronic/diseases'
import { dialog, toast } from '@/kit/overlay'
import { settled } from '@/kit/storage'
import { withTimeout } from '@/kit/withTimeout'
import { isAnswer, replyData, type ReplyEnvelope } from '@/services/http'
import { Refusal } from '@/utils/refusal'
import { saveOnDevice } from '@/utils/saveOnDevice'
import {
  getChronicMeds,
  idsOf,
  postChronicMedAdd,
  postChronicMedRemove,
  type ChronicMed,
  type MedsScope,
} from './medsApi'
import {
  dequeue,
  enqueueChronicMedsOp,
  getOpenidOrGuest,
  markAccepted,
  migrateChronicMeds,
  readMeds,
  readQueue,
  readTicks,
  writeList,
  writeTicks,
  type ChronicMedsOp,
} from './medsDevice'

export interface TodayMed extends ChronicMed {
  taken: boolean
}

export interface TodayMedsSummary {
  hasMeds: boolean
  total: number
  taken: number
  allTaken: boolean
}

const scopeOf = (category: ChronicCategory): MedsScope => ({ openid: getOpenidOrGuest(), category })
const keyOf = ({ openid, category }: MedsScope) => `${category} ${openid}`

/** The device's medicines with today's ticks. Undefined while it has none and has never had the server's list. */
export function readTodayMeds(category: ChronicCategory): TodayMed[] | undefined {
  const ticks = readTicks(getOpenidOrGuest())
  return readMeds(scopeOf(category))?.map(med => ({ ...med, taken: idsOf(med).some(id => ticks[id] === true) }))
}

export const setTakenToday = (med: ChronicMed, taken: boolean) =>
  writeTicks(getOpenidOrGuest(), Object.fromEntries(idsOf(med).map(id => [id, taken])))

/** The device's summary, at once. Undefined means "not known", which is not the same as having no medicines. */
export function readTodayMedsSummary(category: ChronicCategory): TodayMedsSummary | undefined {
  const meds = readTodayMeds(category)
  if (!meds) return undefined
  const total = meds.length
  const taken = meds.filter(med => med.taken).length
  return { hasMeds: total > 0, total, taken, allTaken: total > 0 && taken === total }
}

/** The device's summary after a load, whether that succeeded or not. */
export async function getTodayMedsSummary(category: ChronicCategory): Promise<TodayMedsSummary | undefined> {
  await loadChronicMeds(category)
  return readTodayMedsSummary(category)
}

/** Loads that haven't begun. Later callers share them, so that they don't pile up on a slow network. */
const waitingLoads = new Map<string, Promise<ChronicMed[] | undefined>>()

/** Sends the queue, then replaces the stored list with the server's. Undefined when that list didn't arrive. */
export function loadChronicMeds(category: ChronicCategory): Promise<ChronicMed[] | undefined> {
  const scope = scopeOf(category)
  const key = keyOf(scope)
  async function load() {
    waitingLoads.delete(key)
    await flushChronicMedsQueue(scope)
    const meds = isSignedIn(scope) && (await getChronicMeds(scope))
    if (!meds) return undefined
    writeList(scope, meds)
    return readMeds(scope)
  }
  const turn = waitingLoads.get(key) ?? inTurn(scope, load)
  waitingLoads.set(key, turn)
  return turn
}

/** How long an add waits for the server's answer, in milliseconds. After that it counts as saved, and stays queued. */
const answerWait = 3000

/** The client ids of the adds that are still waiting, and so report a refusal themselves. */
const waitingAdds = new Set<string>()

function newClientId(scope: MedsScope): string {
  let time = Date.now()
  while (findMed(scope, String(time))) time++
  return String(time)
}

/** False when the device couldn't store it, which the person was told. Throws when the server refuses it in time. */
export async function addChronicMed(
  category: ChronicCategory,
  { name, dosage, times = [] }: { name: string; dosage: string; times?: string[] },
): Promise<boolean> {
  const scope = scopeOf(category)
  const id = newClientId(scope)
  const med = { id, clientId: id, name, dosage, times, createdAt: new Date().toISOString() }
  if (!(await saveOnDevice(() => enqueueChronicMedsOp(scope, { type: 'add', med })))) return false

  waitingAdds.add(id)
  await withTimeout(flushInTurn(scope), answerWait).catch(() => undefined)
  waitingAdds.delete(id)
  if (!findMed(scope, id)) throw new Refusal('保存失败')
  return true
}

/** Resolves once the device holds the removal, without waiting for the server. */
export async function removeChronicMed(category: ChronicCategory, id: string): Promise<void> {
  const scope = scopeOf(category)
  enqueueChronicMedsOp(scope, { type: 'remove', id })
  await settled()
  void flushInTurn(scope)
}

const findMed = (scope: MedsScope, id: string) => readMeds(scope)?.find(med => idsOf(med).includes(id))

/** Work that has waited for its turn must not go out with the next person's token: it would be refused and dropped. */
const isSignedIn = ({ openid }: MedsScope) => openid === getOpenidOrGuest()

const lastTurns = new Map<string, Promise<unknown>>()

/** Runs `work` after all earlier work on the same list. Undefined when it fails. */
function inTurn<Result>(scope: MedsScope, work: () => Promise<Result>): Promise<Result | undefined> {
  const key = keyOf(scope)
  const turn = Promise.resolve(lastTurns.get(key))
    .then(work)
    .catch((error: unknown) => void console.warn('[meds]', error))
  lastTurns.set(key, turn)
  return turn
}

const flushInTurn = (scope: MedsScope) => inTurn(scope, () => flushChronicMedsQueue(scope))

/** Sends the queue in order, and stops at the first operation that gets no answer. */
async function flushChronicMedsQueue(scope: MedsScope): Promise<void> {
  migrateChronicMeds(scope)
  // If the device can't store the migration, this throws, so that no load replaces the only copy of the old list.
  await settled()
  const [op] = readQueue(scope)
  if (!op || !isSignedIn(scope)) return
  const isAnswered = await (op.type === 'add' ? sendAdd(scope, op) : sendRemoval(scope, op))
  if (isAnswered) await flushChronicMedsQueue(scope)
}

/** After a 401 the operation is sent again once the person has signed in again. */
const isRefusal = (reply: ReplyEnvelope | null) => isAnswer(reply) && reply.code !== 0 && reply.code !== 401

async function sendAdd(scope: MedsScope, op: ChronicMedsOp & { type: 'add' }): Promise<boolean> {
  const { clientId, name } = op.med
  const reply = await postChronicMedAdd(scope, op.med)
  const serverId = replyData(reply)?.id
  if (serverId) markAccepted(scope, op, serverId)
  else if (isRefusal(reply)) {
    if (findMed(scope, clientId) && !waitingAdds.has(clientId)) tell('保存失败', `「${name}」没有保存成功，请重新添加`)
    dequeue(scope, op)
  } else return false
  return true
}

async function sendRemoval(scope: MedsScope, op: ChronicMedsOp & { type: 'remove' }): Promise<boolean> {
  const reply = await postChronicMedRemove(scope, op.id)
  if (reply?.code === 0) markAccepted(scope, op)
  else if (isRefusal(reply)) {
    dequeue(scope, op)
    const med = findMed(scope, op.id)
    if (med) tell('删除失败', `「${med.name}」没有删除成功，请重试`)
  } else return false
  return true
}

/** A late refusal undoes what the person was told had succeeded. A toast would be too easy to miss. */
function tell(title: string, text: string) {
  dialog({ title, text, confirm: '知道了', cancel: false }).catch(() => toast(text))
}
