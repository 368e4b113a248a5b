import { expect, inject, it } from 'vitest'
import { bytesOfStart, footprint, openAndClose, readyForVisits } from '../../scripts/measure'
import { browser } from './browser'

const address = inject('address')

it('needs at most 75 KB of scripts and styles for the splash page and the home tab’s first screen', async () => {
  expect(await bytesOfStart(browser, address)).toBeLessThan(75_000)
})

it('leaves no node and no listener behind when pages are opened and closed', async () => {
  const { phone, session } = await readyForVisits(browser, address)
  for (let round = 0; round < 3; round++) await openAndClose(phone)
  const before = await footprint(session)
  const visits = 40
  for (let round = 0; round < visits; round++) await openAndClose(phone)
  const after = await footprint(session)
  await phone.close()
  // The browser keeps a few of its own for a while; a leak is at least one a visit.
  expect(after.nodes - before.nodes).toBeLessThan(visits)
  expect(after.listeners - before.listeners).toBeLessThan(visits)
})
