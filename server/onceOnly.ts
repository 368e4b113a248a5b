import type { Call, Middleware } from './reply'
import { isSignInCall } from './signIn'
import type { KeptReply, Store } from './store'
import { hashOf } from './tokens'

const day = 86_400_000

/** A phone may be offline for weeks and still owe a check-in whose first reply was lost. */
const keptFor = 90 * day

/** A request that comes again with the same key gets the first reply, and nothing is done twice. */
export function onceOnly(store: Store): Middleware {
  // Replies to a sign-in hold tokens, so they are never written down.
  const inMemory: { replies: KeptReply[] } = { replies: [] }
  const underWay = new Map<string, Promise<void>>()

  return async (call, next) => {
    const key = call.req.method === 'POST' && call.req.header('Idempotency-Key')
    if (!key) return next()
    const shelf = isSignInCall(call) ? inMemory : store.records
    const hash = await hashOfRequest(call, key)

    while (underWay.has(hash)) await underWay.get(hash)
    const now = store.now().getTime()
    shelf.replies = shelf.replies.filter(({ until }) => until > now)
    const kept = shelf.replies.find(reply => reply.hash === hash)
    if (kept) return call.json(kept.reply)

    const carryOut = async () => {
      await next()
      if (call.res.ok) shelf.replies.push({ hash, reply: await call.res.clone().json(), until: now + keptFor })
    }
    const work = carryOut().finally(() => underWay.delete(hash))
    underWay.set(hash, work)
    await work
  }
}

async function hashOfRequest(call: Call, key: string): Promise<string> {
  const person = isSignInCall(call) ? '' : call.var.person.openid
  return hashOf(JSON.stringify([person, call.req.path, key]), new Uint8Array(await call.req.arrayBuffer()))
}
