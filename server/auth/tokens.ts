/*
 * Issues, finds and revokes the tokens that prove who is calling. The store holds only a hash of
 * each token with its openid, use and end, so the token itself is known just when it is issued.
 * Lookups hash what the caller sent and compare.
 */
import { createHash, randomBytes } from 'node:crypto'
import type { SignInData } from '@/services/account'
import type { Person, Store, Token } from '../store'

const hour = 3_600_000
const lifetimes = { access: 2 * hour, refresh: 180 * 24 * hour }

export function hashOf(...parts: (string | Uint8Array)[]): string {
  const sum = createHash('sha256')
  for (const part of parts) sum.update(part)
  return sum.digest('hex')
}

export function issueToken(store: Store, { openid }: Person, use: Token['use']): string {
  const now = store.now().getTime()
  const token = randomBytes(32).toString('base64url')
  // Expired tokens of all people are dropped whenever a new one is issued, which keeps the list
  // from growing forever.
  const unexpired = store.records.tokens.filter(({ until }) => until > now)
  store.records.tokens = [...unexpired, { hash: hashOf(token), openid, use, until: now + lifetimes[use] }]
  return token
}

export const issueTokens = (store: Store, person: Person): SignInData['tokens'] => ({
  accessToken: issueToken(store, person, 'access'),
  refreshToken: issueToken(store, person, 'refresh'),
})

export function personByToken(store: Store, token: string, use: Token['use']): Person | undefined {
  const hash = hashOf(token)
  const now = store.now().getTime()
  const found = store.records.tokens.find(known => known.hash === hash && known.use === use && known.until > now)
  // Undefined also when the token is valid but its person no longer exists.
  return found && store.records.people.find(({ openid }) => openid === found.openid)
}

/**
 * Ends access and refresh tokens alike, on all devices.
 */
export function revokeTokens(store: Store, person: Person): void {
  store.records.tokens = store.records.tokens.filter(({ openid }) => openid !== person.openid)
}
