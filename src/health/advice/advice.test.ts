/*
 * Checks the advice on sport, diet, sleep and stool by the exact texts and figures that a person
 * reads. The sport, diet and sleep cases start from a record, which `profileOf` turns into the
 * profile that the advice is made from; diet takes the record as well. The stool cases write the
 * profile by hand. A changed wording or order in the advice can therefore fail a test here.
 */
import { expect, it } from 'vitest'
import { profileOf } from '../profile/profile'
import type { HealthProfile } from '../profile/types'
import type { HealthRecord } from '../record'
import { suggestDiet } from './diet'
import { suggestPoop } from './poop'
import { suggestSleep } from './sleep'
import { suggestSport } from './sport'
import type { Suggestion } from './suggestion'

const sport = (record: HealthRecord) => suggestSport(profileOf(record))
const diet = (record: HealthRecord) => suggestDiet(profileOf(record), record)

/**
 * Undefined when no figure has the label. A case that expects '' thus demands a figure that is
 * present but empty.
 */
const figure = ({ figures }: Suggestion, label: string) => figures.find(other => other.label === label)?.value
const lines = ({ sections }: Suggestion, title: string) => sections.find(other => other.title === title)?.lines

it('puts the precautions first for an elderly person with hypertension and diabetes', () => {
  const advice = sport({ basicInfo: { age: 70 }, hasHypertension: true, hasDiabetes: true })
  expect(advice.warning).toBe('⚠️ 您有高血压，运动时需特别注意！')
  expect(figure(advice, '目标心率')).toBe('75 - 90 次/分')
  // Only the end of the list is compared, so other sports may be added in front of these four but
  // not behind them.
  expect(lines(advice, '不适合的运动')?.slice(-4)).toEqual(['蹦极', '俯卧撑', '引体向上', '仰卧起坐'])
  // Order and repeats count: the general tips come last, and 不要空腹运动 stands twice.
  expect(lines(advice, '温馨提示')).toEqual([
    '运动前测量血压，血压过高时不要运动',
    '避免突然剧烈运动，循序渐进',
    '避免憋气、用力的运动（如举重、俯卧撑）',
    '运动前一定要热身5-10分钟',
    '运动时随身携带水，及时补水',
    '最好有人陪同运动，避免单独运动',
    '感觉不适立即停止，不要勉强',
    '运动前吃点东西，避免低血糖',
    '随身携带糖果，出现低血糖及时补充',
    '不要空腹运动',
    '运动前后监测血糖',
    '随身携带糖果，预防低血糖',
    '不要空腹运动',
    '运动前热身5-10分钟',
    '运动后拉伸放松',
    '循序渐进，持之以恒',
  ])
})

/**
 * A body mass index of 80 / 1.6² = 31.25.
 */
const obese = { height: 160, weight: 80 }
/**
 * The heart rates are shares of 220 minus the age: at 45 that is 175, and 50% to 65% of it gives
 * 88 - 114 after rounding. Without an age there is no rate. The ages 45 and 44 lie on two sides of
 * a limit: with hypertension the first gets 轻中度, the second 中等 although heavier.
 */
const plans: [HealthRecord, intensity: string, heartRate: string, warning: string][] = [
  [{ basicInfo: { age: 45 }, hasHypertension: true }, '轻中度', '88 - 114 次/分', '⚠️ 您有高血压，运动需注意强度！'],
  [
    { basicInfo: { age: 64, ...obese } },
    '轻度开始，逐渐增加',
    '78 - 109 次/分',
    '⚠️ 体重较大，避免对膝盖压力大的运动！',
  ],
  [{ basicInfo: { age: 50 } }, '中等', '102 - 128 次/分', ''],
  [
    { basicInfo: { age: 44, ...obese }, hasHypertension: true },
    '中等',
    '106 - 132 次/分',
    '⚠️ 您有高血压，避免憋气类运动！',
  ],
  [{ basicInfo: { age: 30, ...obese } }, '中等', '114 - 152 次/分', ''],
  [{}, '中高强度', '', ''],
]

it.each(plans)('plans sport for %j', (record, intensity, heartRate, warning) => {
  const advice = sport(record)
  expect([figure(advice, '运动强度'), figure(advice, '目标心率'), advice.warning]).toEqual([
    intensity,
    heartRate,
    warning,
  ])
})

/**
 * The first row is 10 × 50 + 6.25 × 160 - 5 × 30 - 161 = 1189, times 1.375 = 1635; for a man, + 5
 * replaces - 161. The result is then scaled by weight: × 0.8 at 80 kg, × 0.9 at 65 kg and × 1.1 at
 * 45 kg. A height of 1.6 is taken as metres and gives the same as 160.
 */
const calories: [HealthRecord['basicInfo'], calories: string, warning: string][] = [
  [{ age: 30, gender: '女', height: 160, weight: 50 }, '1635 千卡', ''],
  [{ age: 30, gender: '男', height: 160, weight: 50 }, '1863 千卡', ''],
  [{ age: 30, gender: '女', height: 1.6, weight: 50 }, '1635 千卡', ''],
  [{ age: 30, gender: '女', height: 160, weight: 80 }, '1638 千卡', '⚠️ 建议控制热量摄入，逐步减重'],
  [{ age: 30, gender: '女', height: 160, weight: 65 }, '1657 千卡', ''],
  [{ age: 30, gender: '女', height: 160, weight: 45 }, '1723 千卡', ''],
  [{ gender: '女', height: 160, weight: 80 }, '', ''],
]

it.each(calories)('estimates the calories of a day for %j', (basicInfo, expected, warning) => {
  const advice = diet({ basicInfo })
  expect([figure(advice, '每日推荐热量'), advice.warning]).toEqual([expected, warning])
})

it('gives a healthy person the balanced diet only, and an overweight person the low-calorie one', () => {
  const healthy = diet({ basicInfo: { age: 30, height: 160, weight: 50 } })
  expect(lines(healthy, '饮食原则')).toEqual(['均衡饮食，荤素搭配', '三餐规律，定时定量', '多吃蔬菜水果，少吃加工食品'])
  expect(lines(healthy, '温馨提示')).toHaveLength(3)
  // There is no age here, so the first tip asks for the missing data instead.
  const heavy = diet({ basicInfo: obese })
  expect(lines(heavy, '饮食原则')).toEqual(['控制总热量摄入', '高蛋白、高纤维、低脂肪', '少食多餐，避免暴饮暴食'])
  expect(lines(heavy, '温馨提示')?.[0]).toBe('完善年龄、身高、体重后，可为您估算每日推荐热量')
})

/**
 * A disease of 无 counts as none, unless the server's archive names a kidney disease. A
 * potassium-sparing medicine limits potassium just as a kidney disease does, and a high level in
 * the history stops it altogether.
 */
const potassium: [HealthRecord, principle: string, richFood: boolean][] = [
  [{}, '肾功能正常时多吃富钾食物', true],
  [{ medication: [{ id: 1, medicine_name: '螺内酯' }] }, '钾摄入请遵医嘱', false],
  [{ medicalHistory: { diseases: ['无'] } }, '肾功能正常时多吃富钾食物', true],
  [{ medicalHistory: { diseases: ['肾衰竭'] } }, '钾摄入请遵医嘱', false],
  [{ medicalHistory: { diseases: ['无'] }, _serverArchive: { diseases: [{ name: '肾病' }] } }, '钾摄入请遵医嘱', false],
  [{ medicalHistory: { history: ['血钾偏高'] } }, '暂停富钾食物并尽快就医复查', false],
]

it.each(potassium)('treats potassium with high blood pressure and %j', (record, principle, richFood) => {
  const advice = diet({ ...record, hasHypertension: true })
  expect(lines(advice, '饮食原则')?.[1]).toContain(principle)
  // `toBe(false)` also fails when the section is missing, as the lookup then gives undefined.
  expect(lines(advice, '推荐食物')?.includes('香蕉、橙子、土豆（含钾丰富）')).toBe(richFood)
})

it('recommends nothing rich in potassium to a person who must limit it', () => {
  const conditions = { hasHypertension: true, hasDiabetes: true, hasHyperlipidemia: true }
  // A stool of shape 1 adds the constipation advice, so its foods are checked for potassium too.
  const constipated = { checkinData: { poop: { id: 1, date: '2026-03-12', createTime: 1, shapeId: 1 } } }
  const foodsWith = (disease: string) =>
    lines(diet({ ...conditions, ...constipated, medicalHistory: { diseases: [disease] } }), '推荐食物')?.join(' ')
  for (const disease of ['血钾偏高', '慢性肾病']) expect(foodsWith(disease)).not.toMatch(/香蕉|橙子|土豆|菠菜|菌菇/)
  // Spinach alone is dropped from the line, and the other greens stay. The space at the end comes
  // from the join, so another food line must follow.
  expect(foodsWith('慢性肾病')).toContain('芹菜、西兰花（绿叶蔬菜） ')
  expect(foodsWith('痛风')).toContain('菠菜、芹菜、西兰花（绿叶蔬菜） ')
})

it('sets sleep times by age, and adds a warning for anxiety', () => {
  const times = (age?: number) => suggestSleep(profileOf({ basicInfo: { age } })).figures.map(({ value }) => value)
  expect(times(70)).toEqual(['7-8小时', '21:00 - 22:00', '5:00 - 6:00'])
  expect(times(50)).toEqual(['7-9小时', '22:00 - 23:00', '6:00 - 7:00'])
  expect(times()).toEqual(['7-9小时', '22:30 - 23:30', '6:30 - 7:30'])
  // Anxiety is set on the finished profile, so this doesn't test how it is derived from a record.
  const anxious = { ...profileOf({}), hasAnxiety: true }
  expect(suggestSleep(anxious).warning).toBe('⚠️ 睡眠问题可能与心理状态相关，建议综合调理')
})

/**
 * The cast lets a profile pass with only the fields that these cases need.
 */
const heavyElder = { age: 66, ageGroup: 'elderly', weightStatus: 'obese' } as HealthProfile

const fine = { level: 'normal', summary: '', alarming: false }
const loose = { level: 'warning', summary: '主要问题：形态偏稀', alarming: false }
const blood = { level: 'danger', summary: '主要问题：颜色偏红', alarming: true }

// An alarming analysis comes before any tendency, constipation before diarrhea, and a summary that
// isn't alarming shows only when there is neither. Without an analysis the level is empty, but the
// figure stays.
it.each([
  [{ hasConstipation: true, hasDiarrhea: true }, fine, '💡 您有便秘倾向，需要注意调理', '需要关注', 13],
  [{ hasConstipation: false, hasDiarrhea: true }, loose, '💡 您有腹泻倾向，需要注意调理', '需要关注', 10],
  [{ hasConstipation: true, hasDiarrhea: false }, blood, '主要问题：颜色偏红', '需要关注', 13],
  [{ hasConstipation: false, hasDiarrhea: false }, loose, '主要问题：形态偏稀', '需要关注', 5],
  [{ hasConstipation: false, hasDiarrhea: false }, fine, '', '很健康', 6],
  [{ hasConstipation: false, hasDiarrhea: false }, null, '', '', 6],
])('advises an elderly, heavy person on their stool: %j, %j', (conditions, analysis, warning, level, tips) => {
  const advice = suggestPoop({ ...heavyElder, ...conditions }, analysis)
  expect(advice).toMatchObject({ warning, figures: [{ value: level }] })
  expect(advice.sections.at(-1)?.lines).toHaveLength(tips)
})
