import { ref } from 'vue'
import { hideLoading, showLoading, toast } from '@/kit/overlay'
import { replyText, type Reply } from '@/services/http'
import { Refusal } from '@/utils/refusal'

interface Submission<T> {
  send: () => Reply<T>
  /** Covers the page while the reply is on its way. */
  busyText?: string
  /** Shown when the reply gives no reason of its own. */
  failed: string
  /** What follows a success. Until it has ended, leaving the page included, nothing more is sent. */
  done: (data: T | null | undefined) => unknown
}

/** Sends one thing at a time: a second tap does nothing, and a refusal is told in the server's words. */
export function useSubmit() {
  const busy = ref(false)

  async function submit<T>({ send, busyText, failed, done }: Submission<T>) {
    if (busy.value) return
    busy.value = true
    if (busyText) showLoading(busyText)
    try {
      const reply = await send()
      if (reply?.code !== 0) throw new Refusal(replyText(reply, failed))
      await done(reply.data)
    } catch (error) {
      if (!(error instanceof Refusal)) console.error('[submit]', error)
      toast(error instanceof Refusal ? error.message : '网络异常，请稍后再试')
    } finally {
      hideLoading()
      busy.value = false
    }
  }

  return { busy, submit }
}
