/*
 * Plays deletions through the whole app against a server kept in the test: record, upload, perhaps
 * sync, delete, then compare. Each scenario checks up to three places: the device's list
 * (entries), the history (copies) and the server's rows in vitals, with scale records apart in
 * app.person.weighings. The arrays in vitals have the newest row first, so shift takes the latest
 * and pop the oldest. Time moves through app.pass, which matters because equal readings of one day
 * differ by little more than their times. Each test starts its own device.
 */
import { expect, it, vi } from 'vitest'
import { localDateTimeText } from '@/lib/dates'
import type { CheckinValues } from '@/utils/healthRecord'
import { newcomer } from '../../../server/people'
import { addCheckin } from '../../../server/subjects/checkins'
import { startApp } from '../../../tests/app'
import type { ListKind } from './kinds'
import type { ListEntries, ListEntry } from './types'

/**
 * The day on which every device starts. Entries without a date of their own get it, since
 * recordCheckin fills in today.
 */
const date = '2026-03-12'

/** A new device with functions to record, to sync and to delete as the pages do. */
async function startDevice() {
  const app = await startApp('/pages/index/index', { person: newcomer, clock: `${date} 08:00` })
  // The sync of the start is over.
  await app.pass(1000)
  // Loaded here because a static import would run these modules before startApp has prepared the
  // app.
  const { readCheckins, recordCheckin, removeCheckin } = await import('.')
  const { getCheckinHistory } = await import('./history')
  const { kindOfList } = await import('./kinds')
  const { sendPendingUploads } = await import('./uploads')
  const { syncHealthArchive } = await import('@/services/healthArchiveSync')
  const { vitals } = app.person

  // Gives the entry a fixed id, so that a test can tell equal readings apart and can replace an
  // entry by using its id again. The upload is sent at once, because a deletion that finds it
  // still pending takes another path.
  async function record(
    list: ListKind,
    id: number,
    entry: Partial<ListEntries[ListKind]>,
    values = entry as CheckinValues,
  ) {
    await recordCheckin(list, { id, ...entry }, values)
    await sendPendingUploads()
    // The upload times differ, as they do in real use.
    await app.pass(60_000)
  }
  // The list and the history are stored apart, and removeCheckin has to clear both. Tests compare
  // them separately to notice a copy that stayed behind.
  const entries = (list: ListKind): ListEntry[] => readCheckins(list)
  const copies = (list: ListKind) => getCheckinHistory(kindOfList(list).kind)

  return { app, vitals, record, entries, copies, removeCheckin, sync: () => syncHealthArchive(true) }
}

it('deletes one workout of a day, and not its steps', async () => {
  const { vitals, record, entries, copies, removeCheckin } = await startDevice()
  await record('sport', 1, { sportName: '快走', duration: 30, calorie: 180 })
  await record('sport', 2, { sportName: '快走', duration: 45, calorie: 270 })
  // The list has the newest first, so the second entry is id 1 with 30 minutes. If it were
  // missing, nothing would be deleted and the expectations below would fail.
  const [, earlier] = entries('sport')
  if (earlier) await removeCheckin('sport', earlier)
  expect([entries('sport'), copies('sport')].map(list => list.map(({ id }) => id))).toEqual([[2], [2]])
  expect(vitals.exercise?.map(({ duration }) => duration)).toEqual([45])
})

it.each([false, true])('deletes all meals of a day, also of one that was replaced (synced: %s)', async synced => {
  const { vitals, record, entries, copies, removeCheckin, sync } = await startDevice()
  const meal = (name: string, totalCalorie: number) => [{ name, totalCalorie }]
  // The second call uses id 1 again and replaces the meal of 180 in the list, but each call
  // uploads its own values. The deletion must therefore leave no row of 180 on the server either,
  // though the list shows only 90.
  const lunch = { mealType: 'lunch', mealCount: 1 }
  await record('diet', 1, { meals: { lunch: meal('米饭', 180) } }, { ...lunch, calorie: 180, totalCalorie: 180 })
  await record('diet', 1, { meals: { lunch: meal('粥类', 90) } }, { ...lunch, calorie: 90, totalCalorie: 90 })
  if (synced) await sync()
  const [day] = entries('diet')
  if (day) await removeCheckin('diet', day)
  expect([entries('diet'), copies('diet'), vitals.diet]).toEqual([[], [], []])
})

it('a person whose only weighing is deleted has no weight any more', async () => {
  const { app, record, entries, removeCheckin, sync } = await startDevice()
  await record('weight', 1, { weight: 92.5, height: 170 })
  await sync()
  const [weighing] = entries('weight')
  if (weighing) await removeCheckin('weight', weighing)
  await sync()
  // The stored data is searched as one text, so the weight is found in whatever field it might
  // have stayed.
  const known = [await app.stored('user_info'), await app.stored(`health_record_${await app.stored('openid')}`)]
  expect(JSON.stringify(known)).not.toContain('92.5')
})

/** A weighing and, a minute later, the same weight typed by hand. */
async function startWithEqualWeights() {
  const device = await startDevice()
  const { scaleApi } = await import('@/services/scale')
  const frame = { bmi: '', bodyData: null, resistance: null, hexString: null, mac: 'AA:BB:CC:DD:EE:FF' }
  // The server now has a scale record of 62.4. The check-in with id 1 belongs to it, and id 2 is
  // the typed weight, which has no scale record.
  await scaleApi.scaleSaveRecord({ ...frame, weight: 62.4 })
  await device.record('weight', 1, { weight: 62.4, source: 'scale' })
  await device.record('weight', 2, { weight: 62.4 })
  // A further copy of the weight, kept on the device per person. It fits both entries, so deleting
  // either of them must clear it.
  const handOverKey = `last_scale_weight_${device.app.person.openid}`
  await device.app.store(handOverKey, { weight: 62.4, date })
  return { ...device, handOver: () => device.app.stored(handOverKey) }
}

// Each row has the id to delete, whether to sync first, and how many scale records must be left.
// Deleting the typed weight, id 2, must leave the scale record alone.
it.each([
  ['the weighing', 1, false, 0],
  ['the weighing, after a sync', 1, true, 0],
  ['the typed weight', 2, false, 1],
  ['the typed weight, after a sync', 2, true, 1],
])('of two equal weights deletes only %s', async (_which, id, synced, weighings) => {
  const { app, vitals, entries, copies, removeCheckin, sync, handOver } = await startWithEqualWeights()
  // Both rows say 62.4, so the whole row that should survive is remembered before the deletion.
  // With the newest first, deleting id 1 keeps index 0, the typed weight, and deleting id 2 keeps
  // index 1.
  const kept = vitals.weight?.[id === 1 ? 0 : 1]
  if (synced) await sync()
  await removeCheckin('weight', entries('weight').find(entry => entry.id === id) ?? expect.fail('No such weight'))
  await sync()
  expect(vitals.weight).toEqual([kept])
  expect(app.person.weighings).toHaveLength(weighings)
  // 3 - id is the other one of the ids 1 and 2.
  expect([entries('weight'), copies('weight')]).toMatchObject([[{ id: 3 - id }], [{ id: 3 - id }]])
  expect(await handOver()).toBeFalsy()
})

it('deletes the last days’ weights with their scale records, and keeps what the server could not delete', async () => {
  const { app, vitals, record, entries, copies, handOver } = await startWithEqualWeights()
  const { removeCheckinsInRange } = await import('.')
  // With the clock at March 12, seven days reach back to March 5. This weight of March 1 is
  // outside the range and has to survive.
  await record('weight', 3, { weight: 64, date: '2026-03-01' })
  const removeRecent = () => removeCheckinsInRange('weight', { mode: 'recent', days: 7 })
  // The rows of the check-ins are deleted before the scale records are fetched, so the failure
  // comes halfway. The device still keeps all three entries, because it is changed only after the
  // server has finished.
  app.fail('/scale/history', 'shape')
  await expect(removeRecent()).rejects.toThrow('体脂秤记录删除失败')
  expect(entries('weight')).toHaveLength(3)
  app.fail('/scale/history')
  // The second attempt finds the recent rows already gone and must still complete the rest.
  await removeRecent()
  expect([vitals.weight, entries('weight'), copies('weight')]).toMatchObject(Array(3).fill([{ weight: 64 }]))
  expect([app.person.weighings, Boolean(await handOver())]).toEqual([[], false])
})

it('a weighing that another device has deleted is gone here too', async () => {
  const { app, vitals, entries, sync } = await startWithEqualWeights()
  await sync()
  // The other device's deletion takes away both the scale record and its row. pop removes the
  // older row, which is the weighing.
  app.person.weighings = []
  vitals.weight?.pop()
  await sync()
  expect(entries('weight')).toMatchObject([{ id: 2 }])
})

/** A device that has nothing yet, and a function to weigh on another one. */
async function startBesideScale() {
  const device = await startDevice()
  const { person, backEnd, pass } = device.app
  // Writes the row and the scale record straight to the server, so this device learns of them only
  // by a sync or a fetch. The row has just the day, while the scale record also has the time.
  async function weighElsewhere(weight: number) {
    addCheckin(backEnd.store, person, 'weight', { weight, measure_date: date })
    const measureTime = localDateTimeText()
    person.weighings.unshift({
      id: backEnd.store.newId(),
      weight,
      mac: 'AA:BB:CC:DD:EE:FF',
      bodyData: null,
      measureTime,
    })
    await pass(60_000)
  }
  // The index counts from the newest entry of the list, so 0 is the latest measurement.
  async function remove(index: number) {
    await device.removeCheckin('weight', device.entries('weight')[index] ?? expect.fail('No such weight'))
  }
  return { ...device, weighElsewhere, remove }
}

it('deleting a typed weight keeps an equal weighing that this device has not seen yet', async () => {
  const { app, vitals, record, weighElsewhere, remove } = await startBesideScale()
  await weighElsewhere(62.4)
  // A copy of the array, because the server's own array may change with the next check-in.
  const weighed = [...(vitals.weight ?? [])]
  await record('weight', 1, { weight: 62.4 })
  // Without a sync the device has one entry for two rows of 62.4, and no second entry that could
  // claim the weighing's row.
  await remove(0)
  expect(vitals.weight).toEqual(weighed)
  expect(app.person.weighings).toHaveLength(1)
})

it('of two equal weighings, the one that another device has deleted is gone here too', async () => {
  const { app, vitals, entries, weighElsewhere, sync } = await startBesideScale()
  await weighElsewhere(62.4)
  await weighElsewhere(62.4)
  await sync()
  // The newer weighing goes, so the entry that stays must carry the id of the older scale record,
  // not just the right weight.
  app.person.weighings.shift()
  vitals.weight?.shift()
  await sync()
  expect(entries('weight')).toMatchObject([{ _scaleId: app.person.weighings[0]?.id }])
})

it('the person’s weight is the last one measured, on whichever device', async () => {
  const { record, weighElsewhere, remove, sync } = await startBesideScale()
  const { getBasicInfo } = await import('@/utils/healthRecord/basicInfo')
  await record('weight', 1, { weight: 61 })
  await weighElsewhere(62)
  await weighElsewhere(63)
  await sync()
  // Recorded last but measured on March 1, so it must not replace 63 as the current weight. It is
  // also last in the list, which is sorted by day first, and remove(0) below therefore deletes 63
  // and leaves 62.
  await record('weight', 2, { weight: 64, date: '2026-03-01' })
  expect(getBasicInfo().weight).toBe(63)
  await remove(0)
  expect(getBasicInfo().weight).toBe(62)
})

it('a person whose only weighing was deleted on another device has no weight any more', async () => {
  const { app, vitals, weighElsewhere, sync } = await startBesideScale()
  await weighElsewhere(92.5)
  await sync()
  app.person.weighings = []
  vitals.weight = []
  // The profile on the server has a weight of its own, so the number has to go from there as well
  // as from the rows and scale records.
  app.person.profile.weight = undefined
  await sync()
  const known = [await app.stored('user_info'), await app.stored(`health_record_${app.person.openid}`)]
  expect(JSON.stringify(known)).not.toContain('92.5')
})

it('a photographed meal stays on the server when the meals of its day are deleted', async () => {
  const { vitals, record, entries, removeCheckin, sync } = await startDevice()
  const rice = { mealType: 'lunch', calorie: 180, totalCalorie: 180 }
  await record('diet', 1, { meals: { lunch: [{ name: '米饭', totalCalorie: 180 }] } }, rice)
  await sync()
  await record('diet', 2, { meal: 'lunch', photo: 'file:1' }, { mealType: 'lunch', calorie: 0, totalCalorie: 0 })
  await sync()
  // After the sync, the meals of the day are found under an id made from the date, no longer under
  // id 1. The photographed meal keeps id 2 and is recognised on the server by its 0 calories.
  const day = entries('diet').find(({ id }) => id === `diet_${date}`)
  if (day) await removeCheckin('diet', day)
  expect(vitals.diet).toMatchObject([{ total_calorie: 0 }])
  expect(entries('diet')).toMatchObject([{ id: 2 }])
})

it('a night and a nap of one day both survive the sync, and one can be deleted', async () => {
  const { vitals, record, entries, removeCheckin, sync } = await startDevice()
  await record('sleep', 1, { hours: 6.5 })
  await record('sleep', 2, { hours: 1.5 })
  await sync()
  // Both have the same day, so neither may replace the other. The nap was uploaded later and comes
  // first.
  expect(entries('sleep')).toMatchObject([{ hours: 1.5 }, { hours: 6.5 }])
  const [nap] = entries('sleep')
  if (nap) await removeCheckin('sleep', nap)
  expect(vitals.sleep?.map(({ duration }) => duration)).toEqual([6.5])
})

it('what another device has deleted before is gone here too, and a refusal shows the server’s message', async () => {
  const { app, vitals, record, entries, removeCheckin, sync } = await startDevice()
  await record('poop', 1, { shapeId: 4, colorId: 4 })
  await sync()
  const [entry] = entries('poop')
  if (!entry) return expect.fail('Nothing to delete')
  // While the server refuses, the entry must stay on the device, or the two would disagree.
  app.fail('/checkin/poop/delete', 'error')
  await expect(removeCheckin('poop', entry)).rejects.toThrow('网络异常，删除未生效')
  expect(entries('poop')).toHaveLength(1)
  app.fail('/checkin/poop/delete')
  // The row is now gone from the server without this device knowing. expectDeleted accepts a 404,
  // so the entry can still leave the device.
  vitals.poop = []
  await removeCheckin('poop', entry)
  expect(entries('poop')).toEqual([])
})

it('what reaches the server after its deletion does not stay there', async () => {
  const { app, vitals, record, entries, removeCheckin } = await startDevice()
  const server = app.backEnd.app
  // The real fetch is taken before the spy replaces it, otherwise the mock would call itself.
  const fetch = server.fetch.bind(server)
  vi.spyOn(server, 'fetch').mockImplementation(async (request: Request) => {
    if (request.url.endsWith('/checkin/poop/add')) await new Promise(resolve => setTimeout(resolve, 5000))
    return fetch(request)
  })
  // Not awaited, since the upload takes 5 seconds. The deletion starts after 0.1 seconds, waits 3
  // seconds for the upload and then clears the device, so the list is empty at 4.1 seconds. The
  // row arrives later, and deleteLateRows has to remove it.
  void record('poop', 1, { shapeId: 4, colorId: 4 })
  await app.pass(100)
  const [entry] = entries('poop')
  if (entry) void removeCheckin('poop', entry)
  await app.pass(4000)
  expect(entries('poop')).toEqual([])
  await app.pass(10_000)
  expect(vitals.poop).toEqual([])
})

it('an archive from before a deletion does not bring back what is gone', async () => {
  const { app, record, entries, copies, removeCheckin, sync } = await startDevice()
  await record('poop', 1, { shapeId: 4, colorId: 4 })
  const release = app.holdBack('/health-record/full')
  // The sync can't end before release is called, so its promise is kept and awaited last. Awaiting
  // it here would block the test.
  const synced = sync()
  await app.pass(100)
  const [entry] = entries('poop')
  if (entry) await removeCheckin('poop', entry)
  release()
  await app.pass(1000)
  await synced
  expect([entries('poop'), copies('poop')]).toEqual([[], []])
})
