/*
 * Pins the limits of the pressure scales, the advice built on them, the validation and the counts.
 * Most tables sit on both sides of a limit, so a changed comparison or a reordered step fails in a
 * named row. The Chinese texts are compared literally or in part, which means that a new wording
 * in the content has to be carried over here.
 */
import { describe, expect, it } from 'vitest'
import { analyzeBloodPressure, buildDangerAdvice, pressureAlert } from './analysis'
import {
  gradeBloodPressure,
  gradeBloodPressureForHub,
  gradeBloodPressureForList,
  referenceRowOf,
  sideOfBloodPressure,
} from './levels'
import { countBpLevels } from './statistics'
import { validatePressure } from './validation'

const words = ({ level, levelType }: { level: string; levelType: string }) => `${level} ${levelType}`

/** Each band with the readings at its edges: on entry, in the statistics, in the list, and its side. */
it.each([
  ['89/59', '偏低 warning', '低血压 danger', '偏低 warn', 'low'],
  ['89/60 90/59', '偏低 warning', '偏低 warning', '偏低 warn', 'neither'],
  ['90/60 119/79 x/x', '正常 normal', '理想值 normal', '正常 normal', 'neither'],
  ['120/59 89/80 129/84', '正常高值 warning', '正常值 normal', '正常高值 warn', 'neither'],
  ['130/70 85/85 139/89', '正常高值 warning', '正常高值 warning', '正常高值 warn', 'neither'],
  ['140/70 110/90 159/99', '1级高血压（轻度） warning', '一级高血压低危 warning', '一级高血压 warn', 'high'],
  ['160/70 110/100 179/109', '2级高血压（中度） danger', '二级高血压中危 danger', '二级高血压 danger', 'high'],
  ['180/70 150/110', '3级高血压（重度） danger', '三级高血压高危 danger', '三级高血压 danger', 'high'],
])('judges %s by all four rules', (readings, ...verdicts) => {
  // One cell can hold several readings that share a verdict. `x/x` becomes a pair of NaN, for
  // which every comparison is false, so it falls through to the normal level.
  for (const reading of readings.split(' ')) {
    const values = reading.split('/').map(Number) as [number, number]
    // The analysis runs without circumstances here, so its plain levels are compared with the two
    // scales.
    const levels = [analyzeBloodPressure, gradeBloodPressure, gradeBloodPressureForList].map(rule => rule(...values))
    expect([...levels.map(words), sideOfBloodPressure(...values)], reading).toEqual(verdicts)
  }
})

// A raised value wins over a low one: 125/55 reaches 120 before the low step is tried. The last
// column is undefined for low readings, as the reference card has no row for them.
it.each([
  [78, 45, '偏低', undefined],
  [85, 70, '偏低', undefined],
  [100, 55, '偏低', undefined],
  [90, 60, '正常', 'normal'],
  [125, 55, '正常高值', 'warning'],
])('%i/%i is %s on every screen and at every age', (systolic, diastolic, level, row) => {
  // Neither a minor's age nor exercise may change a level below 140/90. The statistics scale is
  // left out because it words these readings differently: 78/45 is 低血压 there and 125/55 is 正常值.
  const verdicts = [
    gradeBloodPressureForList(systolic, diastolic),
    gradeBloodPressureForHub(systolic, diastolic),
    ...[12, 54, 80].map(age => analyzeBloodPressure(systolic, diastolic, { age, contextText: '运动' })),
  ]
  for (const verdict of verdicts) expect(verdict.level).toBe(level)
  expect(referenceRowOf(systolic, diastolic)).toBe(row)
})

// Exercise, smoking or a late night would otherwise explain 158/70. The row with 135 shows that
// symptom tips start below the hypertension limit, and the row at 15 that a minor keeps the level
// for minors.
it.each([
  [158, '胸闷气短、吸烟', 54, '1级高血压（轻度）', '您有胸闷气短症状'],
  [158, '运动后有点恶心', 54, '1级高血压（轻度）', '您有恶心呕吐症状'],
  [158, '熬夜头痛', 54, '1级高血压（轻度）', '您有头晕头痛症状'],
  [158, '运动、头晕头疼', 15, '血压偏高（需按年龄评估）', '您有头晕头痛症状'],
  [135, '胸闷气短', 54, '正常高值', '您有胸闷气短症状'],
  [165, '胸闷气短', 54, '2级高血压（中度）', '您有胸闷气短症状'],
])('%i/70 with the symptom in "%s" at %i is %s', (systolic, contextText, age, level, firstTip) => {
  const analysis = analyzeBloodPressure(systolic, 70, { contextText, age })
  expect(analysis).toMatchObject({ level, contextual: false })
  // The symptom must come before the tips of the level itself.
  expect(analysis.tips[0]).toContain(firstTip)
})

describe('circumstances and age', () => {
  // With 70 as the lower value, the upper one alone decides. Circumstances explain 140 to 159 but
  // neither 139 nor 160, and an explained reading of a minor is contextual instead of `minor`. Age
  // 17 is the last that counts as minor, while 0 doesn't count as one.
  it.each([
    [140, '熬夜、运动', 54, { level: '运动后一过性升高', levelType: 'normal', contextual: true }],
    [159, '喝了咖啡', 54, { level: '一过性因素一过性升高', levelType: 'normal', contextual: true }],
    [150, '头晕头疼、服药后', 54, { level: '1级高血压（轻度）', contextual: false, needDoctor: false }],
    [139, '运动', 16, { level: '正常高值', contextual: false, minor: false }],
    [160, '运动', 16, { level: '2级高血压（中度）', needDoctor: true }],
    [150, '', 17, { level: '血压偏高（需按年龄评估）', levelType: 'normal', minor: true }],
    [150, '紧张', 17, { contextual: true, minor: false }],
    [150, '', 18, { minor: false }],
    [150, '', 0, { minor: false }],
  ])('%i/70 with "%s" at %i', (systolic, contextText, age, analysis) => {
    expect(analyzeBloodPressure(systolic, 70, { contextText, age })).toMatchObject(analysis)
  })

  // At 65 two tips for the elderly join the six. At 70 with exercise the reading is judged normal,
  // so they stay away and three tips remain.
  it.each([
    [64, '', 6],
    [65, '', 8],
    [70, '运动', 3],
  ])('150/95 at %i with "%s" has %i tips', (age, contextText, count) => {
    expect(analyzeBloodPressure(150, 95, { age, contextText }).tips).toHaveLength(count)
  })
})

// The first remark also names exercise, but the chest pain outweighs it.
it.each(['运动后胸痛', '胸口疼痛，视物模糊'])('does not explain a raised reading away after "%s"', contextText => {
  expect(analyzeBloodPressure(158, 98, { contextText })).toMatchObject({ levelType: 'warning', contextual: false })
})

describe('the advice on a dangerous reading', () => {
  it('answers each circumstance and names the grade', () => {
    // The lines follow the order of the advice table, not of the remark, which names drinking
    // first. Without an age no note follows the call to see a doctor.
    expect(buildDangerAdvice('2级高血压（中度）', '饮酒、熬夜', null)).toEqual([
      '熬夜会导致血压升高，建议休息后再次测量，注意作息规律',
      '饮酒会导致血压波动，建议休息后再次测量，注意限酒',
      '规律服药，定期监测血压',
      '低盐低脂饮食，戒烟限酒',
      '⚠️ 您的血压已达到2级高血压标准，建议及时就医，在医生指导下调整用药',
    ])
  })

  // In the second row the symptom line is already urgent, so 规律服药 comes right after it instead of
  // a repeat. In the third the late night gets no line, because a symptom replaces the advice on
  // circumstances.
  it.each([
    [210, '运动', ['🚨 血压严重升高', '立即拨打120', '运动后立即测量', '规律服药']],
    [210, '吸烟、胸闷气短', ['🚨 血压严重升高', '立即拨打120', '您有胸闷气短症状', '规律服药']],
    [170, '头晕头疼、熬夜', ['⚠️ 血压明显升高', '您有头晕头痛症状', '规律服药']],
    [165, '服药前', ['⚠️ 血压明显升高', '建议休息2分钟', '规律服药']],
  ])('the dialog for %i/95 with "%s" starts with the most urgent lines', (systolic, contextText, start) => {
    const { urgent, lines } = pressureAlert(analyzeBloodPressure(systolic, 95, { contextText }), contextText, null)
    expect([...urgent, ...lines].slice(0, start.length)).toEqual(
      start.map(text => expect.stringContaining(text) as unknown),
    )
  })

  // At 64 there is no note on age, so the line that names the grade is the last one. 65 and 80 are
  // the first ages of their notes.
  it.each([
    [64, '3级高血压标准'],
    [65, '您已65岁以上'],
    [79, '您已65岁以上'],
    [80, '您已80岁以上'],
  ])('at %i ends with "%s"', (age, ending) => {
    // 服药前 has no advice of its own, which brings in the line about measuring again.
    const lines = buildDangerAdvice('3级高血压（重度）', '服药前', age)
    expect(lines[0]).toBe('建议休息2分钟后再次测量，确认血压情况')
    expect(lines.at(-1)).toContain(ending)
  })
})

// The order of the checks shows in the messages: 59/0 asks for the missing lower value before it
// complains about 59. 80/120 passes both ranges and fails only in the comparison, where equal
// values fail too.
it.each([
  [60, 40, undefined],
  [250, 180, undefined],
  [59, 0, '请输入舒张压'],
  [59, 80, '收缩压数值不正确'],
  [251, 80, '收缩压数值不正确'],
  [120, 39, '舒张压数值不正确'],
  [120, 181, '舒张压数值不正确'],
  [80, 120, '收缩压应大于舒张压，请确认'],
  [90, 90, '收缩压应大于舒张压，请确认'],
  [91, 90, undefined],
])('validates %i/%i: %s', (systolic, diastolic, problem) => {
  expect(validatePressure({ systolic, diastolic })).toBe(problem)
})

// A missing pulse is fine, but 0 counts as entered and is refused, unlike a pressure of 0, which
// counts as not typed.
it.each([
  [[undefined, 20, 250], undefined],
  [[-70, 0, 19, 251], '请输入有效的脉搏'],
])('validates the pulses %j: %s', (pulses, problem) => {
  for (const pulse of pulses) expect(validatePressure({ systolic: 115, diastolic: 75, pulse })).toBe(problem)
})

// The week starts on Monday the 9th, so the reading of the 8th first counts in the month. The
// undated 150/70 is in every period, and the last day of 2025 is in none.
it.each([
  ['day', { normal: 1, high: 1, low: 0 }],
  ['week', { normal: 1, high: 1, low: 1 }],
  ['month', { normal: 1, high: 2, low: 1 }],
  ['year', { normal: 2, high: 2, low: 1 }],
] as const)('counts the %s of a Sunday from its first day on', (period, counts) => {
  const readings = [
    { date: '', systolic: 150, diastolic: 70 },
    { date: '2026-03-15', systolic: 80, diastolic: 62 },
    { date: '2026-03-09', systolic: 85, diastolic: 55 },
    { date: '2026-03-08', systolic: 120, diastolic: 95 },
    { date: '2026-01-01', systolic: 139, diastolic: 89 },
    { date: '2025-12-31', systolic: 139, diastolic: 89 },
  ]
  expect(countBpLevels(readings, period, '2026-03-15')).toEqual(counts)
})
