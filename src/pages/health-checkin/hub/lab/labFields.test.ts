import { expect, it } from 'vitest'
import type { LabMetric } from '@/services/labReports'
import { labBpStatus, labLiveStatus, toLabField, valuesOf } from './labFields'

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

it.each([
  ['180', '80', '明显升高'],
  ['150', '55', '偏高'],
  ['135', '88', '正常'],
  ['89', '70', '偏低'],
  ['120', '', ''],
])('judges a blood pressure of %s/%s', (systolic, diastolic, status) => {
  expect(labBpStatus(systolic, diastolic)).toBe(status)
})

it.each<[LabMetric['value'], string, object]>([
  ['145/92', '偏高', { bp: { systolic: 145, diastolic: 92 } }],
  [{ systolic: 118, diastolic: 76 }, '正常', { bp: { systolic: 118, diastolic: 76 } }],
  [{ systolic: 120 }, '', {}],
  ['80/90', '偏高', {}],
  [null, '', {}],
])('takes a blood pressure read as %j only when it is whole', (value, liveStatus, values) => {
  const field = toLabField({ key: 'bp', value })
  expect(field.liveStatus).toBe(liveStatus)
  expect(valuesOf([field])).toEqual(values)
})
