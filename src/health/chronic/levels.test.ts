/*
 * Checks the badges for blood pressure, sugar and lipids by their labels, mostly at the values
 * where one level gives way to the next. The pressure rows also show that one of the two numbers
 * can decide alone: 150/110 is grade 3 because of its diastolic value.
 */
import { expect, it } from 'vitest'
import { lipidBadge, pressureBadge, sugarBadge } from './levels'

it.each([
  [119, 79, '正常'],
  [120, 70, '正常高值'],
  [110, 80, '正常高值'],
  [139, 89, '正常高值'],
  [140, 55, '高血压1级'],
  [160, 80, '高血压2级'],
  [150, 110, '高血压3级'],
  [90, 60, '正常'],
  [89, 60, '偏低'],
  [50, 30, '偏低'],
])('a pressure of %d/%d is %s', (systolic, diastolic, label) => {
  expect(pressureBadge({ systolic, diastolic }).label).toBe(label)
})

it.each([
  [3.8, '低血糖'],
  [3.9, '正常'],
  [7, '糖耐量异常'],
  [11.1, '血糖偏高'],
  [16.7, '严重高血糖'],
  [0, undefined],
  [undefined, undefined],
])('a sugar of %s is %s', (value, label) => {
  // The `?.` lets a row expect undefined where no badge is given, as for a sugar of 0.
  expect(sugarBadge(value)?.label).toBe(label)
})

it.each([
  [{ totalCholesterol: 5.1, ldl: 3.3, triglyceride: 1.6, hdl: 0.8 }, '正常'],
  [{ triglyceride: 1.7 }, '边缘升高'],
  [{ totalCholesterol: 5.2, ldl: 4.1 }, '血脂异常'],
  [{ hdl: 1.2 }, '正常'],
  [{ hdl: 0.6 }, undefined],
  [{ totalCholesterol: 0 }, undefined],
])('the lipids %o are %s', (test, label) => {
  expect(lipidBadge(test)?.label).toBe(label)
})
