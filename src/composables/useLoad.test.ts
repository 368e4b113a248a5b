import { expect, it } from 'vitest'
import type { ReplyEnvelope } from '@/services/http'
import { useLoad } from './useLoad'

type Answer = ReplyEnvelope<string[]> | null

it('lets only the newest request change the list', async () => {
  const answers: ((reply: Answer) => void)[] = []
  const { state, data, load } = useLoad(() => new Promise<Answer>(resolve => answers.push(resolve)), [] as string[])
  const loads = [load(), load()]
  answers[1]?.({ code: 0, data: ['new'] })
  answers[0]?.({ code: 0, data: ['old'] })
  await Promise.all(loads)
  expect([state.value, data.value]).toEqual(['ready', ['new']])
})

it.each<[Answer, string, string[]]>([
  [{ code: 0, data: null }, 'ready', []],
  [{ code: 3 }, 'failed', ['before']],
  [{ code: 0, data: 'text' as unknown as string[] }, 'failed', ['before']],
  [null, 'failed', ['before']],
])('after %j it is %s, holding %j', async (reply, face, held) => {
  const replies = [{ code: 0, data: ['before'] }, reply]
  const { state, data, load } = useLoad(async () => replies.shift() ?? null, [] as string[])
  await load()
  await load()
  expect([state.value, data.value]).toEqual([face, held])
})
