/*
 * Tests that a deleted check-in leaves the phone's list, its health-record copies and the server's
 * rows, and that neither a sync nor a late upload restores it. `startPhone` starts the app for a
 * new person and returns the functions to act with. A test records entries, syncs where that
 * matters, deletes what the list then shows and compares these places. `vitals` holds the server's
 * rows, and `app.pass` moves the time.
 */
import { expect, it, vi } from 'vitest'
import { newcomer } from '../../server/people'
import { startApp } from '../../tests/app'
import type { ListEntry } from '@/utils/checkinLists'
import type { CheckinValues } from '@/utils/healthRecord'
import type { ListKind } from '@/utils/healthRecord/checkinKinds'

const date = '2026-03-12'

/** A new phone with functions to record, to sync and to delete as the pages do. */
async function startPhone() {
  const app = await startApp('/pages/index/index', { person: newcomer, clock: `${date} 08:00` })
  // The sync of the start is over.
  await app.pass(1000)
  // A static import would load these modules, and any state they hold, before `startApp` has run.
  const { readCheckinList, writeCheckinList } = await import('@/utils/checkinLists')
  const { getCheckinHistory, saveCheckinData } = await import('@/utils/healthRecord')
  const { kindOfList } = await import('@/utils/healthRecord/checkinKinds')
  const { sendPendingUploads } = await import('@/utils/healthRecord/pendingUploads')
  const { deleteCheckin } = await import('@/services/checkinDeletion')
  const { syncHealthArchive } = await import('@/services/healthArchiveSync')
  const { vitals } = app.person

  // `entry` is what the list shows and `values` what is saved for upload. They differ for meals,
  // where the list nests dishes under `meals`.
  async function record(list: ListKind, id: number, entry: CheckinValues, values = entry) {
    // The newest entry comes first, and one with the same id is replaced, not doubled.
    writeCheckinList(list, [
      { id, date, ...entry },
      ...readCheckinList(list).filter(other => other.id !== id),
    ] as never[])
    saveCheckinData(kindOfList(list).kind, { ...values, id, date })
    await sendPendingUploads()
    // The server's clock tells apart what came later.
    await app.pass(60_000)
  }
  const entries = (list: ListKind): ListEntry[] => readCheckinList(list)
  const copies = (list: ListKind) => getCheckinHistory(kindOfList(list).kind)

  return { app, vitals, record, entries, copies, deleteCheckin, sync: () => syncHealthArchive(true) }
}

it('deletes one workout of a day, and not its steps', async () => {
  const { vitals, record, entries, copies, deleteCheckin } = await startPhone()
  await record('sport', 1, { sportName: '快走', duration: 30, calorie: 180 })
  await record('sport', 2, { sportName: '快走', duration: 45, calorie: 270 })
  // The list is newest first, so the second place holds id 1 with 30 minutes. The 45-minute
  // workout must survive.
  const [, earlier] = entries('sport')
  if (earlier) await deleteCheckin('sport', earlier)
  expect([entries('sport'), copies('sport')].map(list => list.map(({ id }) => id))).toEqual([[2], [2]])
  expect(vitals.exercise?.map(({ duration }) => duration)).toEqual([45])
})

it.each([false, true])('deletes all meals of a day, also of one that was replaced (synced: %s)', async synced => {
  const { vitals, record, entries, copies, deleteCheckin, sync } = await startPhone()
  const meal = (name: string, totalCalorie: number) => [{ name, totalCalorie }]
  const lunch = { mealType: 'lunch', mealCount: 1 }
  await record('diet', 1, { meals: { lunch: meal('米饭', 180) } }, { ...lunch, calorie: 180, totalCalorie: 180 })
  // Reusing id 1 replaces the lunch of 180 on the phone. Unsynced, the deletion chooses the date's
  // rows by meal type, so a lunch row matches whether it says 180 or 90.
  await record('diet', 1, { meals: { lunch: meal('粥类', 90) } }, { ...lunch, calorie: 90, totalCalorie: 90 })
  if (synced) await sync()
  const [day] = entries('diet')
  if (day) await deleteCheckin('diet', day)
  expect([entries('diet'), copies('diet'), vitals.diet]).toEqual([[], [], []])
})

it('a person whose only weighing is deleted has no weight any more', async () => {
  const { app, record, entries, deleteCheckin, sync } = await startPhone()
  await record('weight', 1, { weight: 92.5, height: 170 })
  await sync()
  const [weighing] = entries('weight')
  if (weighing) await deleteCheckin('weight', weighing)
  await sync()
  // The weight is kept in the user store and in the health record, so both are searched after a
  // further sync.
  const known = [await app.stored('user_info'), await app.stored(`health_record_${await app.stored('openid')}`)]
  expect(JSON.stringify(known)).not.toContain('92.5')
})

it('a photographed meal stays on the server when the meals of its day are deleted', async () => {
  const { vitals, record, entries, deleteCheckin, sync } = await startPhone()
  const rice = { mealType: 'lunch', calorie: 180, totalCalorie: 180 }
  await record('diet', 1, { meals: { lunch: [{ name: '米饭', totalCalorie: 180 }] } }, rice)
  await sync()
  await record('diet', 2, { meal: 'lunch', photo: 'file:1' }, { mealType: 'lunch', calorie: 0, totalCalorie: 0 })
  await sync()
  // The day's entry built from server rows has an id starting with `diet_` and stands for all rows
  // of the date except those paired with photo entries. The photo's row, with 0 calories, is
  // therefore spared and the row with 180 goes.
  const day = entries('diet').find(({ id }) => id === `diet_${date}`)
  if (day) await deleteCheckin('diet', day)
  expect(vitals.diet).toMatchObject([{ total_calorie: 0 }])
  expect(entries('diet')).toMatchObject([{ id: 2 }])
})

it('a night and a nap of one day both outlast the sync, and one can be deleted', async () => {
  const { vitals, record, entries, deleteCheckin, sync } = await startPhone()
  await record('sleep', 1, { hours: 6.5 })
  await record('sleep', 2, { hours: 1.5 })
  await sync()
  expect(entries('sleep')).toMatchObject([{ hours: 1.5 }, { hours: 6.5 }])
  const [nap] = entries('sleep')
  if (nap) await deleteCheckin('sleep', nap)
  expect(vitals.sleep?.map(({ duration }) => duration)).toEqual([6.5])
})

it('what another phone has deleted before is gone here too, and a refusal is told in the server’s words', async () => {
  const { app, vitals, record, entries, deleteCheckin, sync } = await startPhone()
  await record('poop', 1, { shapeId: 4, colorId: 4 })
  await sync()
  const [entry] = entries('poop')
  // Failing here keeps the test from passing without a deletion.
  if (!entry) return expect.fail('Nothing to delete')
  app.fail('/checkin/poop/delete', 'error')
  await expect(deleteCheckin('poop', entry)).rejects.toThrow('网络异常，删除未生效')
  // The refusal is thrown before the phone's entry is touched.
  expect(entries('poop')).toHaveLength(1)
  app.fail('/checkin/poop/delete')
  // Emptying the server's rows plays the other phone. The deletion then counts a reply with code
  // 404 as success.
  vitals.poop = []
  await deleteCheckin('poop', entry)
  expect(entries('poop')).toEqual([])
})

it('what reaches the server after its deletion does not stay there', async () => {
  const { app, vitals, record, entries, deleteCheckin } = await startPhone()
  const server = app.backEnd.app
  // Kept before the spy is installed, so that the mock calls the real `fetch` and not itself.
  const fetch = server.fetch.bind(server)
  vi.spyOn(server, 'fetch').mockImplementation(async (request: Request) => {
    if (request.url.endsWith('/checkin/poop/add')) await new Promise(resolve => setTimeout(resolve, 5000))
    return fetch(request)
  })
  // Awaiting this would hold the test until the upload ends, but the deletion has to fall before
  // that.
  void record('poop', 1, { shapeId: 4, colorId: 4 })
  await app.pass(100)
  const [entry] = entries('poop')
  if (entry) void deleteCheckin('poop', entry)
  // The deletion waits at most 3000 ms for the upload, which takes 5000, so the phone's entry is
  // gone first. The late row is deleted once the upload has ended.
  await app.pass(4000)
  expect(entries('poop')).toEqual([])
  await app.pass(10_000)
  expect(vitals.poop).toEqual([])
})

it('an archive from before a deletion does not bring back what is gone', async () => {
  const { app, record, entries, copies, deleteCheckin, sync } = await startPhone()
  await record('poop', 1, { shapeId: 4, colorId: 4 })
  // The sync starts while the check-in still exists, and its archive request is held until the
  // deletion is done.
  const release = app.holdBack('/health-record/full')
  const synced = sync()
  await app.pass(100)
  const [entry] = entries('poop')
  if (entry) await deleteCheckin('poop', entry)
  release()
  await app.pass(1000)
  await synced
  expect([entries('poop'), copies('poop')]).toEqual([[], []])
})
