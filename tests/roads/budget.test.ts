/*
 * Measures the built app in a real browser: the bytes that its first pages need, and the nodes and
 * listeners that remain after repeated visits.
 */
import { expect, inject, it } from 'vitest'
import { bytesOfStart, footprint, openAndClose, takeMeasuredPhone, visit } from '../../scripts/measure'
import { browser } from './browser'

const address = inject('address')

it('needs at most 75 KB of scripts and styles for the splash page and the home tab', async () => {
  expect(await bytesOfStart(browser, address)).toBeLessThan(75_000)
})

it('leaves no node and no listener behind when pages are opened and closed', async () => {
  const phone = await takeMeasuredPhone(browser, address)
  await phone.start('/pages/login/login')
  await phone.signIn('13800000001')
  await phone.on('/pages/index/index')
  await phone.open(visit.from)
  const session = await phone.context.newCDPSession(phone.page)
  // Three rounds first, so that what is created once and then kept is already part of the first
  // count.
  for (let round = 0; round < 3; round++) await openAndClose(phone)
  const before = await footprint(session)
  for (let round = 0; round < 20; round++) await openAndClose(phone)
  const after = await footprint(session)
  await phone.close()
  // No allowance is made: 20 visits may not add a single node.
  expect(after.nodes).toBeLessThanOrEqual(before.nodes)
  expect(after.listeners).toBeLessThanOrEqual(before.listeners)
})
