/*
 * Gives a person a random code at the start and lets others bind themselves to that person by
 * sending it. The binding is kept as the inviter's id on the invited person.
 */
import { randomBytes } from 'node:crypto'
import { reply, readBody, RequestError, textOf } from '../http'
import { defineSubject } from '../subject'

declare module '../store' {
  interface PersonState {
    invites: { inviteCode: string; invitedBy: number | undefined }
  }
}

export default defineSubject('invites', {
  initialState: () => ({ inviteCode: randomBytes(4).toString('hex').toUpperCase(), invitedBy: undefined }),
  merge: (from, into) => ({ inviteCode: into.inviteCode, invitedBy: into.invitedBy ?? from.invitedBy }),

  routes(api, store) {
    api.get('/invite/my-code', ctx => reply(ctx, { inviteCode: ctx.var.person.inviteCode }))

    api.post('/invite/bind', async ctx => {
      const { person } = ctx.var
      const inviteCode = textOf((await readBody(ctx)).inviteCode)
      const inviter = store.records.people.find(other => other.inviteCode === inviteCode)
      if (!inviter) throw new RequestError(404, '邀请码无效')
      if (inviter === person) throw new RequestError(400, '不能使用自己的邀请码')
      // Fills the inviter in just once. Sending the same code again passes the next check and
      // succeeds, while another person's code leaves the first inviter in place and gets 409.
      person.invitedBy ??= inviter.id
      if (person.invitedBy !== inviter.id) throw new RequestError(409, '您已接受过其他人的邀请')
      return reply(ctx, null)
    })
  },
})
