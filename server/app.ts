import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { authRoutes, requireToken } from './auth/routes'
import { createSmsCodes } from './auth/smsCodes'
import { RequestError, type Api, type Middleware } from './http'
import { idempotency } from './idempotency'
import { openStore, type Store, type StoreOptions } from './store'
import type { Subject } from './subject'

const subjectFiles = import.meta.glob<Subject | undefined>(
  ['./subjects/*.ts', './subjects/*/index.ts', '!**/*.{test,content}.ts'],
  { eager: true, import: 'default' },
)

const subjects = Object.entries(subjectFiles).map(([file, subject]) => {
  if (!subject) throw new Error(`${file} must have "export default defineSubject(…)"`)
  return subject
})

export interface BackEndOptions extends StoreOptions {
  /** A fixed SMS code, for tests. */
  smsCode?: string
  /** Replaces the subjects of `subjects/`, for tests. */
  subjects?: Subject[]
}

export interface BackEnd {
  app: Hono
  store: Store
}

const limitSize = (megabytes: number): Middleware =>
  bodyLimit({
    maxSize: megabytes * 1024 * 1024,
    onError: () => {
      throw new RequestError(413, `提交的内容太大，请不要超过${megabytes}MB`)
    },
  })
const limitUpload = limitSize(20)
const limitText = limitSize(2)
/** Skips DELETE: `bodyLimit` copies the request to measure its body, and Node can't copy a DELETE without one. */
const limitBody: Middleware = (ctx, next) => {
  if (ctx.req.method === 'DELETE') return next()
  return ctx.req.path.split('/').includes('upload') ? limitUpload(ctx, next) : limitText(ctx, next)
}

const saveChanges =
  (store: Store): Middleware =>
  async (ctx, next) => {
    await next()
    if (ctx.req.method !== 'GET' && ctx.res.ok) store.save()
  }

const countParameters = (path: string) => path.split(':').length - 1

/** Hono uses the first route that matches. Sorted, "/family/info" wins over "/family/:openid" from any subject. */
function subjectRoutes(api: Api, store: Store, app: Hono): void {
  const unsorted: Api = new Hono()
  for (const subject of store.subjects) subject.routes(unsorted, store, app)
  const sorted = unsorted.routes.toSorted((a, b) => countParameters(a.path) - countParameters(b.path))
  for (const { method, path, handler } of sorted) api.on(method, path, handler)
}

/** The whole back end. Serve it over HTTP, or call `app.fetch` in the same process. */
export function createBackEnd(options: BackEndOptions = {}): BackEnd {
  const store = openStore(options.subjects ?? subjects, options)
  const app = new Hono()
  const api: Api = new Hono()

  api.use(limitBody, requireToken(store), saveChanges(store), idempotency(store))

  authRoutes(api, store, createSmsCodes(store, options.smsCode))
  subjectRoutes(api, store, app)

  app.route('/api', api)
  app.notFound(ctx => ctx.json({ code: 404, message: '暂不支持该功能' }, 404))
  app.onError((error, ctx) => {
    if (error instanceof RequestError) return ctx.json({ code: error.code, message: error.message }, error.code)
    store.print(`${ctx.req.method} ${ctx.req.routePath} failed: ${error.stack}`)
    return ctx.json({ code: 500, message: '服务器出错了，请稍后再试' }, 500)
  })
  return { app, store }
}
