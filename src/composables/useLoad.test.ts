/*
 * Checks the promises of `useLoad`: a late response to an older request is dropped, and a failed
 * load keeps the data it had. The last test puts `replyList` in front, to show which server
 * replies count as a list.
 */
import { expect, it } from 'vitest'
import { replyList, type ReplyEnvelope } from '@/services/http'
import { useLoad } from './useLoad'

it('lets only the newest request change the data', async () => {
  // Holds the resolver of each request, so that the test can answer them in reverse order.
  const responses: ((value: string) => void)[] = []
  const { state, data, load } = useLoad(() => new Promise<string>(resolve => responses.push(resolve)), '')
  const loads = [load(), load()]
  responses[1]?.('new')
  responses[0]?.('old')
  await Promise.all(loads)
  expect([state.value, data.value]).toEqual(['ready', 'new'])
})

it('keeps its first value when the request rejects', async () => {
  const { state, data, load } = useLoad(() => Promise.reject(new Error('offline')), 'stored')
  await load()
  expect([state.value, data.value]).toEqual(['failed', 'stored'])
})

const before = [{ id: 1 }]

// An empty list is a success and replaces the old rows, while null data, another code or a text
// keeps them.
it.each([
  [{ code: 0, data: [] }, 'ready', []],
  [{ code: 0, data: { list: [{ id: 2 }, null] } }, 'ready', [{ id: 2 }]],
  [{ code: 0, data: null }, 'failed', before],
  [{ code: 3, data: [] }, 'failed', before],
  [{ code: 0, data: 'text' }, 'failed', before],
  [null, 'failed', before],
])('after the reply %j a list is %s and holds %j', async (reply, expected, held) => {
  const { state, data, load } = useLoad(async () => replyList(reply as ReplyEnvelope<object[]> | null), before)
  await load()
  expect([state.value, data.value]).toEqual([expected, held])
})
