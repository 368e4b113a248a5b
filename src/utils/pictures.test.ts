/*
 * Checks how picture values become absolute URLs and which avatar is shown for a user. Paths gain
 * the server's origin, values with a known scheme stay as they are, and blank ones give the
 * fallback. The last test depends on its order: it looks at the user before `savedAvatar` is
 * stored, and removes that item at the end.
 */
import { expect, it } from 'vitest'
import { removeItem, writeItem } from '@/kit/storage'
import { appServerOrigin } from '@/settings'
import { normalizeAvatarUrl, resolveAssetUrl, resolveAvatarUrl, resolveUserAvatar } from './pictures'

const onServer = (path: string) => `${appServerOrigin}${path}`

it.each([
  [' /images/a.png ', onServer('/images/a.png')],
  ['images/a.png', onServer('/images/a.png')],
  ['//cdn.example/a.png', 'https://cdn.example/a.png'],
  ['HTTP://cdn.example/a.png', 'HTTP://cdn.example/a.png'],
  ['Blob:abc', 'Blob:abc'],
  ['wxfile://tmp/a.png', 'wxfile://tmp/a.png'],
  [' ', 'none'],
  [null, 'none'],
])('finds the picture %j', (value, address) => {
  expect(resolveAssetUrl(value, 'none')).toBe(address)
})

it('gives the default avatar only to those who ask for one', () => {
  // The default picture is recognised by its file name anywhere in the text, so another host or a
  // query changes nothing.
  for (const none of ['', ' ', null, 'https://old.example/default-avatar.png?v=2']) {
    expect(resolveAvatarUrl(none)).toBe(onServer('/images/default-avatar.png'))
    expect(normalizeAvatarUrl(none)).toBe('')
  }
})

it('takes the saved avatar in place of a default one, whatever the later fields hold', () => {
  const user = { avatarUrl: '/images/default-avatar.png', avatar: '/images/own.png' }
  // `avatarUrl` is filled and therefore chosen, so `avatar` is never considered, even though the
  // choice turns out to be the default picture.
  expect(resolveUserAvatar(user)).toBe('')
  writeItem('savedAvatar', '/images/saved.png')
  expect(resolveUserAvatar(user)).toBe(onServer('/images/saved.png'))
  expect(resolveUserAvatar(null)).toBe(onServer('/images/saved.png'))
  expect(resolveUserAvatar({ avatar: '/images/own.png' })).toBe(onServer('/images/own.png'))
  removeItem('savedAvatar')
})
