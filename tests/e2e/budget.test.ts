import { afterAll, expect, it } from 'vitest'
import { bytesOfStart, footprint, openAndClose, readyForVisits } from '../../scripts/measure'
import { bytesOfUpdate } from '../../scripts/measureUpdate'
import { serve } from '../../scripts/serveBuild'
import { browser } from './browser'

// A back end of its own: another test file signs in as the same person, and an SMS code works only once.
const { address, close } = await serve()
afterAll(close)

it('needs at most 75 KB of scripts and styles for the splash page and the home tab’s first screen', async () => {
  expect(await bytesOfStart(browser, address)).toBeLessThan(75_000)
})

it('downloads at most 30 KB for an update that changes one character of a page', async () => {
  expect(await bytesOfUpdate(browser)).toBeLessThan(30_000)
})

it('leaves no node and no listener behind when pages are opened and closed', async () => {
  const { app, session } = await readyForVisits(browser, address)
  for (let round = 0; round < 3; round++) await openAndClose(app)
  const before = await footprint(session)
  const visits = 40
  for (let round = 0; round < visits; round++) await openAndClose(app)
  const after = await footprint(session)
  await app.close()
  // The browser keeps a few of its own for a while; a leak is at least one a visit.
  expect(after.nodes - before.nodes).toBeLessThan(visits)
  expect(after.listeners - before.listeners).toBeLessThan(visits)
})
