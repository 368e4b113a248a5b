import { currentOpenid } from '@/utils/identity'

/** Notes who is signed in now. The answer tells whether it still is the same person, or still nobody. */
export function holdPerson(): () => boolean {
  const openid = currentOpenid()
  return () => currentOpenid() === openid
}
