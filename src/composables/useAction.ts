import { ref } from 'vue'
import { pressBack } from '@/kit/navigator'
import { confirmed, hideLoading, showLoading, toast, type DialogOptions } from '@/kit/overlay'
import { useTimers } from '@/kit/page'
import { replyText, type ReplyEnvelope } from '@/services/http'
import { Refusal } from '@/utils/refusal'

/** The steps of an action, in their order. */
export interface Action<Data = unknown> {
  /** A question that the user must confirm first. */
  confirm?: string | DialogOptions
  /** Covers the page with an indicator while `send` runs. */
  busyText?: string
  /**
   * A request succeeds when its reply has code 0. Other work succeeds unless it throws, or returns false because it has
   * shown the reason itself. The message of a thrown `Refusal` is shown as it is.
   */
  send: (() => Promise<ReplyEnvelope<Data> | null | boolean>) | (() => Promise<void>)
  /** The toast for a failure that has no message of its own. */
  failed?: string
  success?: string
  done?: (data: Data | null | undefined) => unknown
  /** Navigates away. The page no longer looks busy meanwhile, but a second tap still does nothing. */
  leave?: () => unknown
  /** The usual `leave`: goes back after this many milliseconds. */
  backAfter?: number
  /** Asked when `backAfter` is over: a person who has gone on typing meanwhile stays on the page. */
  stayIf?: () => boolean
}

/** Runs one action at a time: until it is over, a second tap does nothing. `logTag` marks its errors in the log. */
export function useAction(logTag = '[action]') {
  const busy = ref(false)
  const { leaveAfter } = useTimers()
  let isLocked = false

  async function run<Data>(action: Action<Data>): Promise<void> {
    if (isLocked) return
    isLocked = true
    const { confirm, leave, backAfter, stayIf, failed = '网络异常，请稍后再试' } = action
    try {
      if (confirm && !(await confirmed(typeof confirm === 'string' ? { title: '提示', text: confirm } : confirm)))
        return
      if (!(await perform(action, failed))) return
      await (backAfter ? leaveAfter(backAfter, async () => stayIf?.() || pressBack()) : leave?.())
    } catch (error) {
      if (!(error instanceof Refusal)) console.error(`${logTag} ${failed}:`, error)
      toast(error instanceof Refusal ? error.message : failed)
    } finally {
      isLocked = false
    }
  }

  async function perform<Data>({ busyText, send, success, done }: Action<Data>, failed: string): Promise<boolean> {
    busy.value = true
    if (busyText) showLoading(busyText)
    try {
      const result = await send()
      if (result === false) return false
      const reply = result === true || result === undefined ? { code: 0 } : result
      if (reply?.code !== 0) throw new Refusal(replyText(reply, failed))
      if (success) toast(success, { icon: 'success' })
      await done?.(reply.data)
      return true
    } finally {
      if (busyText) hideLoading()
      busy.value = false
    }
  }

  return { busy, run }
}
