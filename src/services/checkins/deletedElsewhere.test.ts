/*
 * Checks which local readings survive when their row is gone from the server. Each test starts the
 * app with one blood pressure reading, lets its upload succeed or fail, then edits the server's
 * rows directly and syncs. What remains depends on the upload state: only a reading known to have
 * reached the server may be removed. The modules are imported after the app has started.
 */
import { expect, it, vi } from 'vitest'
import { newcomer } from '../../../server/people'
import { addCheckin } from '../../../server/subjects/checkins'
import { startApp } from '../../../tests/app'

const date = '2026-03-12'
const reading = { systolic: 115, diastolic: 75, pulse: 60 }

/** A device with one reading. Without `uploadReply` the server accepts its upload. */
async function startWithReading(uploadReply?: object) {
  const app = await startApp('/pages/index/index', { person: newcomer, clock: `${date} 08:00` })
  await app.pass(1000)
  const { readCheckins, recordCheckin } = await import('.')
  const { sendPendingUploads } = await import('./uploads')
  const { syncHealthArchive } = await import('@/services/healthArchiveSync')
  const server = app.backEnd.app
  const fetch = server.fetch.bind(server)
  // Only requests ending in `/add` get the canned reply. The rest go to the bound original,
  // because calling `server.fetch` here would call this mock again.
  vi.spyOn(server, 'fetch').mockImplementation(request =>
    uploadReply && request.url.endsWith('/add') ? Response.json(uploadReply) : fetch(request),
  )
  await recordCheckin('blood-pressure', reading)
  await sendPendingUploads()

  return {
    app,
    recordElsewhere(pulse: number, clock = '08:00') {
      const row = { ...reading, heart_rate: pulse, measure_time: date }
      addCheckin(app.backEnd.store, app.person, 'blood-pressure', row, new Date(`${date} ${clock}`))
    },
    /** The pulses in the list after a sync, with which the health record must agree. */
    async sync() {
      await syncHealthArchive(true)
      const pulses = (preferHistory: boolean) =>
        readCheckins('blood-pressure', { preferHistory }).map(({ pulse }) => pulse)
      expect(pulses(true)).toEqual(pulses(false))
      return pulses(false)
    },
  }
}

// The server's list is empty in all three cases, so only the upload's outcome can explain the
// different results.
it.each([
  ['accepted, it was deleted on another device', undefined, []],
  ['still pending, this is the only copy', { code: 500 }, [60]],
  ['refused, this is the only copy', { code: 400 }, [60]],
])('a reading is missing on the server: when its upload was %s', async (_when, uploadReply, left) => {
  const { app, sync } = await startWithReading(uploadReply)
  app.person.vitals.bloodPressure = []
  expect(await sync()).toEqual(left)
})

// The other device's row becomes a second entry if its pulse or its time differs. With pulse 60 at
// 08:00 it matches the local reading, so one entry is left.
it.each([
  [90, '08:00', [60, 90]],
  [60, '06:00', [60, 60]],
  [60, '08:00', [60]],
])('an unsent reading survives the deletion of another device’s with pulse %i from %s', async (pulse, clock, both) => {
  const { app, recordElsewhere, sync } = await startWithReading({ code: 500 })
  recordElsewhere(pulse, clock)
  expect(await sync()).toEqual(both)
  // The copy of the other device's row goes, but `onceOnServer` skips pending ids even if the
  // entry has a server id.
  app.person.vitals.bloodPressure = []
  expect(await sync()).toEqual([60])
  expect(await app.stored(`pending_uploads_${app.person.openid}`)).toHaveLength(1)
})

it('removes nothing when another window has signed in somebody else, whose rows these are', async () => {
  const { app } = await startWithReading()
  const { readCheckins, syncCheckins } = await import('.')
  app.person.vitals.bloodPressure = []
  // `_getOpenid()` and `currentOpenid()` now differ, so nothing is compared. Otherwise this
  // accepted reading would count as deleted, as in the first case above.
  await app.store('_sec_openid', 'somebody else')
  await syncCheckins('blood-pressure')
  expect(readCheckins('blood-pressure')).toHaveLength(1)
})
