/*
 * Supplies bedtimes by age group and a table of sleep tips by condition. The times are looked up
 * directly, while the tips of all matching rows are joined in table order, ending with the general
 * ones.
 */
import type { HealthProfile } from '../profile/types'
import type { AdviceRule } from './rules'

export interface SleepTimes {
  recommendedHours: string
  bedtime: string
  wakeTime: string
}

/**
 * Shared by the young and the unknown group, so a change here affects both.
 */
const usualSleep = { recommendedHours: '7-9小时', bedtime: '22:30 - 23:30', wakeTime: '6:30 - 7:30' }

/**
 * The `Record` type demands an entry for each age group, so `suggestSleep` can look one up without
 * a default.
 */
export const sleepTimes: Record<HealthProfile['ageGroup'], SleepTimes> = {
  elderly: { recommendedHours: '7-8小时', bedtime: '21:00 - 22:00', wakeTime: '5:00 - 6:00' },
  middle: { recommendedHours: '7-9小时', bedtime: '22:00 - 23:00', wakeTime: '6:00 - 7:00' },
  young: usualSleep,
  unknown: usualSleep,
}

export const sleepParts = ['warning', 'tips'] as const

export const sleepRules: readonly AdviceRule<HealthProfile, (typeof sleepParts)[number]>[] = [
  {
    when: ({ ageGroup }) => ageGroup === 'elderly',
    add: { tips: ['老年人睡眠减少是正常现象，不必焦虑', '中午可以小憩20-30分钟，但不要睡太久'] },
  },
  {
    when: ({ hasHypertension }) => hasHypertension,
    add: {
      tips: ['保证充足睡眠对控制血压非常重要', '睡前不要喝浓茶、咖啡', '睡眠不好会导致血压升高，形成恶性循环'],
    },
  },
  {
    when: ({ hasDiabetes }) => hasDiabetes,
    add: { tips: ['规律睡眠有助于血糖稳定', '不要熬夜，熬夜会影响胰岛素敏感性'] },
  },
  {
    // One row tests three flags, so a person with several of them still gets the warning and tips
    // once.
    when: ({ hasMentalIssue, hasAnxiety, hasDepression }) => hasMentalIssue || hasAnxiety || hasDepression,
    add: {
      warning: ['⚠️ 睡眠问题可能与心理状态相关，建议综合调理'],
      tips: [
        '睡前1小时不要看手机，避免蓝光刺激',
        '可以尝试冥想、深呼吸放松',
        '如果长期失眠，建议寻求专业帮助',
        '白天适当运动，有助于晚上睡眠',
      ],
    },
  },
  {
    add: {
      tips: [
        '保持规律的作息时间，周末也不要熬夜',
        '卧室保持安静、黑暗、凉爽',
        '睡前1小时避免使用电子设备',
        '睡前可以泡脚、喝杯温牛奶',
      ],
    },
  },
]

/** For when the profile can't be read. */
export const simpleSleepTips = ['规律作息', '睡前不看手机', '保持卧室安静']
