/*
 * Runs the reading of check-ins against a started app whose device entries and server rows each
 * test sets itself. One test reads the device alone; the others sync first and then merge the rows
 * into the entries, which shows whose values win and what stays separate.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../../server/people'
import type { BodyData } from '../../../server/subjects/scale/bodyData'
import { startApp } from '../../../tests/app'
import type { ListEntries, ListKind } from '.'

const date = '2026-03-12'

/** A device that has these entries, once the sync of its start is over. */
async function startWith<List extends ListKind>(list: List, entries: ListEntries[List][]) {
  const app = await startApp('/pages/index/index', { person: newcomer, clock: `${date} 22:00` })
  await app.pass(1000)
  // Stored only after the start's sync has run, so that sync can't touch these entries before the
  // test does.
  await app.store(`health_checkin_${app.person.openid}_${list}`, entries)
  const { readCheckins, syncCheckins, withServerRows } = await import('.')
  return {
    app,
    read: () => readCheckins(list),
    // The device is read after the sync has finished, because the sync may remove entries that
    // were deleted elsewhere.
    load: () => syncCheckins(list).then(server => withServerRows(list, readCheckins(list), server)),
  }
}

it('gives every entry an id, a plain day and a local time, newest first', async () => {
  const { read } = await startWith('sleep', [
    { date: `${date}T00:00:00` },
    { id: 1, date, createTime: '2026-03-11T23:30:00.000Z' },
    { id: 2, date, createTime: Date.parse('2026-03-12T09:00:00') },
  ])
  // The expected 07:30 is 23:30 UTC of the day before, eight hours ahead, so the test relies on
  // that time zone. The entry without a time of its own takes midnight from its date.
  expect(read()).toEqual([
    { id: 2, date, createTime: `${date} 09:00:00` },
    { id: 1, date, createTime: `${date} 07:30:00` },
    { id: expect.any(String), date, createTime: `${date} 00:00:00` },
  ])
})

it('gives each reading of a day its own row and what it lacks', async () => {
  const morning = { id: 1, date, systolic: 142, diastolic: 91, createTime: `${date} 07:20:00` }
  const evening = { id: 2, date, systolic: 131, diastolic: 84, pulse: 70, createTime: `${date} 21:40:00` }
  const unknown = { id: 3, date, systolic: 120, diastolic: 80 }
  const { app, load } = await startWith('blood-pressure', [evening, morning, unknown])
  app.person.vitals.bloodPressure = [
    { id: 8, systolic: 131, diastolic: 84, measure_time: `${date} 00:00:00` },
    { id: 7, systolic: 142, diastolic: 91, heart_rate: 76, measure_time: `${date} 00:00:00` },
    { id: 6, systolic: 150, diastolic: 95, measure_time: '2026-03-10 00:00:00' },
  ]
  // Row 8 has no pulse, so the entry keeps its 70, and the row's midnight doesn't replace 21:40.
  // Row 7 supplies the 76 that the morning entry lacks. No row has 120/80, so that entry stays
  // without a server id.
  expect(await load()).toMatchObject([
    { id: 2, _serverId: 8, pulse: 70, createTime: evening.createTime },
    { id: 1, _serverId: 7, pulse: 76 },
    unknown,
    { _serverId: 6, systolic: 150 },
  ])
})

it('gives a weight the body data of its own weighing, however late it was uploaded, and adds the others', async () => {
  const weighed = { id: 1, date, weight: 62.5, createTime: `${date} 07:00:00` }
  const unsent = { id: 2, date, weight: 70 }
  const { app, load } = await startWith('weight', [weighed, unsent])
  app.person.vitals.weight = [
    { id: 8, weight: 64, measure_date: date, created_at: `${date} 20:15:01` },
    { id: 7, weight: 62.5, measure_date: date, created_at: `${date} 12:00:00` },
  ]
  app.person.weighings = [
    { id: 6, weight: 64, measureTime: `${date} 20:15:00`, bodyData: { fatRate: 30 } as BodyData },
    { id: 5, weight: 62.51, measureTime: `${date} 07:00:00`, bodyData: { fatRate: 31.256 } as BodyData },
  ]
  // 62.5 and the scale's 62.51 are 0.01 apart, within the tolerance, and the upload at noon
  // doesn't matter because times aren't compared for weights. The entry without a clock time gets
  // the bare day and comes last.
  expect(await load()).toEqual([
    expect.objectContaining({ id: 'scale_6', date, createTime: `${date} 20:15:01`, weight: 64 }),
    expect.objectContaining({ ...weighed, source: '智能秤', _scaleId: 5, bodyData: { fatRate: 31.256 } }),
    { ...unsent, createTime: date },
  ])
})
