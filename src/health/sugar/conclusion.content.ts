/*
 * Holds the headings and advice for comparing two periods of blood sugar. The heading depends on
 * how the figures changed, the advice only on the mean of the selected period.
 */
import { from, type Scale } from '../levels'
import { isLowSugar } from './levels'

export const headings = {
  muchBetter: { emoji: '📈', title: '控糖效果显著提升！', level: 'normal' },
  better: { emoji: '✅', title: '控糖效果有所改善', level: 'normal' },
  attention: { emoji: '⚠️', title: '血糖控制需要注意', level: 'warning' },
  slightlyHigher: { emoji: '📊', title: '血糖略有波动', level: 'info' },
  stable: { emoji: '⚖️', title: '血糖控制稳定', level: 'info' },
} as const

export const preventLows = '注意预防低血糖'

/**
 * Shared by the verdict and the first advice step, so both call the same means high.
 */
export const isHighMean = from(7)

/**
 * The order matters: a mean of 8 also passes the 6.1 step, so the step for 7 must come first. A
 * mean of 3.9 passes none and gets the general advice.
 */
export const adviceByMean: Scale<number, readonly string[]> = {
  steps: [
    [
      isHighMean,
      [
        '饮食方面：控制碳水化合物摄入，减少精制糖和高GI食物，增加膳食纤维',
        '运动方面：建议每周至少150分钟中等强度有氧运动，如快走、慢跑、游泳',
        '监测方面：建议增加餐后血糖监测，了解食物对血糖的影响',
        '如血糖持续偏高，建议及时就医咨询',
      ],
    ],
    [
      from(6.1),
      [
        '饮食方面：控制总热量，均衡营养，少食多餐，避免暴饮暴食',
        '运动方面：坚持规律运动，每周3-5次，每次30分钟以上',
        '生活方式：戒烟限酒，保证充足睡眠，保持良好心态',
        '定期监测：建议每周监测2-3次血糖，关注变化趋势',
      ],
    ],
    [isLowSugar, [preventLows, '建议保持规律监测', '如血糖持续偏低，建议及时就医咨询']],
  ],
  otherwise: [
    '继续保持健康的饮食习惯，均衡营养',
    '坚持规律运动，维持健康体重',
    '保持良好的生活作息，避免熬夜和过度劳累',
    '定期体检，持续关注血糖变化',
  ],
}
