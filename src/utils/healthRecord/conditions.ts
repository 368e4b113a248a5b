/*
 * Works out a person's conditions from the health record, and from those the diet restrictions.
 * Blood pressure, blood sugar and uric acid are judged by the number of days with high resting
 * readings, while lipids, stool, sleep and mind tests are judged by the latest result. For the
 * illnesses that the record can flag itself, such a flag is enough without any reading.
 */
import { normalizeHeightCm } from '@/health/body/bmi'
import { numberOf } from '@/lib/numbers'
import { isFilled, textOf } from '@/lib/json'
import { genderOf } from './basicInfo'
import { countDays, hasSugar, isElevated, readingsOf, restingReadingsOf, restingUricAcidOf } from './readings'
import type { BasicInfo, CheckinEntry, DietRestriction, HealthConditions, HealthRecord, WeightStatus } from './types'

/** A single high reading is a reason to measure again; an illness shows on several days. */
const daysOfIllness = 2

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
    ...mindOf(record),
    weightStatus: weightStatusOf(record.basicInfo),
  }
  // The restrictions come last because they are chosen by the finished conditions, not by the
  // record.
  return { ...conditions, dietRestrictions: dietRestrictionsOf(conditions) }
}

function bloodPressureOf(record: HealthRecord): Pick<HealthConditions, 'hasHypertension' | 'bp'> {
  // Days count, not readings: three elevated readings on one day make 1 and no hypertension, while
  // two on different days make 2 and do. The averages cover the elevated resting readings alone.
  // interfereOnly means that elevated readings exist, but none among the resting ones.
  const elevated = restingReadingsOf(record, 'bloodPressure').filter(isElevated)
  const elevatedDays = countDays(elevated)
  return {
    hasHypertension: Boolean(record.hasHypertension) || elevatedDays >= daysOfIllness,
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
  // An empty list is divided by 1 and gives 0 instead of NaN.
  return Math.round(sum / (readings.length || 1))
}

function bloodSugarOf(record: HealthRecord): Pick<HealthConditions, 'hasDiabetes' | 'glucoseSingle'> {
  // A known illness needs no hint about a single high day. Otherwise one day sets only
  // glucoseSingle, and two or more set only hasDiabetes.
  if (record.hasDiabetes) return { hasDiabetes: true, glucoseSingle: false }
  const days = countDays(restingReadingsOf(record, 'bloodSugar').filter(hasSugar('high')))
  return { hasDiabetes: days >= daysOfIllness, glucoseSingle: days === 1 }
}

/**
 * One value at its limit is enough. A missing entry or field reads as 0 and stays below all three.
 */
const hasHighLipids = (latest?: CheckinEntry) =>
  numberOf(latest?.totalCholesterol) >= 5.2 || numberOf(latest?.triglyceride) >= 1.7 || numberOf(latest?.ldl) >= 3.4

function uricAcidOf(record: HealthRecord): Pick<HealthConditions, 'hasHyperuricemia' | 'uricSingle'> {
  if (record.hasHyperuricemia) return { hasHyperuricemia: true, uricSingle: false }
  // Women (女) have the lower limit; an unknown gender gets 420. Readings of 390 on two days thus
  // count for a woman but not for a man.
  const limit = genderOf(record.basicInfo ?? {}) === '女' ? 360 : 420
  const days = countDays(restingUricAcidOf(record).filter(({ value }) => numberOf(value) >= limit))
  return { hasHyperuricemia: days >= daysOfIllness, uricSingle: days === 1 }
}

/** By the seven stool forms, of which 1 is the hardest; the feeling 3 is a hard time. */
function digestionOf(latest?: CheckinEntry): Pick<HealthConditions, 'hasConstipation' | 'hasDiarrhea'> {
  // A missing shape reads as 0, which is neither hard nor loose.
  const shape = numberOf(latest?.shapeId)
  return {
    hasConstipation: shape === 1 || shape === 2 || numberOf(latest?.feeling) === 3,
    hasDiarrhea: shape === 6 || shape === 7,
  }
}

function hasUnusualHours(latest?: CheckinEntry): boolean {
  const hours = numberOf(latest?.hours)
  // Exactly 6 and 9 hours are still usual. The check for an entry is needed because missing hours
  // read as 0, which would make a person without sleep records a poor sleeper.
  return latest !== undefined && (hours < 6 || hours > 9)
}

/** The tests write a level as 焦虑情绪较明显 or 抑郁程度较强. */
const markedLevel = /较明显|较强|中度|重度/
/**
 * These have no condition of their own and only feed hasMentalIssue.
 */
const otherMindTests = ['obsessive', 'interpersonal', 'paranoid', 'physical', 'phobia', 'impulse', 'thought']

function mindOf({
  healthTest,
}: HealthRecord): Pick<HealthConditions, 'hasDepression' | 'hasAnxiety' | 'hasMentalIssue'> {
  const isMarked = (test: string) => markedLevel.test(textOf(healthTest?.latest?.[test]?.level))
  // Depression and anxiety need a score beside the marked level; the other tests count by their
  // level alone.
  const isMarkedWithScore = (test: string) => isMarked(test) && isFilled(healthTest?.latest?.[test]?.score)
  const hasDepression = isMarkedWithScore('depression')
  const hasAnxiety = isMarkedWithScore('anxiety')
  return { hasDepression, hasAnxiety, hasMentalIssue: hasDepression || hasAnxiety || otherMindTests.some(isMarked) }
}

function weightStatusOf({ height, weight }: BasicInfo = {}): WeightStatus {
  const metres = (normalizeHeightCm(height) ?? 0) / 100
  const kg = numberOf(weight)
  if (!metres || kg <= 0) return 'unknown'
  // Compared unrounded: 69.3 kg at 170 cm is 23.98 and still normal, though one decimal would show
  // 24. The checks run from the highest limit down, so each needs only its lower bound.
  const bmi = kg / metres ** 2
  if (bmi >= 28) return 'obese'
  if (bmi >= 24) return 'overweight'
  return bmi < 18.5 ? 'underweight' : 'normal'
}

type Reasons = Omit<HealthConditions, 'dietRestrictions'>

/**
 * Each row is tested on its own, so restrictions add up in the order of this table: hypertension
 * with obesity gives low-salt, then low-calorie.
 */
const diets: { when: (reasons: Reasons) => boolean; add: DietRestriction }[] = [
  { when: ({ hasHypertension }) => hasHypertension, add: 'low-salt' },
  { when: ({ hasDiabetes }) => hasDiabetes, add: 'low-sugar' },
  { when: ({ hasHyperlipidemia }) => hasHyperlipidemia, add: 'low-fat' },
  { when: ({ weightStatus }) => weightStatus === 'obese' || weightStatus === 'overweight', add: 'low-calorie' },
  { when: ({ hasConstipation }) => hasConstipation, add: 'high-fiber' },
]

const dietRestrictionsOf = (reasons: Reasons) => diets.filter(({ when }) => when(reasons)).map(({ add }) => add)
