/*
 * Tests how body measurements are read, rounded and classified, and the question about a weight
 * that may have been entered in jin, which is half a kilogram. The dialog tests play the user:
 * they take the question from the shared queue and settle it.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { questions, refuseQuestions } from '@/kit/overlay'
import {
  calcBmi,
  confirmWeightUnit,
  formatFixed2,
  getBmiCategoryText,
  looksLikeJin,
  normalizeHeightCm,
  normalizeWeightKg,
  toNumberOrNull,
} from './body'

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

// Here too the limit comes before rounding, so 19.99 doesn't become 20.
it.each([
  [19.99, null],
  [20, 20],
  ['65.25', 65.3],
  [300.1, null],
  [null, null],
])('takes the weight %j as %j kg', (weight, kg) => {
  expect(normalizeWeightKg(weight)).toBe(kg)
})

// 65 / 1.7² is 22.49, rounded to 22.5. An unbelievable result such as 70 is withheld from `bmi`
// but stays in `rawBmi`.
it.each([
  [170, 65, { bmi: 22.5, rawBmi: 22.5, valid: true, suspectJin: false }],
  [170, 130, { bmi: 45, rawBmi: 45, valid: true, suspectJin: true }],
  [100, 70, { bmi: null, rawBmi: 70, valid: false }],
  [170, null, { bmi: null, rawBmi: null, valid: false, heightCm: 170, weightKg: null, suspectJin: false }],
])('computes the BMI of %j cm and %j kg', (height, weight, result) => {
  expect(calcBmi(height, weight)).toMatchObject(result)
})

// At 150 cm, 300 kg gives a BMI of 133, and half of it still 67, so jin wouldn't explain it. At
// 170 cm, 60 kg is believable as it stands.
it('suspects jin only when half the weight is believable', () => {
  expect(looksLikeJin(150, 300)).toBe(false)
  expect(looksLikeJin(170, 60)).toBe(false)
})

it('names the classes from their lower limits', () => {
  expect([0, 18.4, 18.5, 24, 28].map(getBmiCategoryText)).toEqual(['--', '偏瘦', '正常', '超重', '肥胖'])
})

it('tells numbers from what only converts to one', () => {
  expect([' 7 ', 0, '', ' ', null, true, [7], Infinity, '7kg'].map(toNumberOrNull)).toEqual([
    7,
    0,
    ...Array.from({ length: 7 }, () => null),
  ])
  expect([65, '65.256', null].map(formatFixed2)).toEqual(['65.00', '65.26', ''])
})

describe('confirmWeightUnit', () => {
  // The queue is shared, so a question left by a failed test would be answered in the next one.
  afterEach(refuseQuestions)

  // Call this after `confirmWeightUnit` and before awaiting its result, which stays pending until
  // the question is settled.
  function answer(choice: 'confirm' | 'cancel') {
    const question = questions.shift()
    if (question?.kind !== 'dialog') throw new Error('no dialog')
    question.settle({ answer: choice, text: '' })
    return question.options
  }

  it('asks nothing about a believable weight', async () => {
    expect(await confirmWeightUnit(170, 65.25)).toEqual({ weightKg: 65.3, cancelled: false, suspected: false })
  })

  // Declining keeps the 130 kg as typed and doesn't count as cancelled.
  it.each([
    ['confirm', 65, true],
    ['cancel', 130, false],
  ] as const)('takes %s for %j kg', async (choice, weightKg, converted) => {
    const result = confirmWeightUnit(170, 130)
    expect(answer(choice).text).toBe(
      '您输入的体重为 130kg，按身高 170cm 计算 BMI 约 45，疑似把「斤」当成了 kg。\n是否按 130 斤 = 65kg 保存？',
    )
    expect(await result).toEqual({ weightKg, cancelled: false, suspected: true, converted })
  })

  // Without an answer the weight must not be halved.
  it('keeps the kilograms when the question cannot be shown', async () => {
    vi.spyOn(console, 'warn').mockReturnValue()
    const result = confirmWeightUnit(170, 130)
    refuseQuestions()
    expect(await result).toMatchObject({ weightKg: 130, converted: false })
  })
})
