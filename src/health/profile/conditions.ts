/*
 * Derives a person's health conditions from what was declared, measured and tested. Pressure,
 * sugar and uric acid are judged over days of resting readings; lipids, stool and sleep by the
 * latest entry alone. A declared disease holds whatever the readings say. The diets come last,
 * since they are chosen from the finished conditions.
 */
import { isFilled, textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import { isOverweight, normalizeHeightCm, weightStatusOf, type WeightStatus } from '../body/bmi'
import type { BasicInfo, CheckinEntry, HealthRecord } from '../record'
import { genderOf } from './person'
import { countDays, hasSugar, isElevated, readingsOf, restingReadingsOf, restingUricAcidOf } from './readings'
import type { DietRestriction, HealthConditions } from './types'

/** A single high reading is a reason to measure again; a disease needs high readings on several days. */
const daysForDisease = 2

export function deriveHealthConditions(record: HealthRecord): HealthConditions {
  const conditions = {
    ...bloodPressureOf(record),
    ...bloodSugarOf(record),
    hasHyperlipidemia: Boolean(record.hasHyperlipidemia) || hasHighLipids(record.checkinData?.bloodLipid),
    ...uricAcidOf(record),
    hasHeartDisease: Boolean(record.hasHeartDisease || record.hasCoronaryHeartDisease),
    hasCoronaryHeartDisease: Boolean(record.hasCoronaryHeartDisease),
    ...digestionOf(record.checkinData?.poop),
    hasSleepProblem: hasUnusualHours(record.checkinData?.sleep),
    ...mentalHealthOf(record),
    weightStatus: exactWeightStatusOf(record.basicInfo),
  }
  return { ...conditions, dietRestrictions: dietRestrictionsOf(conditions) }
}

function bloodPressureOf(record: HealthRecord): Pick<HealthConditions, 'hasHypertension' | 'bp'> {
  // Filtered for rest before anything is counted, so a raised reading after coffee adds neither a
  // day nor weight to the averages.
  const elevated = restingReadingsOf(record, 'bloodPressure').filter(isElevated)
  const elevatedDays = countDays(elevated)
  // Days are counted, but the averages run over readings, so a day with two raised readings weighs
  // double. `interfereOnly` goes back to the unfiltered readings: it is true when raised ones
  // exist and none was at rest.
  return {
    hasHypertension: Boolean(record.hasHypertension) || elevatedDays >= daysForDisease,
    bp: {
      elevatedDays,
      avgSystolic: averageOf(elevated, 'systolic'),
      avgDiastolic: averageOf(elevated, 'diastolic'),
      interfereOnly: !elevated.length && readingsOf(record, 'bloodPressure').some(isElevated),
    },
  }
}

function averageOf(readings: CheckinEntry[], field: string): number {
  const sum = readings.reduce((total, reading) => total + numberOf(reading[field]), 0)
  // Dividing by 1 for an empty list gives 0 instead of NaN.
  return Math.round(sum / (readings.length || 1))
}

function bloodSugarOf(record: HealthRecord): Pick<HealthConditions, 'hasDiabetes' | 'glucoseSingle'> {
  // A declared disease needs no second measurement, so the hint about a single high day is off.
  if (record.hasDiabetes) return { hasDiabetes: true, glucoseSingle: false }
  const days = countDays(restingReadingsOf(record, 'bloodSugar').filter(hasSugar('high')))
  // Single means one day, not one reading: three high values on the same day still ask for another
  // measurement.
  return { hasDiabetes: days >= daysForDisease, glucoseSingle: days === 1 }
}

/**
 * One value at its limit is enough, and a single entry decides; no second day is needed here.
 */
const hasHighLipids = (latest?: CheckinEntry) =>
  numberOf(latest?.totalCholesterol) >= 5.2 || numberOf(latest?.triglyceride) >= 1.7 || numberOf(latest?.ldl) >= 3.4

function uricAcidOf(record: HealthRecord): Pick<HealthConditions, 'hasHyperuricemia' | 'uricSingle'> {
  if (record.hasHyperuricemia) return { hasHyperuricemia: true, uricSingle: false }
  const limit = genderOf(record.basicInfo ?? {}) === '女' ? 360 : 420
  // Both names of the reading are joined before the days are counted, so the same date under both
  // is one day.
  const days = countDays(restingUricAcidOf(record).filter(({ value }) => numberOf(value) >= limit))
  return { hasHyperuricemia: days >= daysForDisease, uricSingle: days === 1 }
}

/** Shapes follow the Bristol scale, from 1 (hardest) to 7 (liquid). Feeling 3 means straining. */
function digestionOf(latest?: CheckinEntry): Pick<HealthConditions, 'hasConstipation' | 'hasDiarrhea'> {
  const shape = numberOf(latest?.shapeId)
  // The flags aren't exclusive: shape 7 with feeling 3 sets both.
  return {
    hasConstipation: shape === 1 || shape === 2 || numberOf(latest?.feeling) === 3,
    hasDiarrhea: shape === 6 || shape === 7,
  }
}

function hasUnusualHours(latest?: CheckinEntry): boolean {
  const hours = numberOf(latest?.hours)
  // Both 6 and 9 hours are fine, 5.9 is not. Without an entry the answer is false, so a person who
  // never logs sleep isn't given a problem.
  return latest !== undefined && (hours < 6 || hours > 9)
}

/** The tests write a level as 焦虑情绪较明显 or 抑郁程度较强. */
const markedLevel = /较明显|较强|中度|重度/
const otherMentalTests = ['obsessive', 'interpersonal', 'paranoid', 'physical', 'phobia', 'impulse', 'thought']

function mentalHealthOf({
  healthTest,
}: HealthRecord): Pick<HealthConditions, 'hasDepression' | 'hasAnxiety' | 'hasMentalIssue'> {
  const isMarked = (test: string) => markedLevel.test(textOf(healthTest?.latest?.[test]?.level))
  // Depression and anxiety need a score besides the level; the other tests count by their level
  // alone.
  const isMarkedWithScore = (test: string) => isMarked(test) && isFilled(healthTest?.latest?.[test]?.score)
  const hasDepression = isMarkedWithScore('depression')
  const hasAnxiety = isMarkedWithScore('anxiety')
  return { hasDepression, hasAnxiety, hasMentalIssue: hasDepression || hasAnxiety || otherMentalTests.some(isMarked) }
}

/** By the unrounded BMI, so at a limit it can differ from the status of the BMI that is shown. */
function exactWeightStatusOf({ height, weight }: BasicInfo = {}): WeightStatus {
  // A height that can't be used becomes 0 and ends as unknown, which avoids dividing by zero. With
  // 170 cm and 80.91 kg the BMI is 27.997, still overweight, though rounded it would be 28.
  const metres = (normalizeHeightCm(height) ?? 0) / 100
  return metres ? weightStatusOf(numberOf(weight) / metres ** 2) : 'unknown'
}

/**
 * Leaves out the diets, so a rule can't depend on the list it helps to build.
 */
type Reasons = Omit<HealthConditions, 'dietRestrictions'>

/**
 * Rows are applied in this order, which is the order of the result. Each row adds a different
 * diet, so the list has no duplicates.
 */
const diets: { when: (reasons: Reasons) => boolean; add: DietRestriction }[] = [
  { when: ({ hasHypertension }) => hasHypertension, add: 'low-salt' },
  { when: ({ hasDiabetes }) => hasDiabetes, add: 'low-sugar' },
  { when: ({ hasHyperlipidemia }) => hasHyperlipidemia, add: 'low-fat' },
  { when: isOverweight, add: 'low-calorie' },
  { when: ({ hasConstipation }) => hasConstipation, add: 'high-fiber' },
]

const dietRestrictionsOf = (reasons: Reasons) => diets.filter(({ when }) => when(reasons)).map(({ add }) => add)
