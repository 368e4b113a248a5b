/*
 * Checks that check-in lists and day records go to storage and come back whole, per person and in
 * spite of damaged values. The health record context is shared by the whole module, so each test
 * sets it before it touches storage. An empty context stands for the openid guest, which is why
 * the hand-written keys below contain that word.
 */
import { expect, it } from 'vitest'
import { writeItem } from '@/kit/storage'
import { readCheckinList, readDay, writeCheckinList, writeDay } from './checkinLists'
import { setHealthRecordContext } from './healthRecord'

it('keeps each person’s lists and days under their own keys', () => {
  setHealthRecordContext({ getOpenid: () => 'o1' })
  const night = { id: 1, date: '2024-05-01', hours: 7 }
  writeCheckinList('sleep', [night])
  writeDay('water', { date: '2024-05-01', records: [], totalMl: 250, totalCups: 1 })
  // With no callbacks the openid falls back to guest, whose keys hold neither the list nor the
  // day.
  setHealthRecordContext({})
  expect([readCheckinList('sleep'), readDay('water', '2024-05-01')]).toEqual([[], null])
  setHealthRecordContext({ getOpenid: () => 'o1' })
  expect(readCheckinList('sleep')).toEqual([night])
  expect(readDay('water', '2024-05-01')?.totalMl).toBe(250)
})

it('reads past broken values', () => {
  setHealthRecordContext({})
  // Null and the bare text are no objects and drop out. The last entry has neither id, time nor
  // createTime, so its id is built from the date.
  writeItem('health_checkin_guest_diet', [null, 'rice', { date: '2024-05-01' }])
  writeItem('water_guest_2024-05-01', { records: '[]', totalMl: '500' })
  // Without a steps field the count comes from stepInfo.
  writeItem('werun_guest_2024-05-01', { stepInfo: { step: 3000 } })
  expect(readCheckinList('diet')).toEqual([{ id: 'noted_2024-05-01', date: '2024-05-01' }])
  expect(readDay('water', '2024-05-01')).toEqual({ date: '2024-05-01', records: [], totalMl: 500, totalCups: 0 })
  expect(readDay('werun', '2024-05-01')?.steps).toBe(3000)
})

it('reads the colours of the stool page in the numbers of the hub, once', () => {
  setHealthRecordContext({})
  // Having colorNormal at all marks an entry as numbered by the stool page. Its colour 5 is the
  // fifth in the hub's table, which is 8.
  const red = { id: 1, date: '2024-05-01', typeId: 4, colorId: 5, colorNormal: false }
  writeItem('health_checkin_guest_poop', [red])
  const read = readCheckinList('poop')
  expect(read[0]?.colorId).toBe(8)
  // Reading has cleared colorNormal, so the stored 8 is not converted a second time; the table has
  // no eighth place.
  writeCheckinList('poop', read)
  expect(readCheckinList('poop')[0]?.colorId).toBe(8)
})
