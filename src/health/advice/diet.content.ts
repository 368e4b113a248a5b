/*
 * Supplies the dietary advice as a table of rows, each pairing a condition with lines for one or
 * more parts of the advice. `suggestDiet` adds the calorie and potassium results to a profile, and
 * `gatherAdvice` joins the lines of the matching rows in table order, so moving a row changes the
 * order the reader sees. Several rows can match one person, and the last has no condition. The two
 * lists at the end stand in when no principle applies or the profile can't be read.
 */
import { isOverweight } from '../body/bmi'
import type { PotassiumLevel } from '../potassium/policy'
import type { HealthProfile } from '../profile/types'
import type { AdviceRule } from './rules'

interface DietProfile extends HealthProfile {
  /** Kilocalories; null until age, height and weight are known. */
  dailyCalorie: number | null
  /** Matters with hypertension only. */
  potassium?: PotassiumLevel
}

/**
 * `gatherAdvice` returns a list for each name here, empty if no row fills it. `as const` keeps the
 * literal names, so a row that adds to a misspelt part fails the type check.
 */
export const dietParts = ['warning', 'principles', 'foods', 'avoid', 'tips'] as const

export type DietRule = AdviceRule<DietProfile, (typeof dietParts)[number]>

export const dietRules: readonly DietRule[] = [
  {
    // Excludes the next row: without a calorie figure the reader is asked for the missing data,
    // and an obese person gets no warning here.
    when: ({ dailyCalorie }) => dailyCalorie === null,
    add: { tips: ['完善年龄、身高、体重后，可为您估算每日推荐热量'] },
  },
  {
    when: ({ dailyCalorie, weightStatus }) => dailyCalorie !== null && weightStatus === 'obese',
    add: { warning: ['⚠️ 建议控制热量摄入，逐步减重'] },
  },
  { when: ({ hasHypertension }) => hasHypertension, add: { principles: ['低盐饮食，每日食盐不超过5克'] } },
  {
    when: ({ potassium }) => potassium === 'restrict',
    add: { principles: ['血钾偏高：暂停富钾食物并尽快就医复查，勿自行补钾'] },
  },
  {
    when: ({ potassium }) => potassium === 'caution',
    add: { principles: ['肾功能异常或正在服用保钾/升钾药物，钾摄入请遵医嘱，不盲目补钾、不用低钠盐'] },
  },
  {
    // Bananas stay in this line, because `suggestDiet` strips them only at the levels 'restrict'
    // and 'caution'.
    when: ({ potassium }) => potassium === 'encourage',
    add: {
      principles: ['肾功能正常时多吃富钾食物，帮助排钠（食物来源即可，不用补剂）'],
      foods: ['香蕉、橙子、土豆（含钾丰富）'],
    },
  },
  {
    // Stands apart from the first row on hypertension so that the potassium principle comes
    // between the salt limit and the advice on fat.
    when: ({ hasHypertension }) => hasHypertension,
    add: {
      principles: ['低脂饮食，控制体重'],
      foods: ['菠菜、芹菜、西兰花（绿叶蔬菜）', '燕麦、糙米（全谷物）', '低脂牛奶、酸奶'],
      avoid: ['咸菜、腌制品、酱菜', '火腿肠、腊肉、香肠', '方便面、薯片、膨化食品', '酱油、味精、各种酱料'],
      tips: ['用葱姜蒜、柠檬等调味，减少盐的使用', '外出就餐时要求少放盐', '注意隐形盐，如面包、饼干里也有盐'],
    },
  },
  {
    when: ({ hasDiabetes }) => hasDiabetes,
    add: {
      principles: ['控制总热量，少食多餐', '低GI饮食，选择升糖慢的食物', '主食定量，粗细搭配'],
      foods: [
        '糙米、燕麦、藜麦（低GI主食）',
        '绿叶蔬菜（不限量）',
        '鱼、虾、鸡胸肉（优质蛋白）',
        '苹果、柚子、草莓（低GI水果）',
      ],
      avoid: ['白米饭、白面包、白面条（精制碳水）', '糖果、蛋糕、甜点', '含糖饮料、果汁', '油炸食品、肥肉'],
      tips: ['先吃菜，再吃肉，最后吃主食', '水果在两餐之间吃，不要饭后吃', '定时定量，规律进餐'],
    },
  },
  {
    when: ({ hasHyperlipidemia }) => hasHyperlipidemia,
    add: {
      principles: ['低脂饮食，减少饱和脂肪摄入', '增加膳食纤维摄入', '限制胆固醇摄入'],
      foods: ['燕麦、糙米、全麦面包', '豆类、豆制品', '深海鱼（三文鱼、鳕鱼）', '坚果（核桃、杏仁，适量）'],
      avoid: ['动物内脏、肥肉', '黄油、奶油、油炸食品', '蟹黄、鱼子', '椰子油、棕榈油'],
      tips: ['用橄榄油、茶籽油代替动物油', '多吃深海鱼，每周2-3次', '每天吃一小把坚果（约20g）'],
    },
  },
  {
    when: ({ hasConstipation }) => hasConstipation,
    add: {
      principles: ['高纤维饮食，增加膳食纤维', '多喝水，每天1500-2000ml', '规律饮食，定时排便'],
      foods: ['芹菜、菠菜、韭菜（粗纤维蔬菜）', '香蕉、火龙果、猕猴桃', '燕麦、玉米、红薯', '酸奶、益生菌食品'],
      avoid: ['辛辣刺激食物', '过于精细的食物', '油炸、烧烤食物'],
      tips: ['早上空腹喝一杯温水', '每天吃点粗粮'],
    },
  },
  {
    when: isOverweight,
    add: {
      principles: ['控制总热量摄入', '高蛋白、高纤维、低脂肪', '少食多餐，避免暴饮暴食'],
      tips: ['细嚼慢咽，每口饭嚼20次以上', '饭前喝杯水，增加饱腹感', '晚餐要早吃、少吃'],
    },
  },
  { add: { tips: ['每天喝够水，1500-2000ml', '少吃外卖，自己做饭更健康', '食物多样化，不要偏食'] } },
]

/** Removed from the recommended foods for people who must limit potassium. */
export const richInPotassium = /(菠菜|香蕉)、/g

/** For people to whom no special principle applies. */
export const balancedDiet = ['均衡饮食，荤素搭配', '三餐规律，定时定量', '多吃蔬菜水果，少吃加工食品']

/** For when the profile can't be read. */
export const simpleDiet = {
  principles: ['均衡饮食，荤素搭配', '三餐规律，定时定量'],
  foods: ['蔬菜水果', '全谷物', '优质蛋白'],
  avoid: ['油炸食品', '高糖饮料', '加工食品'],
  tips: ['多喝水', '少吃外卖', '食物多样化'],
}
