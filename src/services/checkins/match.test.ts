/*
 * Checks which pairs matchCheckins takes for one check-in. The first table sets one entry against
 * one row and varies id, values, day or time; the second lets two equal readings of a day compete
 * for the rows.
 */
import { expect, it } from 'vitest'
import type { ListKind } from './kinds'
import { matchCheckins } from './match'
import type { ListEntries } from './types'

const date = '2026-03-12'
const at = (clock: string) => `${date} ${clock}:00`

type Entry = Partial<ListEntries[ListKind]>
const pressure = { systolic: 115, diastolic: 75, pulse: 60 }
const workout = { sportName: '快走', duration: 30, calorie: 180 }

// A shared server id outweighs the values, so systolic 150 still matches. A pulse of 0 counts as a
// value and differs from 60, while an undefined one isn't compared. 5.65 equals 5.7 once rounded,
// but 70.54 and a scale's 70.5 must be less than 0.011 apart.
it.each<[string, ListKind, Entry, Entry, boolean]>([
  ['equal values', 'blood-pressure', pressure, pressure, true],
  ['another pulse', 'blood-pressure', pressure, { ...pressure, pulse: 90 }, false],
  ['a pulse on the server alone', 'blood-pressure', { ...pressure, pulse: 0 }, pressure, false],
  ['a value that the row lacks', 'blood-pressure', pressure, { ...pressure, pulse: undefined }, true],
  ['another day', 'blood-pressure', pressure, { ...pressure, date: '2026-03-11' }, false],
  ['another server id', 'blood-pressure', { ...pressure, _serverId: 6 }, pressure, false],
  ['the same server id as text', 'blood-pressure', { ...pressure, _serverId: '7' }, { systolic: 150 }, true],
  ['no value in common', 'blood-pressure', {}, pressure, false],
  ['another period', 'blood-sugar', { value: 6, period: '空腹' }, { value: 6, period: '餐后' }, false],
  ['a value that the server has rounded', 'blood-sugar', { value: 5.65 }, { value: 5.7 }, true],
  ['lipids that are a little lower', 'blood-lipid', { totalCholesterol: 5.22 }, { totalCholesterol: 5.18 }, false],
  ['a scale’s weighing nearby', 'weight', { weight: 70.54 }, { weight: 70.5, _scaleId: 1 }, false],
  [
    'a time of its own',
    'blood-pressure',
    pressure,
    { ...pressure, createTime: at('20:00'), uploadTime: at('20:00') },
    false,
  ],
  ['the next decimal', 'blood-sugar', { value: 5.6 }, { value: 5.7 }, false],
  [
    'other lipids beside the total',
    'blood-lipid',
    { totalCholesterol: 5, ldl: 3 },
    { totalCholesterol: 5, ldl: 4 },
    false,
  ],
  [
    'a workout uploaded hours later',
    'sport',
    workout,
    { ...workout, createTime: at('21:00'), uploadTime: at('21:00') },
    true,
  ],
])('an entry and a row with %s (%s)', (_what, list, entry, row, isSame) => {
  const local = { date, createTime: at('07:20'), ...entry }
  // Midnight has to count as an unknown time here: taken literally it is over seven hours from
  // 07:20, and even equal values would fail the five-minute limit.
  const server = { _serverId: 7, date, createTime: at('00:00'), ...row }
  expect(matchCheckins(list, [local], [server]).has(local)).toBe(isSame)
})

// The older entry chooses first. In the night, 07:20 takes row 7 of 23:00, nearer by a minute than
// row 8, which is left for 21:40. A single row of 21:00 also goes to 07:20, although 21:40 is
// nearer.
it.each([
  ['both were uploaded at once', ['21:40', '07:20'], [8, 7]],
  ['both were uploaded in the night', ['23:01', '23:00'], [8, 7]],
  ['the first was uploaded late and the second not yet', ['21:00'], [undefined, 8]],
])('gives two equal readings of a day a row each, when %s', (_when, uploads, ids) => {
  const entries = ['21:40', '07:20'].map(clock => ({ ...pressure, date, createTime: at(clock) }))
  const rows = uploads.map((clock, index) => ({ ...pressure, date, _serverId: 8 - index, uploadTime: at(clock) }))
  const matches = matchCheckins('blood-pressure', entries, rows)
  expect(entries.map(entry => matches.get(entry)?._serverId)).toEqual(ids)
})
