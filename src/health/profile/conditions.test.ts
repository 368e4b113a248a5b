/*
 * Checks which conditions follow from stored records: declared diseases, check-in history, latest
 * values and test results. Small builders make records with just the part a case needs, and the
 * whole goes through `deriveHealthConditions`. Most cases compare only the fields they name, so
 * further fields of the result don't disturb them. Numbers appear as texts in places because both
 * forms have to be understood.
 */
import { describe, expect, it } from 'vitest'
import type { CheckinEntry, HealthRecord, HealthTestResult } from '../record'
import { deriveHealthConditions } from './conditions'

/** Entries as they come from storage: by the day, each with its values. */
const entries = (...values: object[]) => values as CheckinEntry[]
const history = (kind: string, ...values: object[]): HealthRecord => ({
  checkinHistory: { [kind]: entries(...values) },
})
const latest = (kind: string, values: object): HealthRecord => ({ checkinData: { [kind]: values as CheckinEntry } })
/**
 * The default score matters, as anxiety and depression count only with a score. It replaces
 * undefined but not null, so a case can pass null for a missing score.
 */
const tested = (test: string, level: string, score: unknown = 20): HealthRecord => ({
  healthTest: { latest: { [test]: { level, score } as HealthTestResult } },
})

const high = { systolic: 150, diastolic: 95 }
const [monday, tuesday] = [{ date: '2024-05-06' }, { date: '2024-05-07' }]

describe('blood pressure', () => {
  // The averages are 0 when no resting reading is raised, even if one after exercise was.
  const none = { elevatedDays: 0, avgSystolic: 0, avgDiastolic: 0, interfereOnly: false }

  // In the row with texts, 150 and 161 average 155.5 and round to 156, and 95 and 80 average 87.5
  // and round to 88. Two readings on one day are still one day, so they make no disease. The
  // latest value counts as a second day because its date is absent from the history.
  it.each([
    ['nothing', {}, false, none],
    [
      'two days, one of them as texts',
      history('bloodPressure', { ...monday, ...high }, { ...tuesday, systolic: '161', diastolic: '80' }),
      true,
      { elevatedDays: 2, avgSystolic: 156, avgDiastolic: 88, interfereOnly: false },
    ],
    [
      'twice on one day',
      history('bloodPressure', { ...monday, ...high }, { ...monday, ...high }),
      false,
      { elevatedDays: 1, avgSystolic: 150, avgDiastolic: 95, interfereOnly: false },
    ],
    [
      'after running and after coffee only',
      history('bloodPressure', { ...monday, ...high, remark: '跑步后' }, { ...tuesday, ...high, note: '喝了咖啡' }),
      false,
      { ...none, interfereOnly: true },
    ],
    [
      'after smoking, but with a symptom',
      history('bloodPressure', { ...monday, ...high, remark: '胸闷气短、吸烟' }),
      false,
      { elevatedDays: 1, avgSystolic: 150, avgDiastolic: 95, interfereOnly: false },
    ],
    [
      'a latest value that the history lacks',
      { ...history('bloodPressure', { ...monday, ...high }), ...latest('bloodPressure', { ...tuesday, ...high }) },
      true,
      { elevatedDays: 2, avgSystolic: 150, avgDiastolic: 95, interfereOnly: false },
    ],
    ['declared', { hasHypertension: true }, true, none],
  ])('%s', (_, record: HealthRecord, hasHypertension, bp) => {
    expect(deriveHealthConditions(record)).toMatchObject({ hasHypertension, bp })
  })
})

/**
 * One reading under each of the two names, on different days: they reach two days only when both
 * lists are joined. 380 lies between the limits of 360 for women and 420 otherwise, and a missing
 * gender is taken as male.
 */
const uricAcid = (gender?: string): HealthRecord => ({
  basicInfo: { gender },
  checkinHistory: {
    uricAcid: entries({ ...monday, value: 380 }),
    bloodUric: entries({ ...tuesday, value: '380' }),
  },
})

// Values sit at or just beside the limits. 11 after a meal stays below 11.1, so only the fasting
// 7.2 counts, whereas 11.1 without a period is held to the limit for other times and reaches it.
// Liquid stool with straining sets both digestion flags. 不明显 doesn't contain 较明显, and a phobia
// needs no score.
it.each<[string, HealthRecord, object]>([
  [
    'a single high blood sugar',
    history('bloodSugar', { ...monday, value: 7.2, period: '空腹' }, { ...tuesday, value: 11, period: '餐后2小时' }),
    { hasDiabetes: false, glucoseSingle: true },
  ],
  [
    'high blood sugar on two days',
    history('bloodSugar', { ...monday, value: '7', period: 'fasting' }, { ...tuesday, value: 11.1 }),
    { hasDiabetes: true, glucoseSingle: false, dietRestrictions: ['low-sugar'] },
  ],
  ['blood lipids', latest('bloodLipid', { totalCholesterol: 0, ldl: '3.4' }), { hasHyperlipidemia: true }],
  ['blood lipids within limits', latest('bloodLipid', { triglyceride: 1.69 }), { hasHyperlipidemia: false }],
  ["a woman's uric acid", uricAcid('女'), { hasHyperuricemia: true, uricSingle: false }],
  ["a man's uric acid", uricAcid(), { hasHyperuricemia: false, uricSingle: false }],
  ['coronary heart disease', { hasCoronaryHeartDisease: true }, { hasHeartDisease: true }],
  ['hard stool', latest('poop', { shapeId: 2 }), { hasConstipation: true, hasDiarrhea: false }],
  ['straining', latest('poop', { shapeId: 7, feeling: 3 }), { hasConstipation: true, hasDiarrhea: true }],
  ['short nights', latest('sleep', { hours: '5.9' }), { hasSleepProblem: true }],
  ['good nights', latest('sleep', { hours: 9 }), { hasSleepProblem: false }],
  ['no nights', {}, { hasSleepProblem: false }],
  ['anxiety', tested('anxiety', '焦虑情绪较明显'), { hasAnxiety: true, hasDepression: false, hasMentalIssue: true }],
  ['depression', tested('depression', '抑郁程度较强'), { hasDepression: true, hasMentalIssue: true }],
  ['anxiety without a score', tested('anxiety', '较明显', null), { hasAnxiety: false, hasMentalIssue: false }],
  ['little anxiety', tested('anxiety', '焦虑情绪不明显'), { hasAnxiety: false, hasMentalIssue: false }],
  ['a phobia', tested('phobia', '恐怖情绪较明显', null), { hasAnxiety: false, hasMentalIssue: true }],
])('detects %s', (_, record, conditions) => {
  expect(deriveHealthConditions(record)).toMatchObject(conditions)
})

// At 170 cm the square of the height is 2.89, so 80.92 kg is a BMI of 28 and obese, while 80.91 kg
// gives 27.997 and stays overweight, although it rounds to 28.
it.each([
  [170, 80.92, 'obese'],
  ['170', '80.91', 'overweight'],
  [170, 69.4, 'overweight'],
  [170, 53.4, 'underweight'],
  [170, 60, 'normal'],
  [0, 60, 'unknown'],
  [170, '', 'unknown'],
])('takes %s cm and %s kg as %s', (height, weight, weightStatus) => {
  expect(deriveHealthConditions({ basicInfo: { height, weight } }).weightStatus).toBe(weightStatus)
})

it('names each diet once, in order', () => {
  // 90 kg at 170 cm is a BMI of about 31, which brings the low-calorie diet; shape 1 brings the
  // fibre.
  const record = { ...latest('poop', { shapeId: 1 }), basicInfo: { height: 170, weight: 90 } }
  const declared = { hasHypertension: true, hasDiabetes: true, hasHyperlipidemia: true }
  const { dietRestrictions } = deriveHealthConditions({ ...record, ...declared })
  // The comparison is exact, so a repeated or moved diet fails.
  expect(dietRestrictions).toEqual(['low-salt', 'low-sugar', 'low-fat', 'low-calorie', 'high-fiber'])
})
