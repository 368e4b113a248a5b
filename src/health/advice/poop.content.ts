/*
 * Supplies the advice on bowel health as a table of rows for `gatherAdvice`. Three conditions
 * split people into constipated, loose and regular, and further rows add tips for age, weight or a
 * day without problems. Matching rows add up in table order, so a general row stands before its
 * special cases. The last row is for everybody, and a separate simple set serves when there is no
 * profile.
 */
import { isOverweight } from '../body/bmi'
import type { HealthProfile } from '../profile/types'
import type { AdviceRule } from './rules'

export const poopParts = ['warning', 'principles', 'recommendedFoods', 'avoidFoods', 'tips'] as const

/**
 * Only the fields that the conditions read, including the weight status for `isOverweight`.
 * `hasProblem` isn't part of the profile; `suggestPoop` adds it.
 */
type Person = Pick<HealthProfile, 'hasConstipation' | 'hasDiarrhea' | 'ageGroup' | 'weightStatus'> & {
  /** The analysis of the latest day found a problem. */
  hasProblem: boolean
}

export type PoopRule = AdviceRule<Person, (typeof poopParts)[number]>

// With both conditions, only the advice on constipation is given.
const constipated = ({ hasConstipation }: Person) => hasConstipation
const loose = ({ hasConstipation, hasDiarrhea }: Person) => hasDiarrhea && !hasConstipation
/**
 * Exactly one of the three holds for a person. With both flags set, `constipated` is true while
 * `loose` and `regular` are false.
 */
const regular = ({ hasConstipation, hasDiarrhea }: Person) => !hasConstipation && !hasDiarrhea
const elderly = ({ ageGroup }: Person) => ageGroup === 'elderly'

/**
 * Regular people get no warning from this table, which leaves room for the summary of the
 * analysis. Their praise has a row of its own, so that a problem on the latest day withholds it
 * but not the general advice.
 */
export const poopRules: readonly PoopRule[] = [
  {
    when: constipated,
    add: {
      warning: ['💡 您有便秘倾向，需要注意调理'],
      principles: [
        '高纤维饮食，增加膳食纤维摄入',
        '多喝水，每天1500-2000ml',
        '规律饮食，定时排便',
        '适当运动，促进肠道蠕动',
      ],
      recommendedFoods: [
        '芹菜、菠菜、韭菜（绿叶蔬菜）',
        '香蕉、火龙果、猕猴桃（水果）',
        '燕麦、玉米、红薯（粗粮）',
        '酸奶、益生菌（调节肠道菌群）',
        '蜂蜜、黑芝麻（润肠）',
      ],
      avoidFoods: ['辛辣刺激食物', '过于精细的食物', '油炸、烧烤食物', '浓茶、咖啡（过量）'],
      tips: [
        '早上空腹喝一杯温水，刺激肠道蠕动',
        '每天吃一些粗粮，不要只吃精米白面',
        '养成定时排便的习惯，最好是早上',
        '排便时不要看手机，专心排便',
        '适当运动，如散步、腹部按摩',
        '不要长期依赖泻药，会产生依赖',
      ],
    },
  },
  {
    // Adds to the general row rather than replacing it. An elderly, overweight person with
    // constipation gets 6 general tips, 3 from here, 1 on weight and the 3 closing ones, 13 in
    // all.
    when: person => constipated(person) && elderly(person),
    add: {
      tips: [
        '⚠️ 老年人便秘更常见，要特别注意',
        '老年人不要用力排便，可能诱发心脑血管事件',
        '老年人便秘严重时请及时就医',
      ],
    },
  },
  {
    when: person => constipated(person) && isOverweight(person),
    add: { tips: ['体重较大的人更容易便秘，增加运动很重要'] },
  },
  {
    when: loose,
    add: {
      warning: ['💡 您有腹泻倾向，需要注意调理'],
      principles: ['清淡饮食，避免油腻刺激', '补充水分和电解质，防止脱水', '少食多餐，减轻肠道负担', '注意饮食卫生'],
      recommendedFoods: [
        '白粥、米汤（易消化）',
        '苹果、胡萝卜（收敛止泻）',
        '馒头、面包（碳水化合物）',
        '山药、莲子（健脾）',
      ],
      avoidFoods: [
        '辛辣刺激食物',
        '油腻、油炸食物',
        '生冷食物',
        '牛奶、乳制品（乳糖不耐受者）',
        '高纤维食物（会加重腹泻）',
      ],
      tips: [
        '多喝水，补充丢失的水分',
        '可以喝一些淡盐水或口服补液盐',
        '腹泻期间饮食要清淡，不要吃油腻的',
        '注意腹部保暖，避免受凉',
        '腹泻严重或持续超过3天请就医',
      ],
    },
  },
  {
    when: person => loose(person) && elderly(person),
    add: { tips: ['⚠️ 老年人腹泻要特别注意防止脱水', '老年人腹泻可能导致电解质紊乱，要及时补充'] },
  },
  { when: person => regular(person) && !person.hasProblem, add: { tips: ['继续保持良好的排便习惯'] } },
  {
    when: regular,
    add: {
      principles: ['均衡饮食，荤素搭配', '多喝水，保持充足水分', '规律作息，定时排便', '适当运动，保持肠道健康'],
      recommendedFoods: ['蔬菜水果', '全谷物', '酸奶、益生菌', '充足饮水'],
      tips: ['注意观察大便的颜色、形状变化', '有异常情况及时就医'],
    },
  },
  { add: { tips: ['排便健康是肠道健康的重要指标', '长期排便异常可能提示肠道疾病', '40岁以上建议定期做肠镜检查'] } },
]

/** For when the profile can't be read. */
export const simplePoopAdvice = {
  principles: ['均衡饮食', '多喝水', '规律作息'],
  recommendedFoods: ['蔬菜水果', '粗粮', '酸奶'],
  tips: ['保持良好的排便习惯', '注意观察大便变化'],
}
