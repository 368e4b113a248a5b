/*
 * Runs `useAction` against the real overlay state and checks what a person notices: the toast,
 * whether `done` ran, and when the page is busy or locked. The first test goes through the ways
 * `send` can end, the second through the phases of one action.
 */
import { expect, it, vi } from 'vitest'
import { notice, questions } from '@/kit/overlay'
import type { ReplyEnvelope } from '@/services/http'
import { Refusal } from '@/utils/refusal'
import { useAction, type Action } from './useAction'

// Without `backAfter` an action never calls `leaveAfter`, so an empty object will do for the
// timers here.
vi.mock('@/kit/page', () => ({ useTimers: () => ({}) }))

// The toast is undefined where `send` returns false, so a notice left over from the row before
// would fail that case.
it.each<[string, Action['send'], string | undefined, boolean]>([
  ['a reply with code 0', async () => ({ code: 0 }), '已保存', true],
  ['local work', () => Promise.resolve(), '已保存', true],
  ['a refusal of the server', async () => ({ code: 400, message: '日期不正确' }), '日期不正确', false],
  ['no response', async () => null, '保存失败', false],
  ['an empty response', async () => '' as unknown as ReplyEnvelope, '保存失败', false],
  ['a thrown refusal', () => Promise.reject<null>(new Refusal('网络异常')), '网络异常', false],
  ['any other error', () => Promise.reject<null>(new TypeError('x is undefined')), '保存失败', false],
  ['false', async () => false, undefined, false],
])('after %s', async (_result, send, toast, succeeds) => {
  const { busy, run } = useAction()
  const done = vi.fn()
  await run({ busyText: '保存中...', send, success: '已保存', failed: '保存失败', done })
  expect([notice.value?.text, done.mock.calls.length, busy.value]).toEqual([toast, Number(succeeds), false])
})

// `step` notes `busy` in each phase and then tries a second action, which the lock must swallow.
it('is locked from its question until the page is left, and busy only while it sends', async () => {
  const { busy, run } = useAction()
  const secondTap = vi.fn(async () => {})
  const busyWhile: Record<string, boolean> = {}
  const step = (name: string) => async () => {
    busyWhile[name] = busy.value
    await run({ send: secondTap })
  }
  // Not awaited yet: `run` stays pending until the question is answered below.
  const running = run({ confirm: '确定吗？', send: step('sending'), leave: step('leaving') })
  await step('asking')()
  const question = questions.shift()
  if (question?.kind === 'dialog') question.resolve({ answer: 'confirm', text: '' })
  await running
  expect(busyWhile).toEqual({ asking: false, sending: true, leaving: false })
  expect(secondTap).not.toHaveBeenCalled()
})
