import { storage } from './storage'

/** Whether this openid means that nobody is signed in. */
export function isGuestOpenid(openid: string | null | undefined): boolean {
  return !openid || openid === 'guest' || /^(local|demo)_/.test(openid)
}

/** Who is signed in at this moment; empty when nobody is. */
export function currentOpenid(): string {
  return storage.get('openid') ?? ''
}

/** Who signed in last, even if they have signed out since. The personal values and the drafts belong to them. */
export function lastOpenid(): string {
  return storage.get('last_openid') ?? storage.get('openid') ?? storage.get('app_openid') ?? ''
}

/** Remembers who is signed in now. Call the result after an `await` to check that this hasn't changed. */
export function holdPerson(): () => boolean {
  const openid = currentOpenid()
  return () => currentOpenid() === openid
}
