/*
 * Runs the record routes through a started back end with two signed-in accounts, me and other.
 * start returns helpers that hold the token of their account, so a test can speak as either
 * person. The bodies below are valid as they stand, and the tests spread a change over them to get
 * the case they need.
 */
import { describe, expect, it } from 'vitest'
import type { Fields } from '@/lib/json'
import { mergePeople } from '../../accounts'
import { startBackEnd } from '../../testClient'

const visit = { visit_date: '2024-05-02', hospital: '市医院', diagnosis: '感冒', advice: '多喝水', symptoms: '' }
/**
 * The null for end_date is an open end and must come back as null.
 */
const medication = { medicine_name: '氨氯地平', start_date: '2024-05-02', end_date: null, is_current: 1 }
/**
 * Admission and discharge fall on the same day, the earliest end that is accepted.
 */
const stay = { admit_date: '2024-05-02', discharge_date: '2024-05-02', hospital: '市医院', diagnosis: '肺炎' }
const prescription = { prescribe_date: '2024-05-02', hospital: '市医院', medicines: ['阿莫西林 0.5g', ' 维C'] }

async function start() {
  const { send, signIn, store } = startBackEnd()
  async function recordsOf(phone: string) {
    const { token } = await signIn(phone)
    const call = <T = Fields>(path: string, body?: object) => send<T>(`/health-record/${path}`, { body, token })
    return {
      call,
      add: async (kind: string, body: object) => (await call(`${kind}/add`, body)).data?.id,
      list: async (kind: string, query = 'page=1&pageSize=100') =>
        (await call<{ list: Fields[] }>(`${kind}/list?${query}`)).data?.list,
    }
  }
  // me signs in first and so is the first person in the store; the merge test relies on that
  // order.
  return { store, me: await recordsOf('13912345678'), other: await recordsOf('13912345679') }
}

describe('a medical record', () => {
  // The third entry names what comes back differently: a list is sent as an array and returned as
  // JSON text. The first case holds two edges, a diagnosis of exactly 20,000 characters and a
  // hospital of one blank, which counts as filled.
  it.each<[string, Fields, Fields?]>([
    ['visit-record', { ...visit, diagnosis: '字'.repeat(20_000), hospital: ' ' }],
    ['check-record', { check_date: '2024-05-02', check_type: '血常规', result: '正常' }],
    ['prescription', prescription, { medicines: '["阿莫西林 0.5g"," 维C"]' }],
    ['medication', medication],
    ['hospitalization', stay],
    ['physical-exam', { exam_date: '2024-05-02', hospital: '市医院', summary: '', items: [] }, { items: '[]' }],
  ])('of the kind %s comes back as it was sent', async (kind, body, asText) => {
    const { me } = await start()
    // No kind has a field called id or source, so both must be dropped; a stored id would replace
    // the real one in the answer.
    const id = await me.add(kind, { ...body, id: 'mine', source: 'attachment' })
    expect((await me.call(`${kind}/${id}`)).data).toEqual({ ...body, ...asText, id })
    expect(await me.list(kind)).toEqual([{ ...body, ...asText, id }])
  })

  it('is listed by its own day, newest first, and moves when that is changed', async () => {
    const { me } = await start()
    const first = await me.add('visit-record', visit)
    const older = await me.add('visit-record', { ...visit, visit_date: '2023-01-01' })
    const last = await me.add('visit-record', visit)
    expect(await me.list('visit-record')).toMatchObject([{ id: last }, { id: first }, { id: older }])
    await me.call(`visit-record/update/${older}`, { ...visit, visit_date: '2024-05-03' })
    // After the change the order is older, last, first. With two rows to a page, page 2 holds just
    // first.
    expect(await me.list('visit-record', 'page=2&pageSize=2')).toMatchObject([{ id: first }])
  })

  it('can be deleted twice, and is not brought back by an update', async () => {
    const { me } = await start()
    const [id, kept] = [await me.add('visit-record', visit), await me.add('visit-record', visit)]
    expect(await me.call(`visit-record/delete/${id}`, {})).toMatchObject({ code: 0 })
    expect(await me.call(`visit-record/delete/${id}`, {})).toMatchObject({ code: 0 })
    expect(await me.call(`visit-record/${id}`)).toMatchObject({ code: 404 })
    expect(await me.call(`visit-record/update/${id}`, visit)).toMatchObject({ code: 404 })
    // The second record shows that deleting an id that is already gone doesn't take another record
    // with it.
    expect(await me.list('visit-record')).toMatchObject([{ id: kept }])
  })

  it('is out of reach for other people and other kinds, until the accounts are merged', async () => {
    const { me, other, store } = await start()
    const id = await me.add('visit-record', visit)
    expect(await other.list('visit-record')).toEqual([])
    expect(await other.call(`visit-record/${id}`)).toMatchObject({ code: 404 })
    expect(await other.call(`visit-record/update/${id}`, visit)).toMatchObject({ code: 404 })
    // Neither call may delete the record: the first comes from another person, the second names
    // the wrong kind. The list after the merge proves it, as the record is still there with its
    // id.
    await other.call(`visit-record/delete/${id}`, {})
    await me.call(`medication/delete/${id}`, {})

    const [from, into] = store.records.people
    if (from && into) mergePeople(store, from, into)
    expect(await other.list('visit-record')).toEqual([{ ...visit, id }])
  })

  // The fourth entry is laid over the valid body, and the fifth is part of the expected message.
  // 20,001 characters is one more than the longest text accepted above, and 2024-05-01 is one day
  // before the start.
  it.each<[string, string, Fields, Fields, string]>([
    ['no hospital', 'visit-record', visit, { hospital: '' }, 'hospital'],
    ['a day that does not exist', 'visit-record', visit, { visit_date: '2024-02-30' }, '日期格式不正确'],
    ['too long a text', 'visit-record', visit, { advice: '字'.repeat(20_001) }, 'advice'],
    ['medicines that are no texts', 'prescription', prescription, { medicines: [{}] }, 'medicines'],
    ['an end before the start', 'medication', medication, { end_date: '2024-05-01' }, '结束日期不能早于开始日期'],
    ['an early discharge', 'hospitalization', stay, { discharge_date: '2024-05-01' }, '结束日期不能早于开始日期'],
  ])('is neither added nor changed with %s', async (_what, kind, body, fault, message) => {
    const { me } = await start()
    const id = await me.add(kind, body)
    // Taken before the refused calls, so the final comparison catches an added record as well as a
    // changed one.
    const before = await me.list(kind)
    const refusal = { code: 400, message: expect.stringContaining(message) }
    expect(await me.call(`${kind}/add`, { ...body, ...fault })).toMatchObject(refusal)
    expect(await me.call(`${kind}/update/${id}`, { ...body, ...fault })).toMatchObject(refusal)
    expect(await me.list(kind)).toEqual(before)
  })
})
