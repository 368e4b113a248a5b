/*
 * Holds the table from which the home page's one main concern is chosen. The steps run from the
 * most to the least pressing, and the first whose test holds builds the card, so their order is a
 * rule and not a matter of layout. When none holds, there is no concern.
 */
import { bmiLimits, isObese, isOverweight, isUnderweight } from '@/health/body/bmi'
import { hasHighFat, leftToGo, type Body } from '@/health/body/metrics'
import type { Scale } from '@/health/levels'
import { pageAddress, type Address } from '@/kit/address'

export interface CoreFocus {
  icon: string
  name: string
  val: string
  status: string
  color: string
  suggestion: string
  causality: string
  /**
   * A real gap for obesity and overweight: BMI 29.3 is 1.3 points from the limit of 28. For body
   * fat it names the limit, and for a low weight it gives advice.
   */
  distance: string
  actionText: string
  actionUrl: Address
}

/**
 * `as const` keeps the path a literal type instead of widening it to string.
 */
const dietPlan = { actionText: '查看膳食方案', actionUrl: '/pages/diet/family-diet-plan/family-diet-plan' } as const
const sportAdvice = {
  actionText: '查看运动建议',
  actionUrl: pageAddress('/pages/health-checkin/health-checkin', { tab: 'sport' }),
} as const

/** High body fat ranks above a low weight because it is easier to overlook. */
export const focuses: Scale<Body, (body: Body) => CoreFocus | null> = {
  steps: [
    [
      isObese,
      ({ bmi }) => ({
        icon: '⚖️',
        name: 'BMI',
        val: bmi.toFixed(1),
        status: '肥胖',
        color: '#e74c3c',
        suggestion: `BMI ${bmi.toFixed(1)}，建议先从晚餐减量开始，每天少300大卡`,
        causality: 'BMI降到28以下，健康年龄可年轻1-2岁',
        distance: `离超重线还差${leftToGo(bmi - bmiLimits.obese)}个点`,
        ...dietPlan,
      }),
    ],
    [
      isOverweight,
      ({ bmi, weight, heaviest }) => ({
        icon: '⚖️',
        name: 'BMI',
        val: bmi.toFixed(1),
        status: '超重',
        color: '#F59E0B',
        suggestion: `BMI ${bmi.toFixed(1)}，建议每周3次有氧运动、晚餐主食减两成`,
        causality: 'BMI降到24以下即进入健康体重范围',
        distance: `离健康体重还差${leftToGo(weight - heaviest)}kg`,
        ...dietPlan,
      }),
    ],
    [
      hasHighFat,
      ({ bodyFat, isMale }) => ({
        icon: '🔬',
        name: '体脂率',
        val: `${bodyFat}%`,
        status: '隐形肥胖',
        color: '#F59E0B',
        suggestion: '体重正常但体脂偏高，建议增肌减脂、补充优质蛋白',
        causality: '体脂降到标准范围，身体状态会更上一层楼',
        distance: isMale ? '男性体脂建议≤24%' : '女性体脂建议≤29%',
        ...sportAdvice,
      }),
    ],
    [
      isUnderweight,
      ({ bmi }) => ({
        icon: '🍽️',
        name: 'BMI',
        val: bmi.toFixed(1),
        status: '偏瘦',
        color: '#3B82F6',
        suggestion: 'BMI 偏低，建议均衡增加营养、配合力量训练',
        causality: 'BMI升到18.5以上即进入健康体重范围',
        distance: '注意优质蛋白与主食摄入',
        ...dietPlan,
      }),
    ],
  ],
  // A function like the results of the steps, because the caller calls whatever `judge` returns.
  otherwise: () => null,
}
