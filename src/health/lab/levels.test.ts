/*
 * Checks the status texts for single metrics and for blood pressure, mostly at the limits, where
 * swapping `below` and `upTo` would show.
 */
import { expect, it } from 'vitest'
import { labBpStatus, labLiveStatus } from './levels'

// `weight` has no bands, and the last row holds texts that aren't numbers yet.
it.each([
  ['tc', ['5.19', '5.2', '6.2'], ['正常', '边缘升高', '升高']],
  ['tg', ['1.69', '1.7', '2.3'], ['正常', '边缘升高', '升高']],
  ['hdl', ['1', '1.01'], ['偏低', '正常']],
  ['ldl', ['3.39', '3.4', '4.1'], ['正常', '边缘升高', '升高']],
  ['glu', ['3.8', '3.9', '6.1', '7'], ['偏低', '正常', '空腹血糖受损', '升高']],
  ['ua', ['419', '420', '480'], ['正常', '临界升高', '升高']],
  ['hr', ['59', '60', '100', '101'], ['偏慢', '正常', '正常', '偏快']],
  ['bmi', ['18.4', '18.5', '24', '28'], ['偏瘦', '正常', '超重', '肥胖']],
  ['weight', ['60'], ['']],
  ['tc', ['', '.', 'abc'], ['', '', '']],
])('judges %s while it is typed', (key, typed, statuses) => {
  expect(typed.map(text => labLiveStatus(key, text))).toEqual(statuses)
})

// 150/55 is both high and low. The high step comes first and wins.
it.each([
  ['180', '80', '明显升高'],
  ['150', '55', '偏高'],
  ['135', '88', '正常'],
  ['89', '70', '偏低'],
  ['120', '', ''],
])('judges a blood pressure of %s/%s', (systolic, diastolic, status) => {
  expect(labBpStatus(systolic, diastolic)).toBe(status)
})
