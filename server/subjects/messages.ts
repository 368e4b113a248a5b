import { reply, readBody, RequestError, textOf } from '../http'
import { defineSubject } from '../subject'

/** This back end sends no messages, so a subscription is validated but not stored. */
export default defineSubject('messages', {
  routes(api) {
    api.post('/message/subscribe', async ctx => {
      const { scene, templateId } = await readBody(ctx)
      if (!textOf(scene) || !textOf(templateId)) throw new RequestError(400, '订阅信息不完整')
      return reply(ctx, null)
    })
  },
})
