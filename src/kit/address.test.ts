/*
 * Compares built query strings literally, then sends one address through both functions to see
 * that its values come back unchanged.
 */
import { expect, it } from 'vitest'
import { pageAddress, parseAddress } from './address'

it.each([
  [{}, ''],
  [{ cup: 0, note: '', day: undefined, member: null }, '?cup=0&note='],
  [{ q: '血压 120/80&?=#%' }, '?q=%E8%A1%80%E5%8E%8B%20120%2F80%26%3F%3D%23%25'],
])('builds an address with the query %j', (query, text) => {
  expect(pageAddress('/pages/water/water', query)).toBe(`/pages/water/water${text}`)
})

it('decodes a value exactly once', () => {
  // The percent sign is encoded twice, as `%2525`, so a single decoding must give back `%25`.
  const query = { redirect: pageAddress('/pages/search/search', { q: '100% a&b' }) }
  expect(parseAddress(pageAddress('/pages/bind-phone/bind-phone', query)).query).toEqual(query)
})
