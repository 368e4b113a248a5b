import { expect, it } from 'vitest'
import { writeItem } from '@/kit/storage'
import { readCheckinList, readDay, writeCheckinList, writeDay } from './checkinLists'
import { setHealthRecordContext } from './healthRecord'

it('keeps each person’s lists and days under their own keys', () => {
  setHealthRecordContext({ getOpenid: () => 'o1' })
  writeCheckinList('sleep', [{ date: '2024-05-01', hours: 7 }])
  writeDay('water', { date: '2024-05-01', records: [], totalMl: 250, totalCups: 1 })
  setHealthRecordContext({})
  expect([readCheckinList('sleep'), readDay('water', '2024-05-01')]).toEqual([[], null])
  setHealthRecordContext({ getOpenid: () => 'o1' })
  expect(readCheckinList('sleep')).toEqual([{ date: '2024-05-01', hours: 7 }])
  expect(readDay('water', '2024-05-01')?.totalMl).toBe(250)
})

it('reads past broken values', () => {
  setHealthRecordContext({})
  writeItem('health_checkin_guest_diet', [null, 'rice', { date: '2024-05-01' }])
  writeItem('water_guest_2024-05-01', { records: '[]', totalMl: '500' })
  writeItem('werun_guest_2024-05-01', { stepInfo: { step: 3000 } })
  expect(readCheckinList('diet')).toEqual([{ date: '2024-05-01' }])
  expect(readDay('water', '2024-05-01')).toEqual({ date: '2024-05-01', records: [], totalMl: 500, totalCups: 0 })
  expect(readDay('werun', '2024-05-01')?.steps).toBe(3000)
})
