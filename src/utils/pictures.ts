import { readItem } from '@/kit/storage'
import { isObject, textOf } from '@/lib/json'
import { appServerOrigin } from '@/settings'

const defaultAvatar = 'default-avatar.png'
const absoluteUrl = /^(wxfile|cloud|data|blob|file):|^https?:\/\//i

/** The absolute URL of a picture, which the server may send as a path. */
export function resolveAssetUrl(value: unknown, fallback = ''): string {
  const text = textOf(value)
  if (!text) return fallback
  if (absoluteUrl.test(text)) return text
  if (text.startsWith('//')) return `https:${text}`
  return `${appServerOrigin}${text.startsWith('/') ? '' : '/'}${text}`
}

export function isCustomAvatar(avatar: unknown): boolean {
  const text = textOf(avatar)
  return text !== '' && !text.includes(defaultAvatar)
}

/** The avatar, or the default picture. */
export function resolveAvatarUrl(avatar: unknown): string {
  return normalizeAvatarUrl(avatar) || resolveAssetUrl(`/images/${defaultAvatar}`)
}

/** The avatar, or empty where the caller draws a placeholder of its own. */
export function normalizeAvatarUrl(avatar: unknown): string {
  return isCustomAvatar(avatar) ? resolveAssetUrl(avatar) : ''
}

export function resolveUserAvatar(user: unknown): string {
  const { avatarUrl, avatar_url, avatar } = isObject(user) ? user : {}
  const own = avatarUrl || avatar_url || avatar
  return normalizeAvatarUrl(isCustomAvatar(own) ? own : readItem('savedAvatar'))
}
