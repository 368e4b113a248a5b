/*
 * Saves assessment results with the signed-in person and lists them again, optionally of one type.
 * Both routes refuse an openid that belongs to someone else, then work on the person that the
 * token check has put into the call.
 */
import type { AssessmentType } from '@/services/assessments'
import { localDateTimeText } from '@/lib/dates'
import { isObject } from '@/lib/json'
import { answer, readBody, Refusal, refuseOthers, type Api } from './reply'
import type { Assessment, Store } from './store'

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

export function assessmentRoutes(api: Api, store: Store): void {
  api.post('/assessment/save', async call => {
    const body = await readBody(call)
    refuseOthers(call.var.person, body.openid)
    // Compares with the known types, so a missing, misspelt or non-text type ends in the same 400
    // as data that is no object.
    const type = types.find(known => known === body.type)
    if (!type || !isObject(body.data)) throw new Refusal(400, '测评结果格式不正确')
    const assessment = { id: store.newId(), type, data: body.data, created_at: localDateTimeText(store.now()) }
    // New results go to the front, and the filter below keeps that order: the history is newest
    // first.
    call.var.person.assessments.unshift(assessment)
    return answer(call, null)
  })

  api.get('/assessment/history/:openid', call => {
    refuseOthers(call.var.person, call.req.param('openid'))
    const type = call.req.query('type')
    const found = call.var.person.assessments.filter(assessment => !type || assessment.type === type)
    return answer<Assessment[]>(call, found)
  })
}
