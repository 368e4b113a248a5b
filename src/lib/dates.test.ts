/*
 * Checks how texts and numbers become dates, and dates local texts. The expected values hold only
 * where local time is UTC+8: 09:05:07 without an offset must become 01:05:07Z. Tests that depend
 * on the present moment set a fake clock, and the hook after each test restores the real one.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { localDateTimeText, parseDate, toDateText, toDateTimeText, todayText, toTimeText, yearsSince } from './dates'

afterEach(() => void vi.useRealTimers())

describe('parseDate', () => {
  // Ten digits are taken as milliseconds just like thirteen, so 1714525507 lands in January 1970.
  it.each([
    ['2024-05-01 09:05:07', '2024-05-01T01:05:07.000Z'],
    ['2024-05-01T09:05', '2024-05-01T01:05:00.000Z'],
    ['2024-05-01', '2024-05-01T00:00:00.000Z'],
    ['2024-05-01T09:05:07+02:00', '2024-05-01T07:05:07.000Z'],
    ['2024-05-01T01:05:07Z09:05:07', '2024-05-01T01:05:07.000Z'],
    ['2024/5/1 09:05:07', '2024-05-01T01:05:07.000Z'],
    ['测于 2024-05-01 09:0507 左右', '2024-05-01T01:05:07.000Z'],
    ['1714525507000', '2024-05-01T01:05:07.000Z'],
    ['1714525507', '1970-01-20T20:15:25.507Z'],
    [1714525507000, '2024-05-01T01:05:07.000Z'],
  ])('reads %j', (value, time) => {
    expect(parseDate(value)?.toISOString()).toBe(time)
  })

  // Month 13 matches the patterns of both text readers, so it takes their check for an invalid
  // date to give null.
  it.each([null, undefined, '', 0, '第 5 天', 'day 5', '2024-13-45 25:61:00', Number.NaN, new Date('')])(
    'finds no date in %j',
    value => expect(parseDate(value)).toBeNull(),
  )
})

it('formats dates in local time and returns unreadable text unchanged', () => {
  expect(toDateTimeText('2024-04-30T16:05:00Z')).toBe('2024-05-01 00:05')
  expect(toDateText('2024-04-30T16:05:00Z')).toBe('2024-05-01')
  expect(toTimeText('2024-04-30T16:05:00Z')).toBe('00:05')
  expect([toDateTimeText('昨天早上'), toDateTimeText(null), toTimeText(null)]).toEqual(['昨天早上', '', '--:--'])
})

it('uses the device’s time zone, not UTC', () => {
  vi.useFakeTimers({ now: new Date('2024-04-30T16:05:09Z') })
  expect(todayText()).toBe('2024-05-01')
  expect(localDateTimeText()).toBe('2024-05-01 00:05:09')
})

// November has no 31st: 2000-11-31 runs over to 1 December, which has passed by 30 December, hence
// 24.
it('counts a year only once the birthday has come', () => {
  vi.useFakeTimers({ now: new Date('2024-12-30T12:00:00') })
  expect(['2000-12-31', '2000-12-30', '2000-11-31', 'unknown'].map(yearsSince)).toEqual([23, 24, 24, null])
})
