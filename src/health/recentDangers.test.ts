/*
 * Checks which readings recentDangers reports when today is 2026-03-12. The pressure cases vary
 * the day and the time of saving, to show which reading counts as the latest; the sugar cases vary
 * the value and the period. dangersOf shortens each result to its value and level.
 */
import { expect, it } from 'vitest'
import { recentDangers } from './recentDangers'
import type { CheckinEntry, HealthRecord } from './record'

const dangersOf = (record: HealthRecord) =>
  recentDangers(record, '2026-03-12').map(({ value, level }) => `${value} ${level}`)

/** Days and times are in March 2026: `saved` is like "11 20:00". */
const pressure = (systolic: number, day: string, saved = `${day} 08:00`): CheckinEntry => ({
  id: 1,
  systolic,
  diastolic: 78,
  date: `2026-03-${day}`,
  createTime: `2026-03-${saved}:00`,
})

// The 5th is exactly seven days before the 12th and still counts; the 4th does not. An entry saved
// on a later day, or at 00:00, has no known time, so it can't rule out a dangerous reading of its
// day, nor be ruled out by a normal one.
it.each([
  ['grade 2', [pressure(160, '12')], true],
  ['grade 1', [pressure(159, '12')], false],
  ['seven days old', [pressure(160, '05')], true],
  ['eight days old', [pressure(160, '04')], false],
  ['followed by a normal one the next day', [pressure(160, '10'), pressure(115, '11')], false],
  ['followed by a normal one the same day', [pressure(160, '11'), pressure(115, '11', '11 08:20')], false],
  ['after a normal one the same day', [pressure(115, '11'), pressure(160, '11', '11 08:20')], true],
  ['an earlier day entered later', [pressure(115, '09', '12 07:00'), pressure(160, '11')], true],
  ['the same day entered later', [pressure(115, '11', '12 07:00'), pressure(160, '11')], true],
  ['from the server without a time', [pressure(115, '11'), pressure(160, '11', '11 00:00')], true],
])('a pressure: %s', (_case, bloodPressure, isShown) => {
  expect(dangersOf({ checkinHistory: { bloodPressure } })).toEqual(isShown ? ['160/78 mmHg 2级高血压'] : [])
})

// 7 is high when fasting, but after a meal high starts at 11.1. A 0 means a missing value, so it
// must not be reported as low.
it.each([
  [7, 'fasting', ['7 mmol/L 高血糖']],
  [7, '餐后', []],
  [3.8, '餐后', ['3.8 mmol/L 低血糖']],
  [0, '空腹', []],
])('a sugar of %d (%s) that is only the archive’s current value', (value, period, dangers) => {
  // The cast is needed because the entry lacks the id and the creation time.
  const bloodSugar = { value, period, date: '2026-03-11' } as unknown as CheckinEntry
  expect(dangersOf({ checkinData: { bloodSugar } })).toEqual(dangers)
})
