/*
 * Offers add, list and delete for all kinds of check-ins under one pattern of URLs, where the path
 * names the kind. `findPath` turns unknown paths away first. Names used by other pages are
 * translated on the way in and again on the way out, so the stored rows have one set of names.
 */
import type { VitalKind, VitalRows } from '@/services/healthArchive'
import { pageOf, readBody, readLimit, reply, requireOwnMember } from '../../http'
import { defineSubject } from '../../subject'
import { withBothNames, withRowNames } from './otherNames'
import { addCheckin, copyCheckins, deleteCheckin, findPath, rowsOf } from './rows'
import { samples } from './samples'

export { addCheckin, deleteCheckin }

declare module '../../store' {
  interface PersonState {
    checkins: { vitals: { [Kind in VitalKind]?: VitalRows[Kind][] } }
  }
}

export default defineSubject('checkins', {
  initialState: () => ({ vitals: {} }),
  merge(from, into) {
    // Inserts row by row into `into.vitals`, which keeps the order and the single row a day for
    // water and steps.
    copyCheckins(from, into)
    return { vitals: into.vitals }
  },

  routes(api, store) {
    api.post('/checkin/:path/add', async ctx => {
      const path = findPath(ctx.req.param('path'))
      const body = await readBody(ctx)
      requireOwnMember(ctx.var.person, body.memberId)
      addCheckin(store, ctx.var.person, path, withRowNames(path, body))
      return reply(ctx, null)
    })

    api.get('/checkin/:path/list', ctx => {
      const path = findPath(ctx.req.param('path'))
      const rows = rowsOf(ctx.var.person, path)
      // A `limit` takes precedence over paging.
      const wanted = ctx.req.query('limit') ? rows.slice(0, readLimit(ctx)) : pageOf(ctx, rows, { max: 500 })
      return reply(ctx, { list: wanted.map(row => withBothNames(path, row)) })
    })

    api.post('/checkin/:path/delete/:id', ctx => {
      deleteCheckin(ctx.var.person, findPath(ctx.req.param('path')), ctx.req.param('id'))
      return reply(ctx, null)
    })
  },

  samples,
})
