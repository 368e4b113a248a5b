/*
 * Holds the Chinese texts of the lipid advice together with the conditions that select them. The
 * overall level picks the warning, the table of names turns each abnormal value into a label, and
 * the rules add foods and tips, first according to the values and then to the person.
 * buildLipidSuggestions hands the rules a profile merged with the test, so a condition can look at
 * either.
 */
import type { AdviceRule } from '../advice/rules'
import type { LevelType } from '../levels'
import type { HealthProfile } from '../profile/types'
import { levelIn, lipidOverallLevel, type LipidKey, type LipidTest } from './levels'

export type LipidProfile = Pick<HealthProfile, 'hasHypertension' | 'hasDiabetes' | 'ageGroup'>
type Tested = LipidProfile & { test: LipidTest }

export const warnings: Record<LevelType, string> = {
  danger: '⚠️ 血脂明显升高，建议就医检查',
  warning: '⚠️ 血脂偏高，需要注意饮食和运动',
  normal: '',
}

/** In the order in which they are listed. */
export const abnormalNames: readonly (readonly [LipidKey, LevelType, string])[] = [
  ['totalCholesterol', 'danger', '总胆固醇升高'],
  ['totalCholesterol', 'warning', '总胆固醇边缘升高'],
  ['triglyceride', 'danger', '甘油三酯升高'],
  ['triglyceride', 'warning', '甘油三酯边缘升高'],
  ['ldl', 'danger', '低密度脂蛋白升高'],
  ['ldl', 'warning', '低密度脂蛋白边缘升高'],
  ['hdl', 'warning', '高密度脂蛋白降低'],
]

export const lipidParts = ['principles', 'recommendedFoods', 'avoidFoods', 'tips'] as const

/**
 * Rules without `when` apply to everyone, and texts come out in the order of the rules, which a
 * test checks. A healthy person gets the 5 foods to avoid and 5 general tips; a triglyceride of
 * 1.7 raises that to 7 and 8.
 */
export const lipidRules: readonly AdviceRule<Tested, (typeof lipidParts)[number]>[] = [
  {
    add: {
      principles: ['低脂饮食，减少饱和脂肪摄入', '增加膳食纤维摄入', '限制胆固醇摄入', '控制总热量，维持健康体重'],
      recommendedFoods: [
        '燕麦、糙米、全麦面包（全谷物）',
        '豆类、豆制品',
        '深海鱼（三文鱼、鳕鱼）',
        '坚果（核桃、杏仁，适量）',
        '蔬菜、水果',
        '橄榄油、茶籽油',
      ],
      avoidFoods: ['动物内脏、肥肉', '黄油、奶油、油炸食品', '蟹黄、鱼子', '椰子油、棕榈油', '糕点、甜品'],
    },
  },
  {
    when: ({ test }) => levelIn(test, 'triglyceride') !== 'normal',
    add: {
      avoidFoods: ['含糖饮料、甜点', '酒精'],
      tips: [
        '⚠️ 甘油三酯高：特别注意控制碳水化合物和甜食',
        '减少精制糖、含糖饮料的摄入',
        '限制饮酒，酒精会显著升高甘油三酯',
      ],
    },
  },
  {
    when: ({ test }) => levelIn(test, 'ldl') !== 'normal',
    add: {
      tips: [
        '⚠️ 低密度脂蛋白高：这是"坏胆固醇"，要特别注意',
        '减少饱和脂肪和反式脂肪摄入',
        '增加可溶性膳食纤维（如燕麦、豆类）',
      ],
    },
  },
  {
    // Here abnormal means low. An HDL of 0 was not measured and counts as normal, so it brings no
    // tips.
    when: ({ test }) => levelIn(test, 'hdl') !== 'normal',
    add: {
      tips: [
        '💡 高密度脂蛋白低：这是"好胆固醇"，要想办法升高',
        '增加有氧运动可以提高高密度脂蛋白',
        '戒烟，吸烟会降低高密度脂蛋白',
        '适量摄入健康脂肪，如橄榄油、坚果',
      ],
    },
  },
  {
    when: ({ hasHypertension }) => hasHypertension,
    add: { tips: ['⚠️ 您有高血压，血脂控制更要严格', '高血压+高血脂 = 心脑血管疾病高风险', '建议同时控制血压和血脂'] },
  },
  {
    when: ({ hasDiabetes }) => hasDiabetes,
    add: { tips: ['⚠️ 您有糖尿病，血脂控制目标更严格', '糖尿病患者常伴有血脂异常', '建议定期监测血脂'] },
  },
  {
    when: ({ ageGroup }) => ageGroup === 'elderly',
    add: { tips: ['老年人血脂控制目标可适当放宽', '具体目标请咨询医生'] },
  },
  {
    add: {
      tips: [
        '有氧运动对降血脂效果最好，每周至少150分钟',
        '坚持长期运动，至少3个月才能看到明显效果',
        '戒烟限酒',
        '控制体重，肥胖会加重血脂异常',
        '定期复查血脂，观察变化趋势',
      ],
    },
  },
  {
    // Stays last, so that the advice to see a doctor ends the list.
    when: ({ test }) => lipidOverallLevel(test).levelType === 'danger',
    add: { tips: ['⚠️ 您的血脂升高较明显，建议及时就医', '在医生指导下决定是否需要药物治疗'] },
  },
]
