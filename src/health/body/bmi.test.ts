/*
 * Pins the limits of the height, weight, BMI and jin checks, mostly with values on or right beside
 * a threshold.
 */
import { expect, it } from 'vitest'
import {
  calcBmi,
  getBmiCategoryText,
  isPlausibleWeight,
  looksLikeJin,
  normalizeHeightCm,
  normalizeWeightKg,
} from './bmi'

// The range is checked before rounding: 250.04 is refused though it would round to 250, while
// 249.96 passes and becomes 250. 2.6 is too large for metres, so it counts as centimetres and is
// too small.
it.each([
  ['1.75', 175],
  [2.5, 250],
  [2.6, null],
  [250.04, null],
  [249.96, 250],
  ['', null],
  [[170], null],
])('takes the height %j as %j cm', (height, cm) => {
  expect(normalizeHeightCm(height)).toBe(cm)
})

it.each([
  [19.99, null],
  [20, 20],
  ['65.25', 65.3],
  [300.1, null],
  [null, null],
])('takes the weight %j as %j kg', (weight, kg) => {
  expect(normalizeWeightKg(weight)).toBe(kg)
})

it.each([
  [170, 65, { bmi: 22.5, rawBmi: 22.5, valid: true, suspectJin: false }],
  [170, 130, { bmi: 45, rawBmi: 45, valid: true, suspectJin: true }],
  [100, 70, { bmi: null, rawBmi: 70, valid: false }],
  [170, null, { bmi: null, rawBmi: null, valid: false, heightCm: 170, weightKg: null, suspectJin: false }],
])('computes the BMI of %j cm and %j kg', (height, weight, result) => {
  expect(calcBmi(height, weight)).toMatchObject(result)
})

it('suspects jin only when half the weight is plausible', () => {
  // Half of 300 kg still gives a BMI of 66.7 at 150 cm, so jin wouldn't explain it.
  expect(looksLikeJin(150, 300)).toBe(false)
  expect(looksLikeJin(170, 60)).toBe(false)
})

it('starts each category at its lower limit', () => {
  expect([0, 18.4, 18.5, 24, 28].map(getBmiCategoryText)).toEqual(['--', '偏瘦', '正常', '超重', '肥胖'])
})

// Without a height the BMI isn't checked, just the range of 30 to 300 kg. 80 kg at 120 cm is a BMI
// of 55.6, over the limit of 55.
it.each([
  [25, 0, false],
  [30, 0, true],
  [300, 0, true],
  [301, 0, false],
  [80, 120, false],
  [80, 170, true],
  [30, 175, false],
  [NaN, 170, false],
])('a weight of %d kg at %d cm is plausible: %s', (weight, height, plausible) => {
  expect(isPlausibleWeight(weight, height)).toBe(plausible)
})
