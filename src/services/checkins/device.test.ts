/*
 * Checks how stored lists and days are keyed by person and repaired when read. Raw values go in
 * through `writeItem` where the typed writers wouldn't allow their shape, and come back through
 * `readList` and `readDay`.
 */
import { expect, it } from 'vitest'
import { writeItem } from '@/kit/storage'
import { setHealthRecordContext } from '@/utils/healthRecord'
import { readDay, readList, writeDay, writeList } from './device'

it('keeps each person’s lists and days under their own keys', () => {
  setHealthRecordContext({ getOpenid: () => 'o1' })
  const night = { id: 1, date: '2024-05-01', hours: 7 }
  writeList('sleep', [night])
  writeDay('water', { date: '2024-05-01', records: [], totalMl: 250, totalCups: 1 })
  // Without `getOpenid` the keys belong to a guest, so o1's entries are out of reach but not lost.
  setHealthRecordContext({})
  expect([readList('sleep'), readDay('water', '2024-05-01')]).toEqual([[], null])
  setHealthRecordContext({ getOpenid: () => 'o1' })
  expect(readList('sleep')).toEqual([night])
  expect(readDay('water', '2024-05-01')?.totalMl).toBe(250)
})

it('skips malformed values', () => {
  setHealthRecordContext({})
  // Only the object survives. It has neither `time` nor `createTime`, so its id is made from its
  // date.
  writeItem('health_checkin_guest_diet', [null, 'rice', { date: '2024-05-01' }])
  writeItem('water_guest_2024-05-01', { records: '[]', totalMl: '500' })
  // Without `steps` the count comes from `stepInfo.step`.
  writeItem('werun_guest_2024-05-01', { stepInfo: { step: 3000 } })
  expect(readList('diet')).toEqual([{ id: 'noted_2024-05-01', date: '2024-05-01' }])
  expect(readDay('water', '2024-05-01')).toEqual({ date: '2024-05-01', records: [], totalMl: 500, totalCups: 0 })
  expect(readDay('werun', '2024-05-01')?.steps).toBe(3000)
})

it('reads the colours of the stool page in the numbers of the hub, once', () => {
  setHealthRecordContext({})
  const red = { id: 1, date: '2024-05-01', typeId: 4, colorId: 5, colorNormal: false }
  writeItem('health_checkin_guest_poop', [red])
  const read = readList('poop')
  expect(read[0]?.colorId).toBe(8)
  // Reading turned page colour 5 into 8 and cleared `colorNormal`. If that mark were stored again,
  // 8 would be mapped a second time and become undefined.
  writeList('poop', read)
  expect(readList('poop')[0]?.colorId).toBe(8)
})
