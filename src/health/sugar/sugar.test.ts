/*
 * Checks the sugar limits at their edges for three grading rules and the analysis, then the tips
 * by age and condition, the dialog, the input validation and the very high values. The rules
 * differ in their limits on purpose, so each has its own rows, and a changed limit shows up as a
 * failure in the rule it belongs to.
 */
import { expect, it } from 'vitest'
import { analyzeBloodSugar, sugarAlert } from './analysis'
import { classifyBloodSugar, gradeSugarByLimit, gradeSugarForList } from './levels'
import { validateSugar } from './validation'

/**
 * Keyed by the first two characters, so 偏高（糖尿病前期） is also found as a warning. Texts that aren't
 * here, the low and high ones, count as danger.
 */
const types = new Map([
  ['正常', 'normal'],
  ['偏高', 'warning'],
])
const high = '高血糖（糖尿病范围）'

/** A rule, the periods that share their limits, and each level with the values at its edges. */
it.each([
  [
    classifyBloodSugar,
    ['空腹', '餐前', '', 'fasting', '凌晨'],
    { 正常: [3.9, 6.09, NaN], 偏高: [6.1, 6.99], 高血糖: [7] },
  ],
  [classifyBloodSugar, ['餐后', '睡前', 'after2h'], { 正常: [3.9, 7.79], 偏高: [7.8, 11.09], 高血糖: [11.1] }],
  [classifyBloodSugar, ['随机'], { 正常: [3.9, 11.09], 高血糖: [11.1] }],
  [gradeSugarForList, ['空腹', '餐前', '随机', ''], { 正常: [3.9, 6.1], 偏高: [6.11, 11.1], 高血糖: [11.11] }],
  [gradeSugarForList, ['餐后', '餐后2小时'], { 正常: [3.9, 7.8], 偏高: [7.81, 11.1], 高血糖: [11.11] }],
  [gradeSugarForList, ['睡前', '凌晨'], { 正常: [3.9, 7], 偏高: [7.01, 11.1], 高血糖: [11.11] }],
  [gradeSugarByLimit, ['空腹', '餐前', '随机', '凌晨', ''], { 正常: [3.9, 6.1], 偏高: [6.11, 11.1], 高血糖: [11.11] }],
  [gradeSugarByLimit, ['餐后', '餐后2小时'], { 正常: [3.9, 7.8], 偏高: [7.81, 11.1], 高血糖: [11.11] }],
  [gradeSugarByLimit, ['睡前'], { 正常: [3.9, 7], 偏高: [7.01, 11.1], 高血糖: [11.11] }],
  [analyzeBloodSugar, ['空腹', '餐前'], { 正常: [3.9, 6.09], '偏高（糖尿病前期）': [6.1, 6.99], [high]: [7] }],
  [analyzeBloodSugar, ['餐后', '睡前'], { 正常: [3.9, 7.79], '偏高（糖耐量异常）': [7.8, 11.09], [high]: [11.1] }],
  [analyzeBloodSugar, ['随机'], { 正常: [3.9, 11.09], [high]: [11.1] }],
])('%o judges %j', (rule, periods, levels) => {
  // The low limit is the same for every rule, so 3.89 is added here rather than in each row.
  for (const [level, values] of Object.entries({ 低血糖: [3.89], ...levels })) {
    const verdict = { level, levelType: types.get(level.slice(0, 2)) ?? 'danger' }
    // Each period is tried with each value. NaN passes no limit, so it ends in the fallback,
    // normal.
    for (const period of periods)
      for (const value of values) expect(rule(value, period), `${value}`).toMatchObject(verdict)
  }
})

// The last column counts the tips: a normal fasting value has 2, diabetes adds 3 and old age 2
// more. At 18 the adult text applies; at 15 a 7.2 still gets the adult one, as it is high and not
// just raised.
it.each([
  [6.5, { age: 17 }, '血糖偏高（需按年龄评估）', 'normal', 3],
  [6.5, { age: 18 }, '偏高（糖尿病前期）', 'warning', 4],
  [7.2, { age: 15 }, high, 'danger', 3],
  [5, { hasDiabetes: true }, '正常', 'normal', 5],
  [5, { hasDiabetes: true, ageGroup: 'elderly' as const }, '正常', 'normal', 7],
])('a fasting %d of %j is %s', (value, profile, level, levelType, count) => {
  expect(analyzeBloodSugar(value, '空腹', profile)).toMatchObject({ level, levelType, tips: { length: count } })
})

// A low random value has two tips of its own, so the first one for the elderly fills the third
// place. A high one has three, which leaves no room for it.
it.each([
  [
    2,
    '低血糖提醒',
    [
      '⚠️ 低血糖，请立即补充糖分！',
      '1. 立即吃糖果、饼干或喝糖水',
      '2. 15分钟后复测血糖',
      '3. 老年人血糖控制目标可适当放宽',
    ],
  ],
  [12, '高血糖提醒', ['⚠️ 血糖偏高，建议就医检查', '1. 控制主食量', '2. 先吃菜后吃主食', '3. 饭后适当运动']],
])('the dialog for a random %d has at most three tips', (value, title, [warning, ...lines]) => {
  expect(sugarAlert(value, analyzeBloodSugar(value, '随机', { ageGroup: 'elderly' }))).toEqual({
    title,
    urgent: [warning],
    lines: [...lines, '已为您保存本次记录，建议按提示处理并及时复测。'],
  })
})

// undefined means accepted. The range includes both ends, 0.5 and 40, and full-width digits and a
// decimal comma are accepted too.
it.each([
  [['0.5', '40', '.5', '5.2a', '５。６', '5,6'], undefined],
  [[''], '请输入血糖值'],
  [['abc', '.', ' ', '-', '5..6', '5.6.'], '请输入有效数值'],
  [['0', '-5', '0.4', '40.1'], '数值超出合理范围，请确认血糖仪读数'],
])('validates %j: %s', (texts, problem) => {
  // Every text in a row must give the same result.
  expect(texts.map(validateSugar)).toEqual(texts.map(() => problem))
})

it.each(['空腹', '餐后', '随机'])(
  'from 16.7 (%s) it sends to a doctor, without exercise or a relaxed target',
  period => {
    const advice = (value: number) => analyzeBloodSugar(value, period, { ageGroup: 'elderly' })
    // 16.6 is already high in all three periods, so only the step to 16.7 can explain the
    // differences below.
    expect(advice(16.6).warning).toContain('建议就医检查')
    // The tips of the band come before the personal ones, so exercise is matched first and the
    // relaxed target after it.
    expect(advice(16.6).tips.join()).toMatch(/运动.*放宽/)
    expect(advice(16.7)).toMatchObject({ level: high, warning: '⚠️ 血糖过高，请立即就医' })
    expect(advice(16.7).tips.join()).not.toMatch(/运动|放宽/)
  },
)
