/*
 * Hands out a person's own invite code and records who invited them, by the inviter's id.
 */
import { answer, readBody, Refusal, textOf, type Api } from './reply'
import type { Store } from './store'

export function inviteRoutes(api: Api, store: Store): void {
  api.get('/invite/my-code', call => answer(call, { inviteCode: call.var.person.inviteCode }))

  api.post('/invite/bind', async call => {
    const { person } = call.var
    const inviteCode = textOf((await readBody(call)).inviteCode)
    const inviter = store.records.people.find(other => other.inviteCode === inviteCode)
    if (!inviter) throw new Refusal(404, '邀请码无效')
    if (inviter === person) throw new Refusal(400, '不能使用自己的邀请码')
    // Only the first inviter is stored. The same code again succeeds, another person's code gets a
    // 409 below.
    person.invitedBy ??= inviter.id
    if (person.invitedBy !== inviter.id) throw new Refusal(409, '您已接受过其他人的邀请')
    return answer(call, null)
  })
}
