/*
 * Creates SMS codes and checks them once. A code is kept under its purpose and number until it is
 * used, replaced or guessed wrong too often. The codes live in this process alone, so a restart
 * voids them.
 */
import { randomInt } from 'node:crypto'
import type { SmsPurpose } from '@/services/account'
import { RequestError } from '../http'
import type { Store } from '../store'

const lifetime = 5 * 60_000
const maxAttempts = 5

export interface SmsCodes {
  send: (phone: string, purpose: SmsPurpose) => void
  /** Throws unless the code is correct. A code works only once. */
  verify: (phone: string, purpose: SmsPurpose, code: string) => void
}

/** Codes are printed in the terminal instead of being sent. `fixedCode` is for tests. */
export function createSmsCodes(store: Store, fixedCode = ''): SmsCodes {
  if (fixedCode && !/^\d{6}$/.test(fixedCode)) throw new Error('SMS_CODE must have six digits')
  const sent = new Map<string, { code: string; until: number; attemptsLeft: number }>()

  return {
    send(phone, purpose) {
      // Padding keeps six digits: 42 becomes "000042".
      const code = fixedCode || String(randomInt(1_000_000)).padStart(6, '0')
      // Asking again replaces the earlier code for the same purpose and number.
      sent.set(`${purpose} ${phone}`, { code, until: store.now().getTime() + lifetime, attemptsLeft: maxAttempts })
      store.print(`SMS code for ${phone.slice(0, 3)}****${phone.slice(-4)}: ${code}`)
    },
    verify(phone, purpose, code) {
      const key = `${purpose} ${phone}`
      const expected = sent.get(key)
      if (!expected || expected.until < store.now().getTime()) throw new RequestError(400, '验证码已失效，请重新获取')
      expected.attemptsLeft--
      const isCorrect = expected.code === code
      // Starting from 5, the fifth attempt brings the count to 0 and removes the code, right or
      // wrong.
      if (isCorrect || expected.attemptsLeft === 0) sent.delete(key)
      if (!isCorrect) throw new RequestError(400, '验证码错误')
    },
  }
}
