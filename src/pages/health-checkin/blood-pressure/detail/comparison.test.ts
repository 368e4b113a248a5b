/*
 * Checks how today's pressure is set against the period before: the date ranges, the changes with
 * their levels, and the note that explains why no change is shown.
 */
import { expect, it } from 'vitest'
import { comparePressure } from './comparison'

const today = '2026-03-31'
const reading = (date: string, systolic: number, diastolic: number) => ({ date, systolic, diastolic })

// Of today's two readings the first counts: 126 - 115 = 11 and 75 - 80 = -5. The compared reading
// lies on the first day of the earlier range, which must still be included.
it.each([
  ['day', '2026-03-31', '2026-03-30'],
  ['week', '2026-03-30 至 2026-04-05', '2026-03-23 至 2026-03-29'],
  ['month', '2026-03-01 至 2026-03-31', '2026-02-01 至 2026-02-28'],
  ['year', '2026-01-01 至 2026-12-31', '2025-01-01 至 2025-12-31'],
] as const)('compares today with the first day of the %s before', (period, selected, compared) => {
  const readings = [reading(today, 126, 75), reading(today, 130, 85), reading(compared.slice(0, 10), 115, 80)]
  expect(comparePressure(readings, period, today)).toMatchObject({
    selectDateRangeText: selected,
    compareDateRangeText: compared,
    values: [126, 75],
    changes: [
      { text: '+11', level: 'danger', percent: 5 },
      { text: '-5', level: 'normal' },
    ],
  })
})

// Equal readings show "--" just like missing ones, so the note has to tell them apart.
it.each([
  [[reading('2026-03-30', 120, 80)], '今天还没有测量'],
  [[reading(today, 120, 80)], '2026-03-30 没有测量记录'],
  [[reading(today, 120, 80), reading('2026-03-30', 120, 80)], '今天与 2026-03-30（120/80）相比'],
])('tells why it shows no change (%#)', (readings, reason) => {
  const { changes, note } = comparePressure(readings, 'day', today)
  expect(changes.map(({ text }) => text)).toEqual(['--', '--'])
  expect(note).toContain(reason)
})

// The fall from 80 to 75 above is graded normal, but a fall to 80/62 must give info for both
// values.
it('does not show a fall to a low pressure as good news', () => {
  const { changes } = comparePressure([reading(today, 80, 62), reading('2026-03-30', 120, 80)], 'day', today)
  expect(changes.map(({ level }) => level)).toEqual(['info', 'info'])
})
