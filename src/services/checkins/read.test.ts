import { expect, it, vi } from 'vitest'
import { newcomer } from '../../../server/people'
import { startApp } from '../../../tests/app'
import type { ListEntries, ListKind } from '.'

const date = '2026-03-12'

/** A device that has these entries, once the sync of its start is over. */
async function startWith<List extends ListKind>(list: List, entries: ListEntries[List][]) {
  const app = await startApp('/pages/index/index', { person: newcomer, clock: `${date} 22:00` })
  await app.pass(1000)
  await app.store(`health_checkin_${app.person.openid}_${list}`, entries)
  const { readCheckins, syncCheckins, withServerRows } = await import('.')
  return {
    app,
    read: () => readCheckins(list),
    load: () => syncCheckins(list).then(server => withServerRows(list, readCheckins(list), server)),
  }
}

it('gives every entry an id, a plain day and a local time, newest first', async () => {
  const { read } = await startWith('sleep', [
    { date: `${date}T00:00:00` },
    { id: 1, date, createTime: '2026-03-11T23:30:00.000Z' },
    { id: 2, date, createTime: Date.parse('2026-03-12T09:00:00') },
  ])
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
  expect(await load()).toMatchObject([
    { id: 2, _serverId: 8, pulse: 70, createTime: evening.createTime },
    { id: 1, _serverId: 7, pulse: 76 },
    unknown,
    { _serverId: 6, systolic: 150 },
  ])
})

it('gives a weight only the body data of a weighing with the same weight, and adds the other weighings', async () => {
  const typed = { id: 1, date, weight: 62.5 }
  const other = { id: 2, date, weight: 70, _serverId: 9 }
  const { app, load } = await startWith('weight', [typed, other])
  const list = [
    { id: 6, weight: 64, measureTime: `${date} 20:15:00`, bodyData: { fatRate: 30 } },
    { id: 5, weight: 62.51, measureTime: `${date} 07:00:00`, bodyData: { fatRate: 31.256 } },
  ]
  vi.spyOn(app.backEnd.app, 'fetch').mockResolvedValueOnce(Response.json({ code: 0, data: { list } }))
  expect(await load()).toEqual([
    expect.objectContaining({ id: 'scale_6', date, createTime: `${date} 20:15:00`, weight: 64 }),
    expect.objectContaining({ ...typed, source: 'scale', _scaleId: 5, bodyData: { fatRate: 31.256 } }),
    { ...other, createTime: date },
  ])
})
