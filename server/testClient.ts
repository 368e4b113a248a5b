/*
 * Runs the back end inside the test process, with requests handed straight to `app` instead of
 * going over a network. `signIn` asks for an SMS code, finds it among the printed lines and
 * returns the tokens, which a test then passes to `send`.
 */
import type { SignInData } from '@/services/account'
import type { ReplyEnvelope } from '@/services/http'
import { createBackEnd, type BackEndOptions } from './app'

interface RequestOptions {
  method?: string
  body?: unknown
  token?: string
  key?: string
}

/** Starts a new back end for one test, with a clock that the test controls. */
export function startBackEnd(options: BackEndOptions = {}) {
  const clock = { now: new Date('2024-05-10T09:05:00') }
  const lines: string[] = []
  // The options come last, so a test's own `now` or `print` replaces these. `advanceMinutes` or
  // `sentCode` then no longer has an effect.
  const { app, store } = createBackEnd({ now: () => clock.now, print: line => lines.push(line), ...options })

  async function send<T = unknown>(path: string, { method, body, token, key }: RequestOptions = {}) {
    // A form gets no content type here, because the request must add its own with the boundary. A
    // string body goes out as it is, so a test can send malformed JSON.
    const response = await app.request(`/api${path}`, {
      method: method ?? (body === undefined ? 'GET' : 'POST'),
      headers: {
        ...(body instanceof FormData ? {} : { 'Content-Type': 'application/json' }),
        ...(token && { Authorization: `Bearer ${token}` }),
        ...(key && { 'Idempotency-Key': key }),
      },
      body: body instanceof FormData || typeof body === 'string' ? body : JSON.stringify(body),
    })
    const reply: ReplyEnvelope<T> = await response.json()
    return { status: response.status, ...reply }
  }

  // Earlier codes stay in `lines`, so the search runs from the end.
  const sentCode = () => lines.findLast(line => line.startsWith('SMS code'))?.slice(-6) ?? ''

  async function signIn(phone: string) {
    await send('/auth/sms-code', { body: { phone, purpose: 'login' } })
    const { data } = await send<SignInData>('/auth/app-sms-login', { body: { phone, code: sentCode() } })
    if (!data) throw new Error('No sign-in')
    return { openid: data.user.openid ?? '', token: data.tokens.accessToken, refreshToken: data.tokens.refreshToken }
  }

  const advanceMinutes = (minutes: number) => (clock.now = new Date(clock.now.getTime() + minutes * 60_000))

  return { app, store, lines, send, sentCode, signIn, advanceMinutes }
}
