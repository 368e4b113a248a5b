/*
 * Drives the medicine routes through a test back end, from sign-in to the listed names. The cases
 * cover repeated adds and removes, refused input, and the separation of two accounts up to their
 * merge. Each case starts its own back end, except that the last one passes the first person's
 * back end on, so that both people live in one store.
 */
import { assert, expect, it } from 'vitest'
import type { ChronicMedRow } from '@/services/chronic/medsApi'
import { mergePeople } from '../accounts'
import { startBackEnd } from '../testClient'

async function signedIn(backEnd = startBackEnd(), phone = '13912345678') {
  const { openid, token } = await backEnd.signIn(phone)
  // `fields` comes last, so a test can replace the openid or the category as well as add to them.
  const post = (path: string, fields: object) =>
    backEnd.send<{ id: number }>(path, { token, body: { openid, category: 'hypertension', ...fields } })
  const list = (category = 'hypertension', owner = openid) =>
    backEnd.send<{ list: ChronicMedRow[] }>(`/chronic/meds?openid=${owner}&category=${category}`, { token })
  return {
    backEnd,
    openid,
    list,
    add: (fields: object = {}) => post('/chronic/meds/add', { clientId: '1700000000000', name: '缬沙坦', ...fields }),
    remove: (fields: object) => post('/chronic/meds/remove', fields),
    names: async (category?: string) => (await list(category)).data?.list.map(({ name }) => name),
  }
}

it.each(['server id', 'client id'])('adds a client id once, and removes it for good by its %s', async kind => {
  const { add, remove, names } = await signedIn()
  const { data } = await add()
  expect((await add()).data).toEqual(data)
  await add({ clientId: '1700000000001', name: '氨氯地平' })
  // Two names, newest first: the repeated add returned the same id and made no second row.
  expect(await names()).toEqual(['氨氯地平', '缬沙坦'])
  expect(await names('diabetes')).toEqual([])

  const id = kind === 'server id' ? String(data?.id) : '1700000000000'
  // The second remove finds the medicine already marked, and the late add finds it by its client
  // id. Both still answer 0, and the list below shows that the add didn't bring it back.
  expect([(await remove({ id })).code, (await remove({ id })).code, (await add()).code]).toEqual([0, 0, 0])
  expect(await names()).toEqual(['氨氯地平'])
})

// Each case spoils one field of an otherwise valid add, so the 400 can only come from that field.
it.each([{ name: ' ' }, { name: {} }, { clientId: '' }, { category: 'gout' }, { times: '08:00' }, { times: [{}] }])(
  'refuses %j',
  async fields => {
    const { add, names } = await signedIn()
    expect((await add(fields)).code).toBe(400)
    expect(await names()).toEqual([])
  },
)

it('keeps people apart until their accounts are merged', async () => {
  const owner = await signedIn()
  const other = await signedIn(owner.backEnd, '13987654321')
  const id = (await owner.add()).data?.id
  expect((await other.list('hypertension', owner.openid)).code).toBe(403)
  expect((await other.add({ openid: owner.openid })).code).toBe(403)
  // Answers without an error but changes nothing: the id is looked up among the sender's own
  // medicines only.
  await other.remove({ id })
  await other.add({ clientId: '1700000000001', name: '氨氯地平' })
  expect(await owner.names()).toEqual(['缬沙坦'])

  const { store } = owner.backEnd
  const [into, from] = store.records.people
  assert(into && from)
  mergePeople(store, from, into)
  // The medicine added last comes first, although it came from the other account: the merge sorts
  // by id.
  expect(await owner.names()).toEqual(['氨氯地平', '缬沙坦'])
})
