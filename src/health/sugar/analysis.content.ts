/*
 * Holds the texts of the blood sugar analysis. analyzeBloodSugar picks a set by period and an
 * entry by band, replaces the raised one for minors, and adds the personal tips that fit the
 * profile. For a very high value it then swaps the warning and removes the omitted tips.
 */
import type { AdviceRule } from '../advice/rules'
import type { Level } from '../levels'
import type { HealthProfile } from '../profile/types'
import type { SugarBand } from './levels'

export interface BloodSugarAnalysis extends Level {
  tips: string[]
  /**
   * Empty for normal and raised values.
   */
  warning: string
}

/**
 * Fields may be missing, so the rules below must cope with undefined.
 */
export type SugarProfile = Partial<Pick<HealthProfile, 'age' | 'ageGroup' | 'hasDiabetes'>>

type Analyses = Record<SugarBand, BloodSugarAnalysis>

const low = { level: '低血糖', levelType: 'danger', warning: '⚠️ 低血糖，请立即补充糖分！' } as const
/**
 * Has no warning of its own, since that text names the kind of reading.
 */
const high = { level: '高血糖（糖尿病范围）', levelType: 'danger' } as const
/**
 * Has no level text, since it differs: 糖尿病前期 before a meal, 糖耐量异常 after one.
 */
const raised = { levelType: 'warning', warning: '' } as const
const normal = { level: '正常', levelType: 'normal', warning: '' } as const

/**
 * Tips that `veryHigh` omits are constants because they are removed by exact comparison: a copy
 * with other wording would stay in the list.
 */
const moreExercise = '增加运动'
const exerciseAfterMeals = '饭后适当运动'

export const beforeMeal: Analyses = {
  low: { ...low, tips: ['立即吃糖果、饼干或喝糖水', '15分钟后复测血糖', '如果症状不缓解，立即就医'] },
  high: {
    ...high,
    warning: '⚠️ 空腹血糖偏高，建议就医检查',
    tips: ['控制饮食，减少精制碳水摄入', moreExercise, '定期监测血糖'],
  },
  raised: {
    ...raised,
    level: '偏高（糖尿病前期）',
    tips: ['空腹血糖偏高，属于糖尿病前期', '通过饮食和运动可以逆转', '控制体重，减少腹部脂肪', '定期复查血糖'],
  },
  normal: { ...normal, tips: ['空腹血糖正常，继续保持！', '继续健康的饮食和运动习惯'] },
}

const afterMeal = (sugar: string): Analyses => ({
  low: { ...low, tips: ['立即吃糖果、饼干或喝糖水', '15分钟后复测血糖'] },
  high: {
    ...high,
    warning: `⚠️ ${sugar}偏高，建议就医检查`,
    tips: ['控制主食量', '先吃菜后吃主食', exerciseAfterMeals],
  },
  raised: {
    ...raised,
    level: '偏高（糖耐量异常）',
    tips: [`${sugar}偏高，属于糖耐量异常`, '减少精制碳水，增加膳食纤维', '饭后散步15-30分钟'],
  },
  normal: { ...normal, tips: [`${sugar}正常，继续保持！`] },
})

/**
 * The keys are the words periodWord returns. A period that isn't here, such as 空腹 or 餐前, gets
 * `beforeMeal`.
 */
export const atOtherTimes: ReadonlyMap<string, Analyses> = new Map([
  ['餐后', afterMeal('餐后血糖')],
  ['睡前', afterMeal('餐后血糖')],
  ['随机', afterMeal('血糖')],
])

/**
 * Replaces only the raised band. Its level type is normal, so a minor's 6.5 when fasting gives no
 * warning.
 */
export const raisedInMinor: BloodSugarAnalysis = {
  level: '血糖偏高（需按年龄评估）',
  levelType: 'normal',
  warning: '',
  tips: [
    '未成年人血糖判读需结合年龄与儿科标准，不套用成人糖尿病前期口径',
    '建议次日空腹规范复测，减少含糖饮料与甜食',
    '多次复测仍偏高建议儿科/儿童内分泌评估',
  ],
}

const relaxedTarget = '老年人血糖控制目标可适当放宽'

/**
 * The rules add up: an elderly person with diabetes gets all five tips.
 */
export const personalTips: AdviceRule<SugarProfile, 'tips'>[] = [
  {
    // Comparing with true turns a missing field into false.
    when: ({ hasDiabetes }) => hasDiabetes === true,
    add: { tips: ['定时定量用药，不要自行停药', '每天监测血糖，记录变化', '随身携带糖果，预防低血糖'] },
  },
  {
    when: ({ ageGroup }) => ageGroup === 'elderly',
    add: { tips: [relaxedTarget, '特别注意预防低血糖，低血糖对老年人危害更大'] },
  },
]

/** At such a value exercise can do harm, and no age makes it acceptable. */
export const veryHigh = {
  warning: '⚠️ 血糖过高，请立即就医',
  omittedTips: [moreExercise, exerciseAfterMeals, relaxedTarget],
}
