import { answer, readBody, Refusal, textOf, type Api } from './reply'

/** No messages go out from here, so a consent is checked and acknowledged, not kept. */
export function messageRoutes(api: Api): void {
  api.post('/message/subscribe', async call => {
    const { scene, templateId } = await readBody(call)
    if (!textOf(scene) || !textOf(templateId)) throw new Refusal(400, '订阅信息不完整')
    return answer(call, null)
  })
}
