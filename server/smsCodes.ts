/*
 * Issues six-digit codes and checks them, holding them in memory, so a restart forgets them. An
 * entry is keyed by purpose and phone: a login code can't bind a number, and a new `send` replaces
 * the old code and resets its tries.
 */
import { randomInt } from 'node:crypto'
import type { SmsPurpose } from '@/services/account'
import { Refusal } from './reply'
import type { Store } from './store'

const lifetime = 5 * 60_000
const tries = 5

export interface SmsCodes {
  send: (phone: string, purpose: SmsPurpose) => void
  /** Uses the code up, or refuses. */
  use: (phone: string, purpose: SmsPurpose, code: string) => void
}

/** Codes stand in the terminal instead of a text message. `fixedCode` is for tests. */
export function createSmsCodes(store: Store, fixedCode = ''): SmsCodes {
  if (fixedCode && !/^\d{6}$/.test(fixedCode)) throw new Error('SMS_CODE must have six digits')
  const sent = new Map<string, { code: string; until: number; triesLeft: number }>()

  return {
    send(phone, purpose) {
      // A draw of 42 becomes 000042, since `use` compares texts.
      const code = fixedCode || String(randomInt(1_000_000)).padStart(6, '0')
      sent.set(`${purpose} ${phone}`, { code, until: store.now().getTime() + lifetime, triesLeft: tries })
      store.print(`SMS code for ${phone.slice(0, 3)}****${phone.slice(-4)}: ${code}`)
    },
    use(phone, purpose, code) {
      const key = `${purpose} ${phone}`
      const expected = sent.get(key)
      if (!expected || expected.until < store.now().getTime()) throw new Refusal(400, '验证码已失效，请重新获取')
      // Counts down before comparing, so the fifth wrong code deletes the entry and a sixth try is
      // told that the code has lapsed.
      expected.triesLeft--
      const right = expected.code === code
      if (right || expected.triesLeft === 0) sent.delete(key)
      if (!right) throw new Refusal(400, '验证码错误')
    },
  }
}
