/*
 * Supplies the texts for a weight analysis: a comment and a warning looked up by weight status,
 * and rows of suggestions for `gatherAdvice`. The rows come from a function because some lines
 * contain a calorie figure worked out from the person's daily use. Rows for a status, for
 * conditions and for everybody add up in table order.
 */
import type { AdviceRule } from '../advice/rules'
import { isMinorAge } from '../levels'
import type { HealthProfile } from '../profile/types'
import { isObese, isUnderweight, type WeightStatus } from './bmi'

/**
 * The type demands a text for each status; an unknown one has an empty text.
 */
export const bmiAdvice: Record<WeightStatus, string> = {
  unknown: '',
  underweight: '体重低于正常范围，建议均衡饮食，适当增加优质蛋白和碳水摄入。',
  normal: '体重在正常范围内，继续保持健康的生活方式！',
  overweight: '体重略高于正常范围，建议适当控制饮食热量，增加有氧运动。',
  obese: '体重显著高于正常范围，会增加高血压、糖尿病等慢性病风险，建议控制饮食并加强运动。',
}

export const weightWarnings: Record<WeightStatus, string> = {
  unknown: '',
  underweight: '💡 您的体重偏轻，建议适当增重',
  normal: '',
  overweight: '⚠️ 您的体重偏重，建议适当控制',
  obese: '⚠️ 您的体重属于肥胖范围，建议积极减重',
}

export type AdvisedPerson = Pick<
  HealthProfile,
  'age' | 'gender' | 'hasHypertension' | 'hasDiabetes' | 'hasHyperlipidemia'
>

type Rule = AdviceRule<AdvisedPerson & { weightStatus: WeightStatus }, 'suggestions'>

/** `tdee` is the kilocalories used in a day. Without it the advice on eating names no figure. */
export function weightSuggestions(tdee: number | null): Rule[] {
  // With 2294 kcal a share of 0.9 gives 2064.6, shown as 2065.
  const eatLess = (share: number) =>
    tdee ? `控制饮食，每日热量摄入控制在${Math.round(share * tdee)}千卡左右` : '控制饮食'
  const eatMore = tdee ? `增加热量摄入，每日热量摄入${Math.round(1.1 * tdee)}千卡左右` : '增加热量摄入'
  return [
    {
      // Comes first so that a minor reads this caution before anything else. It doesn't stop the
      // later rows, so the advice for the weight status still follows.
      when: ({ age }) => isMinorAge(age),
      add: { suggestions: ['未成年人BMI需结合年龄、性别生长曲线评估，成人偏瘦/超重标准不直接适用，建议儿保科评估'] },
    },
    {
      when: isObese,
      add: {
        suggestions: [
          eatLess(0.8),
          '增加有氧运动，每周至少150分钟中等强度运动',
          '优先选择游泳、骑车等对膝盖压力小的运动',
          '每周减重0.5-1kg，不要追求快速减重',
          '定期监测体重、血压、血糖、血脂',
        ],
      },
    },
    {
      // Each condition has its own row, so an obese person with several gets a line for each.
      when: person => isObese(person) && person.hasHypertension,
      add: { suggestions: ['⚠️ 您有高血压，减重对控制血压非常重要'] },
    },
    {
      when: person => isObese(person) && person.hasDiabetes,
      add: { suggestions: ['⚠️ 您有糖尿病，减重有助于改善胰岛素敏感性'] },
    },
    {
      when: person => isObese(person) && person.hasHyperlipidemia,
      add: { suggestions: ['⚠️ 您有高血脂，减重有助于改善血脂'] },
    },
    {
      // Tests for this one status, so an obese person, already told 80 percent above, doesn't also
      // read 90 percent.
      when: ({ weightStatus }) => weightStatus === 'overweight',
      add: {
        suggestions: [
          eatLess(0.9),
          '增加运动，每周至少150分钟中等强度运动',
          '减少精制碳水和高糖食物摄入',
          '目标：先减到正常范围上限',
        ],
      },
    },
    {
      when: isUnderweight,
      add: {
        suggestions: [
          eatMore,
          '增加优质蛋白摄入，如鸡蛋、牛奶、鱼肉、豆制品',
          '适当增加力量训练，增加肌肉量',
          '少食多餐，增加进食次数',
          '注意均衡营养，不要只吃高热量垃圾食品',
        ],
      },
    },
    {
      when: ({ weightStatus }) => weightStatus === 'normal',
      add: {
        suggestions: ['体重正常，继续保持！', '均衡饮食，保证营养摄入', '规律运动，维持健康体重', '定期监测体重变化'],
      },
    },
    {
      add: {
        suggestions: ['体重管理是长期过程，贵在坚持', '不要过度节食或暴饮暴食', '关注体脂率，而不仅仅是体重数字'],
      },
    },
  ]
}
