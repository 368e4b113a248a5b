/*
 * Checks the fitness age from end to end: small builders make health records, `buildHealthProfile`
 * turns them into a profile, and the tables compare the years, texts and types found there. The
 * first groups look at one dimension at a time, the later ones at the total, the age groups and
 * the summary made from a profile. Most expected numbers follow from the formulas and caps of the
 * dimensions, so a changed coefficient shows up here as a changed row.
 */
import { describe, expect, it } from 'vitest'
import { buildHealthProfile } from '../profile/profile'
import type { CheckinEntry, HealthRecord, HealthTestResult } from '../record'
import { summarizeFitnessAge } from './summary'
import type { FitnessDimension } from './types'

/**
 * The defaults add no years by themselves: without a BMI posture has no data, so whatever a row
 * yields comes from its record. An age of 40 leaves room to go down by 3 without meeting the lower
 * bound of 18.
 */
const profileOf = (record: HealthRecord = {}, age: number | null = 40, bmi: number | null = null) =>
  buildHealthProfile(record, { age, bmi, gender: '女', height: null, weight: null })

const quiz = (healthAgeQuiz: object): HealthRecord => ({ healthAgeQuiz: { ...healthAgeQuiz } })
/**
 * Makes a record whose latest check-in of this kind has these values; there is no history with it.
 */
const latest = (kind: string, values: object) => ({ checkinData: { [kind]: values as CheckinEntry } })
const slept = (hours: unknown, quality?: string) => latest('sleep', { hours, quality })
/**
 * Each value gets a day of its own, so two readings count as two different days, which is what
 * turns a single high pressure into a lasting one. The day is built from one digit, so at most ten
 * values give valid dates.
 */
const readings = (kind: string, ...values: object[]) => ({
  checkinHistory: { [kind]: values.map((value, day) => ({ date: `2024-05-1${day}`, ...value }) as CheckinEntry) },
})
const pressure = (systolic: number, diastolic: number) => ({ systolic, diastolic })
const fasting = (value: number) => ({ value, period: '空腹' })

describe('each dimension', () => {
  // Covers each band and both caps. A BMI of 10 would give 0.2 × 8.5 = 1.7 and is held at 1; 60
  // would give 1.5 + 16 = 17.5 and is held at 4. In between, 25.9 gives 0.35 × 2 = 0.7.
  it.each([
    [10, 1],
    [18, 0.1],
    [23.9, 0],
    [25.9, 0.7],
    [30, 2.5],
    [60, 4],
  ])('a BMI of %d', (bmi, value) => {
    const { posture } = profileOf({}, 40, bmi).fitnessAgeDimDetails
    expect(posture).toEqual({ value, label: '体态', desc: `BMI ${bmi.toFixed(1)}` })
  })

  // The values are rounded to one decimal. Half a workout of 20 minutes makes 10 minutes a week
  // and 1.5 - 10/60, shown as 1.3. Five hours of good sleep give 1 × 0.7, and ten hours of bad
  // sleep 0.3 + 0.4. A check-in of 0 hours falls back to the stored average together with that
  // source's quality, hence 5.5 hours and "不好" in spite of the "good" beside the 0.
  it.each<[FitnessDimension, HealthRecord, number, string]>([
    ['posture', {}, 0, ''],
    ['exercise', {}, 0, ''],
    ['exercise', quiz({ exerciseFreq: '几乎不运动', exerciseDuration: '少于30分钟' }), 1.3, '每周约 10 分钟'],
    ['exercise', quiz({ exerciseFreq: '1-2次', exerciseDuration: '60分钟以上' }), -0.1, '每周约 113 分钟'],
    ['exercise', quiz({ exerciseFreq: '3-4次', exerciseDuration: '60分钟以上' }), -1.2, '每周约 263 分钟'],
    ['exercise', quiz({ exerciseFreq: '5次以上', exerciseDuration: '60分钟以上' }), -1.5, '每周约 450 分钟'],
    ['sleep', {}, 0, ''],
    ['sleep', slept(7.5, 'good'), -0.5, '7.5小时，质量很好'],
    ['sleep', slept('5', 'good'), 0.7, '5小时，质量很好'],
    ['sleep', slept(6.5), 0.2, '6.5小时，质量一般'],
    ['sleep', slept(2, 'bad'), 2, '2小时，质量不好'],
    ['sleep', slept(10, 'bad'), 0.7, '10小时，质量不好'],
    ['sleep', slept(16), 1, '16小时，质量一般'],
    ['sleep', { ...slept(0, 'good'), sleepData: { averageHours: 5.5, quality: '不好' } }, 1.1, '5.5小时，质量不好'],
    ['diet', quiz({ vegFreq: '每天都吃', oilyFreq: '经常吃' }), 0.2, '蔬果-0.6，油腻+0.8'],
    ['mental', quiz({ stressLevel: '较大' }), 0.6, '压力较大'],
    [
      'mental',
      { healthTest: { latest: { anxiety: { level: '较明显', score: 9 } as HealthTestResult } } },
      2,
      '有心理困扰',
    ],
    ['behavior', { basicInfo: { smoking: '', drinking: ' ' } }, 0, ''],
    ['behavior', { basicInfo: { smoking: '已戒烟', drinking: '偶尔' } }, 0.3, '不吸烟·偶尔饮酒'],
    ['behavior', { basicInfo: { smoking: '每天一包', drinking: '经常' } }, 2.5, '长期吸烟·经常饮酒'],
    ['behavior', { basicInfo: { drinking: '逢年过节' } }, 0.2, '逢年过节'],
  ])('%s of %j', (key, record, value, desc) => {
    expect(profileOf(record).fitnessAgeDimDetails[key]).toMatchObject({ value, desc })
  })
})

it.each<[HealthRecord, number, string]>([
  [{}, 0, '无'],
  [readings('bloodPressure', { ...pressure(150, 95), remark: '跑步后' }), 0, '升高均出现在运动/烟酒等后，建议静息复测'],
  [readings('bloodPressure', pressure(150, 95)), 0.4, '单次血压偏高·建议规范复测'],
  [readings('bloodPressure', pressure(150, 95), pressure(150, 95)), 1.2, '血压持续偏高(建议就医确诊)'],
  [readings('bloodPressure', pressure(165, 95), pressure(165, 95)), 2.2, '血压持续偏高(2级)'],
  [{ hasHypertension: true }, 1.5, '高血压'],
  [{ hasHypertension: true, ...readings('bloodPressure', pressure(150, 100)) }, 2.5, '高血压(未控制)'],
  [{ hasHypertension: true, ...readings('bloodPressure', pressure(150, 110)) }, 3, '高血压(3级)'],
  [readings('bloodSugar', fasting(7.2)), 0.5, '单次血糖偏高·建议复测'],
  [readings('bloodSugar', fasting(6.1)), 0.6, '血糖偏高(糖尿病前期)'],
  [readings('bloodSugar', { value: 7.7 }), 0, '无'],
  [readings('bloodSugar', fasting(7.2), fasting(11.1)), 3.5, '糖尿病·血糖控制不佳'],
  [{ hasDiabetes: true, hasCoronaryHeartDisease: true }, 8, '糖尿病、冠心病、心脏病'],
  [latest('bloodLipid', { ldl: 4.1 }), 1.4, '高血脂·血脂明显升高'],
  [{ hasHyperlipidemia: true, ...latest('bloodLipid', { hdl: 0.9 }) }, 1.1, '高血脂·高密度脂蛋白偏低'],
  [readings('bloodUric', { value: 430 }), 0.4, '单次尿酸偏高·建议复测'],
  [readings('bloodUric', { value: 430 }, { value: 540 }), 1.2, '高尿酸·尿酸明显升高'],
  [
    {
      hasHypertension: true,
      hasDiabetes: true,
      hasCoronaryHeartDisease: true,
      hasHyperlipidemia: true,
      hasHyperuricemia: true,
      ...readings('bloodPressure', pressure(190, 95)),
    },
    12,
    '高血压(3级)、糖尿病、冠心病、心脏病、高血脂、高尿酸',
  ],
])('diseases of %j', (record, value, desc) => {
  expect(profileOf(record).fitnessAgeDimDetails.disease).toMatchObject({ value, desc })
})

/**
 * Adds up to -2.8 years: -1.5 for exercise, -0.6 - 0.4 for food and -0.3 for stress. With eight
 * hours of good sleep it reaches -3.3, which goes past the lower limit of -3.
 */
const healthyHabits = quiz({
  exerciseFreq: '5次以上',
  exerciseDuration: '60分钟以上',
  vegFreq: '每天都吃',
  oilyFreq: '很少吃',
  stressLevel: '很小',
})

describe('the fitness age', () => {
  // The text rounds to whole years but the type doesn't: 3.3 years read as "3岁" and are already
  // "danger". Halves round upwards, so 2.5 becomes 3 and -1.5 becomes 1 year younger. At 19 the
  // result is held at 18 while the deviation stays -3. Ages of 0 and 150 count as unknown,
  // whatever the BMI adds.
  it.each<[HealthRecord, number, number | null, number | null, number, string, string]>([
    [{}, 40, 30, 42.5, 2.5, '比实际年龄大3岁', 'warning'],
    [{}, 40, null, 40, 0, '和实际年龄相当', 'normal'],
    [{ hasDiabetes: true, hasHyperuricemia: true }, 35.5, null, 38.8, 3.3, '比实际年龄大3岁', 'danger'],
    [{ hasCoronaryHeartDisease: true, hasDiabetes: true }, 60, null, 68, 8, '比实际年龄大8岁', 'severe'],
    [
      quiz({ exerciseFreq: '5次以上', exerciseDuration: '60分钟以上' }),
      40,
      null,
      38.5,
      -1.5,
      '比实际年龄年轻1岁',
      'good',
    ],
    [{ ...healthyHabits, ...slept(8, 'good') }, 40, null, 37, -3, '比实际年龄年轻3岁', 'excellent'],
    [{ ...healthyHabits, ...slept(8, 'good') }, 19, null, 18, -3, '比实际年龄年轻3岁', 'excellent'],
    [{}, 0, 30, null, 0, 'unknown', 'normal'],
    [{}, 150, 30, null, 0, 'unknown', 'normal'],
  ])(
    'of %j at %s with a BMI of %s',
    (record, age, bmi, fitnessAge, fitnessAgeDeviation, fitnessAgeStatus, fitnessAgeType) => {
      expect(profileOf(record, age, bmi)).toMatchObject({
        fitnessAge,
        fitnessAgeDeviation,
        fitnessAgeStatus,
        fitnessAgeType,
      })
    },
  )
})

// 44 and 45 pin the edge between young and middle. At 65 the exercise level is low even with an
// empty record.
it.each([
  [null, {}, 'unknown', 'normal'],
  [44, {}, 'young', 'normal'],
  [45, { hasDiabetes: true }, 'middle', 'low'],
  [65, {}, 'elderly', 'low'],
])('at %s with %j', (age, record, ageGroup, exerciseLevel) => {
  expect(profileOf(record, age)).toMatchObject({ ageGroup, exerciseLevel })
})

describe('the summary', () => {
  it('names the one cause', () => {
    // Compares the whole summary, so a field added to it has to be added here too.
    expect(summarizeFitnessAge(profileOf({}, 40, 30))).toEqual({
      has: true,
      age: 42.5,
      ageText: '42.5',
      actualAge: 40,
      deviation: 2.5,
      deviationText: '比实际年龄大 2.5 岁',
      tone: 'bad',
      hpi: 78,
      causes: [{ key: 'posture', label: '体重管理', char: '体', value: 2.5 }],
      statusText: '体重管理正在拖累你的健康状态',
    })
  })

  it('names the two main causes, equal ones in display order', () => {
    // Posture and disease tie at 2.5 years, ahead of sleep with 1.4 and smoking with 0.5, so the
    // last two aren't named.
    const record = { hasDiabetes: true, basicInfo: { smoking: '偶尔' }, ...slept(5, 'bad') }
    const { causes, statusText } = summarizeFitnessAge(profileOf(record, 40, 30))
    expect(causes.map(({ key }) => key)).toEqual(['posture', 'disease'])
    expect(statusText).toBe('体重管理和慢病正在拖累你的健康状态')
  })

  it.each([
    [
      healthyHabits,
      40,
      {
        tone: 'good',
        deviationText: '比实际年龄年轻 2.8 岁',
        hpi: 93,
        statusText: '你的身体状态比同龄人更年轻，继续保持好习惯',
      },
    ],
    [{}, 40, { tone: 'flat', deviationText: '和实际年龄相当', hpi: 85 }],
    [
      {},
      null,
      { has: false, age: null, ageText: '', hpi: null, statusText: '你的健康年龄略高于实际年龄，建议关注生活方式' },
    ],
  ])('of %j at %s', (record, age, summary) => {
    expect(summarizeFitnessAge(profileOf(record, age))).toMatchObject(summary)
  })
})
