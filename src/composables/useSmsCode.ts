import { ref, type Ref } from 'vue'
import { useDraft } from '@/kit/draft'
import { toast } from '@/kit/overlay'
import { onShow, useTimers } from '@/kit/page'
import { authApi, type SmsPurpose } from '@/services/account'
import { takesSms } from '@/utils/phone'
import { useAction } from './useAction'

const waitSeconds = 60
const wrongPhone = '请输入正确的11位手机号'

/** Why the number and its code can't be sent yet; empty when they can. */
export function phoneCodeRefusal(phone: string, code: string): string {
  if (!takesSms(phone)) return wrongPhone
  return /^\d{6}$/.test(code) ? '' : '请输入6位验证码'
}

/** Sends a code to the number, and counts down until the next one may be asked for. */
export function useSmsCode(purpose: SmsPurpose, phone: Ref<string>) {
  const countdown = ref(0)
  const { later } = useTimers()
  const { busy: sending, run } = useAction()

  // Timers pause while the user reads the SMS in another app, so the countdown is computed from its end time.
  const endsAt = useDraft('next code at', 0)
  let stop = () => {}

  function countDown() {
    stop()
    countdown.value = Math.max(0, Math.ceil((endsAt.value - Date.now()) / 1000))
    if (countdown.value) stop = later(1000, countDown)
  }
  countDown()
  onShow(countDown)

  async function sendCode() {
    if (!takesSms(phone.value)) return toast(wrongPhone)
    if (countdown.value) return
    await run({
      send: () => authApi.sendSmsCode(phone.value, purpose),
      failed: '验证码发送失败',
      done: () => {
        toast('验证码已发送')
        endsAt.value = Date.now() + waitSeconds * 1000
        countDown()
      },
    })
  }

  return { countdown, sending, sendCode }
}
