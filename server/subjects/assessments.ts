/*
 * Stores the results of health assessments and returns a person's own history, newest first. A
 * result is checked for owner, type and shape before it gets an id and goes to the front of the
 * list.
 */
import { localDateTimeText } from '@/lib/dates'
import { isObject } from '@/lib/json'
import type { AssessmentType } from '@/services/assessments'
import { reply, readBody, RequestError, requireOwnOpenid } from '../http'
import { defineSubject } from '../subject'

interface Assessment {
  id: number
  type: AssessmentType
  data: unknown
  created_at: string
}

/**
 * Makes `assessments` part of `Person`, and obliges the `defineSubject` call below to supply a
 * matching `initialState` and `merge`.
 */
declare module '../store' {
  interface PersonState {
    assessments: { assessments: Assessment[] }
  }
}

const types: AssessmentType[] = [
  'health_age',
  'health_test',
  'lipid',
  'constitution',
  'risk',
  'menopause',
  'psych',
  'sexuality',
  'tongue',
]

export default defineSubject('assessments', {
  initialState: () => ({ assessments: [] }),
  // Ids come from one rising counter, so sorting by them restores the order of saving: 12 and 7
  // joined with 9 become 12, 9, 7.
  merge: (from, into) => ({ assessments: [...into.assessments, ...from.assessments].sort((a, b) => b.id - a.id) }),

  routes(api, store) {
    api.post('/assessment/save', async ctx => {
      const body = await readBody(ctx)
      requireOwnOpenid(ctx.var.person, body.openid)
      const type = types.find(known => known === body.type)
      if (!type || !isObject(body.data)) throw new RequestError(400, '测评结果格式不正确')
      const assessment = { id: store.newId(), type, data: body.data, created_at: localDateTimeText(store.now()) }
      ctx.var.person.assessments.unshift(assessment)
      return reply(ctx, null)
    })

    api.get('/assessment/history/:openid', ctx => {
      requireOwnOpenid(ctx.var.person, ctx.req.param('openid'))
      const type = ctx.req.query('type')
      // Without a type the whole history is returned; a type that was never saved gives an empty
      // list, not an error.
      const found = ctx.var.person.assessments.filter(assessment => !type || assessment.type === type)
      return reply<Assessment[]>(ctx, found)
    })
  },
})
