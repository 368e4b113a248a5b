/*
 * Pins down the figures and texts of `analyzeWeight`, using a man and a woman as base cases.
 * Besides typical results it covers rounding, missing data, impossible measurements and the order
 * of the suggestions.
 */
import { expect, it } from 'vitest'
import { analyzeWeight } from './analysis'

const man = { age: 40, gender: '男', hasHypertension: false, hasDiabetes: false, hasHyperlipidemia: false }
const woman = { ...man, age: 30, gender: '女' }

it('analyses a man who is overweight', () => {
  // The ideal weight matches a BMI of 22: 22 × 1.7² = 63.58. The range matches 18.5 to 23.9.
  expect(analyzeWeight(80, 170, man)).toMatchObject({
    idealWeight: { bmi: 63.6, range: '53.5 - 69.1 kg' },
    bodyFat: { estimate: 26.2, level: '过高' },
    bmr: 1668,
    tdee: 2294,
    weightGoal: { needToLose: 16.4, needToGain: 0, estimatedTime: '约22周（健康减重速度）' },
    warning: '⚠️ 您的体重偏重，建议适当控制',
    suggestions: expect.arrayContaining(['控制饮食，每日热量摄入控制在2065千卡左右']),
  })
})

it('analyses a woman of normal weight', () => {
  expect(analyzeWeight(50, 160, woman)).toMatchObject({
    idealWeight: { bmi: 56.3, range: '47.4 - 61.2 kg' },
    bodyFat: { estimate: 24.9, level: '正常' },
    bmr: 1189,
    tdee: 1635,
    weightGoal: { needToLose: 0, needToGain: 6.3, estimatedTime: '约13周（健康增重速度）' },
    warning: '',
  })
})

it('judges the body fat before it is rounded', () => {
  // The numbers fit 1.2 × BMI + 0.23 × age - 16.2, here about 19.97. It is shown as 20 but judged
  // as less.
  expect(analyzeWeight(63.3, 170, { ...man, age: 43 })?.bodyFat).toMatchObject({ estimate: 20, level: '正常' })
})

// The weeks fit 0.75 kg a week for losing and 0.5 for gaining, rounded up. Thus 6 kg takes 8 weeks
// and 6.01 takes 9, while a difference of 0.04 kg counts as none.
it.each([
  [63.6, undefined],
  [63.64, undefined],
  [66.6, '约4周（健康减重速度）'],
  [69.6, '约8周（健康减重速度）'],
  [69.61, '约9周（健康减重速度）'],
  [64.35, '约1周（健康减重速度）'],
  [62.6, '约2周（健康增重速度）'],
])('counts the weeks from %s kg to 63.6 kg', (weight, time) => {
  expect(analyzeWeight(weight, 170, man)?.weightGoal?.estimatedTime).toBe(time)
})

it.each([
  [70, 0],
  [250, 150],
])('says nothing about %s kg at %s cm, which give no BMI', (weight, height) => {
  expect(analyzeWeight(weight, height, man)).toBeNull()
})

it('names neither body fat nor calories without an age', () => {
  const analysis = analyzeWeight(80, 170, { ...man, age: null })
  // The ideal weight depends on height alone, so it remains.
  expect(analysis).toMatchObject({ bodyFat: null, bmr: null, tdee: null, idealWeight: { bmi: 63.6 } })
  expect(analysis?.suggestions[0]).toBe('控制饮食')
})

it('speaks of a person’s conditions only when they are obese, and to a minor first', () => {
  const patient = { ...man, age: 16, hasHypertension: true, hasHyperlipidemia: true }
  // Picks the three characters after each '您有', which name the condition; without a match the
  // result is null.
  const conditions = (weight: number) =>
    analyzeWeight(weight, 170, patient)
      ?.suggestions.join()
      .match(/(?<=您有).../g)
  // At 170 cm, 90 kg is a BMI of 31.1 and obese, while 80 kg is 27.7 and only overweight.
  expect(conditions(90)).toEqual(['高血压', '高血脂'])
  expect(conditions(80)).toBeNull()
  expect(analyzeWeight(45, 170, patient)?.suggestions.slice(0, 2)).toEqual([
    expect.stringContaining('未成年人'),
    '增加热量摄入，每日热量摄入2175千卡左右',
  ])
})
