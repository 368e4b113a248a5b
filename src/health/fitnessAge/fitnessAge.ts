/*
 * Estimates how many years a person's habits, weight and diseases add to or take from the actual
 * age. Each dimension has a function that turns the record into years and a text; `fitnessAgeOf`
 * runs them in display order, rounds each result, adds them up and limits the sum. `adjustedAge`
 * then applies that sum to the age and chooses the type and the wording. Nothing is kept between
 * calls.
 */
import { textOf } from '@/lib/json'
import { clamp, numberOf, oneDecimal } from '@/lib/numbers'
import { judge } from '../levels'
import type { HealthConditions, ProfileContext } from '../profile/types'
import type { HealthRecord } from '../record'
import { diseaseYears } from './diseaseYears'
import {
  drinkingHabits,
  fitnessAgeTypes,
  fitnessDimensions,
  oilyFoodYears,
  sleepQualities,
  smokingHabits,
  stressYears,
  vegetableYears,
  workoutMinutes,
  workoutsAWeek,
  type Effect,
  type Habit,
} from './fitnessAge.content'
import type { FitnessAge, FitnessDimension } from './types'

interface Person {
  record: HealthRecord
  conditions: HealthConditions
  bmi: number | null
}

/**
 * The empty text is what marks missing data; 0 years alone can also be a real result.
 */
const noData: Effect = { years: 0, desc: '' }

/**
 * The record type demands an entry for each dimension, so a new one can't be added without its
 * function.
 */
const effects: Record<FitnessDimension, (person: Person) => Effect> = {
  posture: ({ bmi }) => (bmi && bmi > 0 ? { years: postureYears(bmi), desc: `BMI ${bmi.toFixed(1)}` } : noData),
  exercise,
  sleep,
  diet,
  mental,
  behavior,
  disease: ({ record, conditions }) => diseaseYears(record, conditions),
}

/**
 * A missing or unfamiliar answer counts as 0.
 */
const numberFor = (answers: ReadonlyMap<string, number>, answer: unknown) => answers.get(textOf(answer)) ?? 0

function postureYears(bmi: number): number {
  if (bmi < 18.5) return Math.min(1, 0.2 * (18.5 - bmi))
  if (bmi <= 23.9) return 0
  if (bmi <= 27.9) return 0.35 * (bmi - 23.9)
  return Math.min(4, 1.5 + 0.5 * (bmi - 28))
}

function exercise({ record: { healthAgeQuiz: quiz } }: Person): Effect {
  if (!quiz) return noData
  const minutes = numberFor(workoutsAWeek, quiz.exerciseFreq) * numberFor(workoutMinutes, quiz.exerciseDuration)
  return { years: exerciseYears(minutes), desc: `每周约 ${Math.round(minutes)} 分钟` }
}

/**
 * The bands meet at their edges: 0.5 at 60 minutes, -0.5 at 150 and -1.5 at 300. Whoever changes
 * one slope has to adjust its neighbour, or the years will jump there.
 */
function exerciseYears(minutesAWeek: number): number {
  if (minutesAWeek >= 300) return -1.5
  if (minutesAWeek >= 150) return -0.5 - (minutesAWeek - 150) / 150
  if (minutesAWeek >= 60) return 0.5 - (minutesAWeek - 60) / 90
  return 1.5 - minutesAWeek / 60
}

/** The latest check-in counts, else the quiz's answer. */
function sleep({ record: { checkinData, sleepData } }: Person): Effect {
  const latest = checkinData?.sleep
  const checkedIn = numberOf(latest?.hours)
  const hours = checkedIn || numberOf(sleepData?.averageHours)
  if (!hours) return noData
  // The quality comes from the same source as the hours, so a check-in is never mixed with the
  // stored average. Check-in codes are translated below; other words pass through unchanged.
  const quality = textOf(checkedIn ? latest?.quality : sleepData?.quality)
  const word = sleepQualities.get(quality) ?? quality
  return { years: sleepYears(hours, word), desc: `${hours}小时，质量${word || '一般'}` }
}

function sleepYears(hours: number, quality: string): number {
  const years = hoursYears(hours)
  // Good quality softens a penalty by 30% and earns a bonus only when the hours cost nothing: 5
  // hours give 0.7 instead of 1, 8 hours give -0.5.
  if (quality === '很好') return years ? years * 0.7 : -0.5
  return quality === '不好' ? Math.min(2, years + 0.4) : years
}

/**
 * These bands join without a jump as well: 1 at 5 hours, 0.4 at 6, 0 from 7 to 9 and 0.3 at 10.
 * The caps are reached at 2.5 hours (2 years) and 13.5 hours (1 year).
 */
function hoursYears(hours: number): number {
  if (hours < 5) return Math.min(2, 1 + 0.4 * (5 - hours))
  if (hours < 6) return 0.4 + 0.6 * (6 - hours)
  if (hours < 7) return 0.4 * (7 - hours)
  if (hours <= 9) return 0
  if (hours <= 10) return 0.3 * (hours - 9)
  return Math.min(1, 0.3 + 0.2 * (hours - 10))
}

const signed = (years: number) => (years > 0 ? `+${years}` : `${years}`)

function diet({ record: { healthAgeQuiz: quiz } }: Person): Effect {
  if (!quiz) return noData
  const vegetables = numberFor(vegetableYears, quiz.vegFreq)
  const oilyFood = numberFor(oilyFoodYears, quiz.oilyFreq)
  return { years: vegetables + oilyFood, desc: `蔬果${signed(vegetables)}，油腻${signed(oilyFood)}` }
}

function mental({ record, conditions }: Person): Effect {
  // A known mental issue replaces the stress answer; the two aren't added.
  if (conditions.hasMentalIssue) return { years: 2, desc: '有心理困扰' }
  const stress = textOf(record.healthAgeQuiz?.stressLevel)
  return { years: numberFor(stressYears, stress), desc: `压力${stress || '一般'}` }
}

function behavior({ record: { basicInfo } }: Person): Effect {
  const habits = [
    habitOf(textOf(basicInfo?.smoking), smokingHabits, 0.3),
    habitOf(textOf(basicInfo?.drinking), drinkingHabits, 0.2),
  ].filter(({ desc }) => desc)
  const years = habits.reduce((sum, habit) => sum + habit.years, 0)
  return { years, desc: habits.map(({ desc }) => desc).join('·') }
}

/**
 * The order of the habits matters because the first match wins. Text that matches none is kept as
 * its own description with the `otherwise` years: drinking "逢年过节" gives 0.2.
 */
function habitOf(text: string, habits: readonly Habit[], otherwise: number): Effect {
  if (!text) return noData
  return habits.find(({ words }) => words.test(text)) ?? { years: otherwise, desc: text }
}

/**
 * `Object.fromEntries` loses the key type, so the cast holds only while `fitnessDimensions` lists
 * each dimension.
 */
function byDimension<T>(make: (dimension: (typeof fitnessDimensions)[number]) => T): Record<FitnessDimension, T> {
  return Object.fromEntries(fitnessDimensions.map(dimension => [dimension.key, make(dimension)])) as Record<
    FitnessDimension,
    T
  >
}

export function fitnessAgeOf(
  record: HealthRecord,
  conditions: HealthConditions,
  { age, bmi }: Pick<ProfileContext, 'age' | 'bmi'>,
): FitnessAge {
  const details = byDimension(({ key, label }) => {
    const { years, desc } = effects[key]({ record, conditions, bmi })
    return { value: oneDecimal(years), label, desc }
  })
  const dims = byDimension(({ key }) => details[key].value)
  // Adds the rounded values, so the total agrees with the figures shown per dimension. It is
  // rounded once more after the limits because sums of decimals can carry tiny errors.
  const years = Object.values(dims).reduce((sum, value) => sum + value, 0)
  return {
    ...adjustedAge(age, oneDecimal(clamp(years, -3, 15))),
    fitnessAgeDims: dims,
    fitnessAgeDimDetails: details,
    fitnessAgeBaseline: 0,
  }
}

type AdjustedAge = Pick<FitnessAge, 'fitnessAge' | 'fitnessAgeDeviation' | 'fitnessAgeStatus' | 'fitnessAgeType'>

function adjustedAge(age: number | null, years: number): AdjustedAge {
  // `!age` covers null, 0 and NaN.
  if (!age || age < 0 || age >= 150) {
    return { fitnessAge: null, fitnessAgeDeviation: 0, fitnessAgeStatus: 'unknown', fitnessAgeType: 'normal' }
  }
  const type = judge(fitnessAgeTypes, years)
  const difference = `${years > 0 ? '比实际年龄大' : '比实际年龄年轻'}${Math.abs(Math.round(years))}岁`
  // The floor of 18 applies to the age alone: 19 with -3 years gives 18, and the deviation still
  // says -3.
  return {
    fitnessAge: Math.max(18, oneDecimal(age + years)),
    fitnessAgeDeviation: years,
    fitnessAgeStatus: type === 'normal' ? '和实际年龄相当' : difference,
    fitnessAgeType: type,
  }
}
