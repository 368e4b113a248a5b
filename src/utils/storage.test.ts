/*
 * Checks the wrapper that keeps credentials as text under a prefix and settings as JSON under
 * their plain key. The tests mix its methods with the raw item functions to see which key really
 * holds a value. They share one store, so it is emptied before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { itemKeys, readItem, removeItem, writeItem } from '@/kit/storage'
import { currentOpenid, isGuestOpenid } from './identity'
import { storage } from './storage'

beforeEach(() => itemKeys().forEach(removeItem))

it('keeps credentials as text under their prefix', () => {
  // The number becomes the text "0", which is truthy, so `get` finds it. The null below is ignored
  // and doesn't erase it.
  storage.set('token', 0)
  expect(readItem('_sec_token')).toBe('0')
  storage.set('token', null)
  expect(storage.get('token')).toBe('0')
  storage.remove('token')
  expect(storage.get('token')).toBeNull()
})

it('moves an identity of an older version under the prefix, once', () => {
  writeItem('openid', 'o1')
  expect(currentOpenid()).toBe('o1')
  expect(itemKeys()).toEqual(['_sec_openid'])

  // The plain key is consulted only while the prefixed one holds nothing truthy, so this copy
  // stays untouched at first.
  writeItem('openid', 'copy')
  expect(currentOpenid()).toBe('o1')
  expect(readItem('openid')).toBe('copy')

  storage.set('openid', '')
  expect(currentOpenid()).toBe('copy')
})

it('gives the fallback for what is missing or does not parse, not for false', () => {
  // Stored as the text "false", which is truthy and gets parsed instead of giving the fallback.
  storage.setJSON('large_font', false)
  writeItem('user_info', '{"name":')
  expect(storage.getJSON('large_font', true)).toBe(false)
  expect(storage.getJSON('user_info', 'none')).toBe('none')
  expect(storage.getJSON('need_guide')).toBeNull()
})

it('survives a value that cannot be stored', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const endless: Record<string, unknown> = {}
  // `JSON.stringify` throws on a circular object, so nothing is written.
  endless.self = endless
  storage.setJSON('userInfo', endless)
  expect(readItem('userInfo')).toBeUndefined()
  expect(warn).toHaveBeenCalledWith('[storage] setJSON failed:', 'userInfo', expect.any(TypeError))
})

it('recognizes guest openids', () => {
  expect(['', null, 'guest', 'local_1', 'demo_1'].every(isGuestOpenid)).toBe(true)
  // "guest" must be the whole text, and `local_` or `demo_` must stand at its start.
  expect(['sms:138', 'guest2', 'my_local_1'].some(isGuestOpenid)).toBe(false)
})
