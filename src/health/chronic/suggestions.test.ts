/*
 * Checks which verdicts the suggestions for pressure, sugar and lipids contain, and in which
 * order. The advice after the first comma and the closing line are left out of the comparison, so
 * they can be reworded without touching the tables.
 */
import { expect, it } from 'vitest'
import { lipidSuggestions, pressureSuggestions, sugarSuggestions } from './suggestions'

/** The lines before the closing one, each up to its first comma. */
const verdicts = (lines: string[]) => lines.slice(0, -1).map(line => line.split('，')[0])

it.each([
  [118, 76, 7, 118, 76, ['血压控制良好']],
  [139, 90, 7, 118, 76, []],
  [140, 85, 6, 118, 76, ['血压达标率偏低', '近期平均血压偏高']],
  [118, 76, 9, 160, 90, []],
  [118, 76, 9, 85, 55, []],
])(
  'a mean of %d/%d with %d of 10 normal, latest %d/%d',
  (avgSystolic, avgDiastolic, normalCount, systolic, diastolic, expected) => {
    const stats = { avgSystolic, avgDiastolic, normalCount, totalCount: 10 }
    expect(verdicts(pressureSuggestions(stats, { systolic, diastolic }))).toEqual(expected)
  },
)

// Seven 6s followed by a 30 are still praised because the eighth reading is left out; with it the
// mean would be 9. The means of 3, 6, 6 and of 12, 4, 4 are below 7, but the newest reading bars
// the praise.
it.each([
  [[6.9, 7.1, 7], ['近期平均血糖偏高']],
  [[3.9, 3.7], ['出现过低血糖']],
  [[6, 3, 6], ['血糖控制良好']],
  [[6, 6, 6, 6, 6, 6, 6, 30], ['血糖控制良好']],
  [[3, 6, 6], []],
  [[12, 4, 4], []],
  [[undefined, 5], []],
  [[undefined], []],
])('the sugars %j, newest first', (values, expected) => {
  expect(verdicts(sugarSuggestions(values.map(value => ({ value }))))).toEqual(expected)
})

it.each([
  [{ ldl: 4.1 }, ['血脂偏高']],
  [{ triglyceride: 1.7 }, ['血脂边缘升高']],
  [{ totalCholesterol: 4.5 }, ['血脂控制良好']],
  [{ totalCholesterol: 4.5, hdl: 0.8 }, []],
  [{}, []],
])('the lipids %o', (test, expected) => {
  expect(verdicts(lipidSuggestions(test))).toEqual(expected)
})
