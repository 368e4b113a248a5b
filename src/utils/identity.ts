import { storage } from './storage'

/** Whether this openid means that nobody is signed in. */
export function isGuestOpenid(openid: string | null | undefined): boolean {
  return !openid || openid === 'guest' || /^(local|demo)_/.test(openid)
}

/** Who is signed in at this moment; empty when nobody is. */
export function currentOpenid(): string {
  return storage.get('openid') ?? ''
}
