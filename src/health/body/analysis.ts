import { oneDecimal } from '@/lib/numbers'
import { gatherAdvice } from '../advice/rules'
import { below, judge, levelOf, type Level, type Scale } from '../levels'
import { weightSuggestions, weightWarnings, type AdvisedPerson } from './analysis.content'
import { normalizeHeightCm } from './bmi'
import { estimatedBodyFat, measureBody, weightAtBmi, type Body } from './metrics'

/** Kilograms. */
export interface WeightGoal {
  currentWeight: number
  targetWeight: number
  needToLose: number
  needToGain: number
  estimatedTime: string
}

/** Body fat and energy use depend on the age, and are null when that isn't known. */
export interface WeightAnalysis {
  bmi: number
  /** `bmi` is the weight at the ideal BMI. */
  idealWeight: { bmi: number; range: string }
  bodyFat: ({ estimate: number } & Level<string>) | null
  /** Kilocalories a day, at rest and in all. */
  bmr: number | null
  tdee: number | null
  /** Null at the ideal weight. */
  weightGoal: WeightGoal | null
  warning: string
  suggestions: string[]
}

const highestNormalBmi = 23.9
const lightActivity = 1.375

/** Null without a BMI: the height is missing, or it can't belong to this weight. */
export function analyzeWeight(weight: number, height: number, person: AdvisedPerson): WeightAnalysis | null {
  const { age, gender } = person
  const cm = normalizeHeightCm(height)
  const body = measureBody({ gender, weight, height, waist: 0, actualAge: age ?? 0 })
  if (!cm || !body.bmi) return null
  const { weightStatus, lightest } = body
  const ideal = oneDecimal(body.ideal)
  const tdee = age ? Math.round(lightActivity * body.bmr) : null
  return {
    bmi: body.bmi,
    idealWeight: { bmi: ideal, range: `${oneDecimal(lightest)} - ${oneDecimal(weightAtBmi(highestNormalBmi, cm))} kg` },
    bodyFat: age ? bodyFatOf(body, age) : null,
    bmr: age ? body.bmr : null,
    tdee,
    weightGoal: goalOf(weight, ideal),
    warning: weightWarnings[weightStatus],
    ...gatherAdvice({ ...person, weightStatus }, ['suggestions'], weightSuggestions(tdee)),
  }
}

const fatLevels = (normal: number, high: number, tooHigh: number): Scale<number, Level<string>> => ({
  steps: [
    [below(normal), levelOf('偏低', 'info')],
    [below(high), levelOf('正常', 'normal')],
    [below(tooHigh), levelOf('偏高', 'warning')],
  ],
  otherwise: levelOf('过高', 'danger'),
})

/** For the estimate. What a scale has measured is judged by the tables in `composition/`. */
const estimatedFatLevels = { male: fatLevels(10, 20, 25), female: fatLevels(18, 28, 33) }

function bodyFatOf({ bmi, isMale }: Body, age: number) {
  const percent = estimatedBodyFat({ bmi, age, isMale })
  return { estimate: oneDecimal(percent), ...judge(estimatedFatLevels[isMale ? 'male' : 'female'], percent) }
}

const gramsPerWeek = { losing: 750, gaining: 500 }

function goalOf(currentWeight: number, targetWeight: number): WeightGoal | null {
  // In whole grams, or the rounding error of a difference could add a week.
  const grams = Math.round(Math.abs(currentWeight - targetWeight) * 1000)
  const kg = oneDecimal(grams / 1000)
  if (!kg) return null
  const isAbove = currentWeight > targetWeight
  const weeks = Math.ceil(grams / gramsPerWeek[isAbove ? 'losing' : 'gaining'])
  return {
    currentWeight,
    targetWeight,
    needToLose: isAbove ? kg : 0,
    needToGain: isAbove ? 0 : kg,
    estimatedTime: isAbove ? `约${weeks}周（健康减重速度）` : `约${weeks}周（健康增重速度）`,
  }
}
