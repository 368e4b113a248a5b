import { isAuthRequest } from './auth/routes'
import { hashOf } from './auth/tokens'
import type { ApiContext, Middleware } from './http'
import type { CachedReply, Store } from './store'

const day = 86_400_000

/** A device may be offline for weeks before it retries a check-in whose first reply was lost. */
const cacheLifetime = 90 * day

/** A request that is repeated with the same `Idempotency-Key` gets the cached first reply and isn't run again. */
export function idempotency(store: Store): Middleware {
  // Replies to a sign-in contain tokens, so they are never written to the data file.
  const inMemory: { replies: CachedReply[] } = { replies: [] }
  const pending = new Map<string, Promise<void>>()

  return async (ctx, next) => {
    const key = ctx.req.method === 'POST' && ctx.req.header('Idempotency-Key')
    if (!key) return next()
    const cache = isAuthRequest(ctx) ? inMemory : store.records
    const hash = await hashOfRequest(ctx, key)

    while (pending.has(hash)) await pending.get(hash)
    const now = store.now().getTime()
    cache.replies = cache.replies.filter(({ until }) => until > now)
    const cached = cache.replies.find(reply => reply.hash === hash)
    if (cached) return ctx.json(cached.reply)

    const run = async () => {
      await next()
      if (ctx.res.ok) cache.replies.push({ hash, reply: await ctx.res.clone().json(), until: now + cacheLifetime })
    }
    const work = run().finally(() => pending.delete(hash))
    pending.set(hash, work)
    await work
  }
}

async function hashOfRequest(ctx: ApiContext, key: string): Promise<string> {
  const person = isAuthRequest(ctx) ? '' : ctx.var.person.openid
  return hashOf(JSON.stringify([person, ctx.req.path, key]), new Uint8Array(await ctx.req.arrayBuffer()))
}
