import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { archiveRoutes } from './archive'
import { assessmentRoutes } from './assessments'
import { checkinRoutes } from './checkins'
import { dailyTaskRoutes } from './dailyTasks'
import { familyRoutes } from './family'
import { inviteRoutes } from './invites'
import { labReportRoutes } from './labReports'
import { messageRoutes } from './messages'
import { onceOnly } from './onceOnly'
import { pageModuleRoutes } from './pageModules'
import { periodRoutes } from './periods'
import { pictureRoutes } from './pictures'
import { profileRoutes } from './profiles'
import { Refusal, type Api, type Middleware } from './reply'
import { scaleRoutes } from './scale'
import { requireToken, signInRoutes } from './signIn'
import { createSmsCodes } from './smsCodes'
import { openStore, type Store, type StoreOptions } from './store'

export interface BackEndOptions extends StoreOptions {
  /** Fixes the SMS code, for tests. */
  smsCode?: string
}

export interface BackEnd {
  app: Hono
  store: Store
}

const limitSize = (megabytes: number): Middleware =>
  bodyLimit({
    maxSize: megabytes * 1024 * 1024,
    onError: () => {
      throw new Refusal(413, `提交的内容太大，请不要超过${megabytes}MB`)
    },
  })
const limitPicture = limitSize(20)
const limitText = limitSize(2)
/** The limit copies a request to count its body. Of a DELETE, which has none, Node refuses the copy. */
const limitBody: Middleware = (call, next) => {
  if (call.req.method === 'DELETE') return next()
  return call.req.path.startsWith('/api/upload/') ? limitPicture(call, next) : limitText(call, next)
}

const saveChanges =
  (store: Store): Middleware =>
  async (call, next) => {
    await next()
    if (call.req.method !== 'GET' && call.res.ok) store.save()
  }

/** The whole back end, to be served or called in place with `app.fetch`. */
export function createBackEnd(options: BackEndOptions = {}): BackEnd {
  const store = openStore(options)
  const app = new Hono()
  const api: Api = new Hono()

  api.use(limitBody, requireToken(store), saveChanges(store), onceOnly(store))

  signInRoutes(api, store, createSmsCodes(store, options.smsCode))
  profileRoutes(api)
  familyRoutes(api, store)
  inviteRoutes(api, store)
  messageRoutes(api)
  pageModuleRoutes(api)
  checkinRoutes(api, store)
  dailyTaskRoutes(api, store)
  labReportRoutes(api, store)
  scaleRoutes(api, store)
  archiveRoutes(api, store)
  assessmentRoutes(api, store)
  periodRoutes(api)
  pictureRoutes(app, api, store)

  app.route('/api', api)
  app.notFound(call => call.json({ code: 404, message: '暂不支持该功能' }, 404))
  app.onError((error, call) => {
    if (error instanceof Refusal) return call.json({ code: error.code, message: error.message }, error.code)
    store.print(`${call.req.method} ${call.req.routePath} failed: ${error.stack}`)
    return call.json({ code: 500, message: '服务器出错了，请稍后再试' }, 500)
  })
  return { app, store }
}
