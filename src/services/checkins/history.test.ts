/*
 * Checks what saving and deleting check-ins does to the history, the current values, the basic
 * information and the upload. Every test starts from empty storage with a fixed clock, person o1
 * and owner member 12. Uploads end in the `syncCheckin` mock, so its calls show the path and body
 * that would be sent. They arrive some time after the save, which is why tests read them through
 * `uploads`.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { itemKeys, removeItem } from '@/kit/storage'
import { getBasicInfo, saveHealthRecord, setHealthRecordContext } from '@/utils/healthRecord'
import {
  deleteCheckinRecord,
  getCheckinData,
  getCheckinHistory,
  getTodayCheckin,
  removeCheckinByMatch,
  saveCheckinData,
} from './history'

const syncCheckin = vi.fn<(path: string, body: object) => Promise<unknown>>(async () => ({ code: 0 }))

beforeEach(() => {
  // Only `Date` is faked. Real timers keep running, so delayed uploads and the polling of
  // `vi.waitFor` still work.
  vi.useFakeTimers({ now: new Date('2024-05-01T08:00:00'), toFake: ['Date'] })
  itemKeys().forEach(removeItem)
  syncCheckin.mockClear()
  setHealthRecordContext({ getOpenid: () => 'o1', getOwnerMemberId: () => '12', syncCheckin })
})
afterEach(() => void vi.useRealTimers())

const later = (days: number) => vi.setSystemTime(Date.now() + days * 86_400_000)

/**
 * Retries until the first call has arrived, then returns all calls so far.
 */
const uploads = () => vi.waitFor(() => (expect(syncCheckin).toHaveBeenCalled(), syncCheckin.mock.calls))

describe('a day of water', () => {
  it('adds up amounts and sends the total', async () => {
    saveCheckinData('water', { value: 300 })
    saveCheckinData('water', { value: 200, date: '2024-05-01' })
    expect(getCheckinHistory('water')).toMatchObject([{ value: 500, date: '2024-05-01' }])
    // Two saves lead to one upload, which holds the day's total of 300 + 200 and not the last
    // amount.
    expect((await uploads()).map(([path, body]) => [path, body])).toEqual([
      ['water', { total_ml: 500, record_date: '2024-05-01' }],
    ])
  })

  // Either mark is enough for `isDayTotal`. Without one, 750 and 250 would add up to 1000.
  it.each([{ totalMl: 250 }, { replace: true }])('takes a total as it is: %j', mark => {
    saveCheckinData('water', { value: 750 })
    saveCheckinData('water', { value: 250, ...mark })
    expect(getCheckinHistory('water')).toMatchObject([{ value: 250 }])
  })

  it('starts again on the next day, by the device’s clock', () => {
    vi.setSystemTime(new Date('2024-05-01T23:59:00'))
    saveCheckinData('walk', { value: 5000 })
    vi.setSystemTime(new Date('2024-05-02T00:01:00'))
    expect(getTodayCheckin('walk')).toBeNull()
    saveCheckinData('walk', { value: 10 })
    expect(getCheckinHistory('walk').map(({ date, value }) => [date, value])).toEqual([
      ['2024-05-02', 10],
      ['2024-05-01', 5000],
    ])
  })
})

describe('the history', () => {
  it('keeps several readings a day, with what the caller gave', () => {
    saveCheckinData('bloodPressure', { systolic: 120, id: 7, createTime: 'then' })
    saveCheckinData('bloodPressure', { systolic: 130 })
    // The clock stands at 08:00 local time, so a `createTime` of midnight UTC holds only in a time
    // zone eight hours ahead of UTC.
    expect(getCheckinHistory('bloodPressure')).toMatchObject([
      { systolic: 130, id: expect.stringMatching(/^hid_\d+_\d+$/), createTime: '2024-05-01T00:00:00.000Z' },
      { systolic: 120, id: 7, createTime: 'then' },
    ])
  })

  it('removes what was saved more than 90 days ago, whatever its date', () => {
    saveCheckinData('sleep', { hours: 6 })
    later(1)
    saveCheckinData('sleep', { hours: 7, date: '2020-01-01' })
    expect(getCheckinData('sleep')).toMatchObject({ hours: 7 })
    // The first entry is now 90.5 days old and goes. The second was saved 89.5 days ago and stays,
    // although it is dated 2020.
    later(89.5)
    saveCheckinData('sleep', { hours: 8 })
    expect(getCheckinHistory('sleep').map(({ hours }) => hours)).toEqual([8, 7])
  })

  it('keeps entries from the server by their day', () => {
    const fromServer = (id: number, date: string) => ({ id, date, createTime: date, _serverId: id })
    // 1 February is exactly 90 days before 1 May 2024 and still counts. 31 January is one day too
    // old.
    const sleep = [fromServer(1, '2024-04-30'), fromServer(2, '2024-02-01'), fromServer(3, '2024-01-31')]
    saveHealthRecord({ checkinHistory: { sleep } })
    saveCheckinData('sleep', { hours: 8, id: 4 })
    expect(getCheckinHistory('sleep').map(({ id }) => id)).toEqual([4, 1, 2])
  })

  it('holds 500 entries', () => {
    // Id 0 has the latest `updateTime` and id 499 the earliest. A `createTime` of 0 would make
    // them all expire, so their survival shows that `updateTime` decides their age.
    const poop = Array.from({ length: 500 }, (_, id) => ({
      id,
      date: '2024-05-01',
      createTime: 0,
      updateTime: 9e12 - id,
    }))
    saveHealthRecord({ checkinHistory: { poop } })
    vi.setSystemTime(9e12 + 1)
    // The clock is just past the newest `updateTime`, so this entry comes first and id 499 drops
    // out as the 501st.
    saveCheckinData('poop', { id: 'new' })
    const ids = getCheckinHistory('poop').map(({ id }) => id)
    expect([ids.length, ids[0], ids.at(-1)]).toEqual([500, 'new', 498])
  })
})

describe('upload', () => {
  // An empty remark is left out, but a heart rate of 0 is a value and is sent. A reading without a
  // time gets midnight. `memberId` is sent as a number, and only if it is whole and isn't the
  // owner's 12.
  it.each([
    [
      'bloodPressure',
      { systolic: 120, diastolic: 80, pulse: 72, remark: '', date: '2024-05-01' },
      ['blood-pressure', { systolic: 120, diastolic: 80, heart_rate: 72, measure_time: '2024-05-01 00:00:00' }],
    ],
    [
      'heartRate',
      { value: 0, date: '2024-05-01', time: '2024-05-01 09:05:00' },
      ['heart-rate', { heart_rate: 0, measure_date: '2024-05-01', measure_time: '2024-05-01 09:05:00' }],
    ],
    ['walk', { value: 10, memberId: '17' }, ['exercise', { steps: 10, memberId: 17 }]],
    ['walk', { value: 10, memberId: 12 }, ['exercise', { steps: 10 }]],
    ['walk', { value: 10, memberId: 2.5 }, ['exercise', { steps: 10 }]],
  ] as const)('names the fields of %s %j as the server does', async (kind, data, call) => {
    saveCheckinData(kind, data)
    expect((await uploads())[0]?.slice(0, 2)).toEqual(call)
  })

  // A member id alone doesn't make an entry worth sending. The poop entry gives `uploads` a call
  // to wait for, and uric acid is still kept on the device.
  it('sends neither uric acid nor an empty entry', async () => {
    saveCheckinData('bloodUric', { value: 400 })
    saveCheckinData('weight', { bmi: '', memberId: 17 })
    saveCheckinData('poop', { shapeId: 4 })
    expect((await uploads()).map(([path]) => path)).toEqual(['poop'])
    expect(getCheckinData('bloodUric')).toMatchObject({ value: 400 })
  })
})

describe('weighings', () => {
  // Weighing 1 has a height but an empty `bmi`, 2 has no height, and 3 holds its weight as text.
  // The tests below rely on these gaps.
  beforeEach(() => {
    saveCheckinData('weight', { id: 1, weight: 70, height: '170', waist: '', bmi: '', date: '2024-04-29' })
    saveCheckinData('weight', { id: 2, weight: 70.1, bmi: '24.3', date: '2024-04-30' })
    saveCheckinData('weight', { id: 3, weight: '68', height: 172, bmi: '23.0', date: '2024-05-01' })
  })

  it('update the basic information', () => {
    expect(getBasicInfo()).toEqual({ weight: 68, height: 172, bmi: '23.0' })
  })

  it('of an earlier day leave the person’s weight as it is', () => {
    saveCheckinData('weight', { id: 4, weight: 80, bmi: '27.0', date: '2024-02-01' })
    expect([getBasicInfo(), getCheckinData('weight')]).toMatchObject([{ weight: 68 }, { id: 3 }])
    // The weight falls back to the latest remaining day, 30 April, and not to the 80 that was
    // saved last.
    deleteCheckinRecord('weight', 3)
    expect(getBasicInfo()).toMatchObject({ weight: 70.1 })
  })

  it('are deleted by id, else by day', () => {
    // The text '3' finds the numeric id 3. Because an id matched, the date is ignored and weighing
    // 1 of 29 April stays.
    expect(deleteCheckinRecord('weight', '3', '2024-04-29')).toBe(true)
    // Weighing 2 has no height, so the 172 from the deleted weighing remains.
    expect(getBasicInfo()).toEqual({ weight: 70.1, height: 172, bmi: '24.3' })
    // No entry has this id, so the day decides and weighing 2 goes.
    deleteCheckinRecord('weight', 'srv_2024-04-30', '2024-04-30')
    expect(getCheckinHistory('weight').map(({ id }) => id)).toEqual([1])
    expect(getBasicInfo()).toMatchObject({ weight: 70, height: '170' })
  })

  it('leave nothing behind when all are deleted', () => {
    deleteCheckinRecord('weight', '__all__')
    expect([getCheckinData('weight'), getCheckinHistory('weight')]).toEqual([null, []])
    // Weight and `bmi` go with the last weighing, but the height is kept.
    expect(getBasicInfo()).toEqual({ height: 172 })
  })

  // Numbers match by value with a tiny tolerance: 70.0000001 finds 70, and '70.10' finds 70.1.
  // Every given field has to match, so 70 on 1 May finds nothing. A missing `source` isn't the
  // text 'undefined', while an empty `bmi` matches only the stored empty one. An empty match
  // removes nothing, not everything.
  it.each([
    [{ weight: 70.0000001 }, [3, 2]],
    [{ weight: '70.10' }, [3, 1]],
    [{ weight: 70, date: '2024-05-01' }, [3, 2, 1]],
    [{ source: 'undefined' }, [3, 2, 1]],
    [{ bmi: '' }, [3, 2]],
    [{}, [3, 2, 1]],
  ])('matching %j are removed', (match, left) => {
    expect(removeCheckinByMatch('weight', match)).toBe(3 - left.length)
    expect(getCheckinHistory('weight').map(({ id }) => id)).toEqual(left)
  })
})
