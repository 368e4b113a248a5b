/*
 * Keeps a person's medical records of all kinds in one list and serves them through the same set
 * of routes, registered once per kind. A body passes through readRecord before it is stored, for
 * samples as for requests, so the stored fields have the shape that their kind prescribes. On the
 * way out, rowOf puts the id beside the fields. The list of physical exams also takes in the
 * uploaded lab reports, which aren't stored as records.
 */
import { descending, toDateText } from '@/lib/dates'
import type { Fields } from '@/lib/json'
import { readBody, reply, replyWithPage, RequestError, type Api, type ApiContext } from '../../http'
import { sampleTime } from '../../people'
import type { Person, Store } from '../../store'
import { defineSubject } from '../../subject'
import { examReportsOf } from './examReports'
import { kindNames, kinds, readRecord, type KindName } from './kinds'
import { recordsOfChenHao, recordsOfZhouMin, type SampleRecords } from './samples.content'

interface StoredRecord {
  id: number
  kind: KindName
  fields: Fields
}

declare module '../../store' {
  interface PersonState {
    medicalRecords: { medicalRecords: StoredRecord[] }
  }
}

export default defineSubject('medicalRecords', {
  initialState: () => ({ medicalRecords: [] }),
  merge: (from, into) => ({ medicalRecords: [...into.medicalRecords, ...from.medicalRecords] }),

  routes(api, store) {
    for (const kind of kindNames) kindRoutes(api, store, kind)
  },

  samples: {
    zhouMin: (person, store) => addSamples(store, person, recordsOfZhouMin),
    chenHao: (person, store) => addSamples(store, person, recordsOfChenHao),
  },
})

function kindRoutes(api: Api, store: Store, kind: KindName): void {
  const path = `/health-record/${kind}`
  // The kind must match as well as the id, so a visit can't be read, changed or deleted through
  // the medication routes. The search stays within the person's own records.
  const findRecord = (ctx: ApiContext) =>
    ctx.var.person.medicalRecords.find(record => record.kind === kind && String(record.id) === ctx.req.param('id'))

  function requireRecord(ctx: ApiContext): StoredRecord {
    const record = findRecord(ctx)
    if (!record) throw new RequestError(404, '这条记录不存在，可能已被删除')
    return record
  }

  api.get(`${path}/list`, ctx => replyWithPage(ctx, listOf(ctx.var.person, kind), { max: 100 }))

  api.get(`${path}/:id`, ctx => reply(ctx, rowOf(requireRecord(ctx))))

  api.post(`${path}/add`, async ctx => reply(ctx, { id: addRecord(store, ctx.var.person, kind, await readBody(ctx)) }))

  api.post(`${path}/update/:id`, async ctx => {
    const body = await readBody(ctx)
    // The record is looked up first, so an unknown id gives 404 even with a faulty body.
    // readRecord throws before the assignment; a valid body replaces all fields at once.
    requireRecord(ctx).fields = readRecord(kind, body)
    return reply(ctx, null)
  })

  // Succeeds without a record too, so that a device can remove its copy of what another device has deleted.
  api.post(`${path}/delete/:id`, ctx => {
    const { person } = ctx.var
    const deleted = findRecord(ctx)
    // If no record was found, deleted is undefined and equals nothing in the list, so all records
    // stay.
    person.medicalRecords = person.medicalRecords.filter(record => record !== deleted)
    return reply(ctx, null)
  })
}

function addRecord(store: Store, person: Person, kind: KindName, body: Fields): number {
  // Checked before an id is taken or anything is pushed, so a refused body adds nothing.
  const fields = readRecord(kind, body)
  const id = store.newId()
  person.medicalRecords.push({ id, kind, fields })
  return id
}

function addSamples(store: Store, person: Person, samples: SampleRecords): void {
  const bodies = samples(daysAgo => toDateText(sampleTime(store, daysAgo)))
  for (const kind of kindNames) bodies[kind]?.forEach(body => addRecord(store, person, kind, body))
}

type Row = Fields & { id: number }

const rowOf = ({ id, fields }: StoredRecord): Row => ({ id, ...fields })

/** Newest first; within a day, the one that was added last. */
function listOf(person: Person, kind: KindName): Row[] {
  const rows = person.medicalRecords.filter(record => record.kind === kind).map(rowOf)
  if (kind === 'physical-exam') rows.push(...examReportsOf(person))
  const dayOf = (row: Row) => String(row[kinds[kind].day])
  // For equal days the comparison falls through to the ids, and the higher one comes first. filter
  // has made a new array, so sorting it in place leaves the stored order alone.
  return rows.sort((one, other) => descending(dayOf(one), dayOf(other)) || other.id - one.id)
}
