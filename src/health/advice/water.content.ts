/*
 * Supplies drinking tips as rows for `gatherAdvice`, with those for a condition kept apart from
 * the general ones. The last row praises a goal reached, so its tip ends the list.
 */
import type { HealthProfile } from '../profile/types'
import type { AdviceRule } from './rules'

/**
 * Progress is rounded and capped at 100, which lets the last row test for equality: 1995 of 2000
 * ml already counts as 100.
 */
interface WaterProfile extends HealthProfile {
  /** Percent of today's goal. */
  progress: number
}

export const waterAdvice: readonly AdviceRule<WaterProfile, 'specialTips' | 'tips'>[] = [
  {
    when: ({ hasConstipation }) => hasConstipation,
    add: { specialTips: ['💡 您有便秘倾向，建议适当增加饮水量', '早上空腹喝一杯温水，有助于刺激肠道蠕动'] },
  },
  {
    when: ({ hasHypertension }) => hasHypertension,
    add: { specialTips: ['💡 高血压患者要适量饮水，不要一次喝太多', '少量多次，避免血压波动'] },
  },
  {
    when: ({ hasDiabetes }) => hasDiabetes,
    add: { specialTips: ['💡 糖尿病患者多喝水有助于排出多余糖分', '但不要喝含糖饮料，喝白开水或淡茶'] },
  },
  {
    when: ({ ageGroup }) => ageGroup === 'elderly',
    add: {
      specialTips: ['💡 老年人口渴感减退，要主动定时喝水', '不要等到口渴了才喝', '睡前少喝水，避免夜尿多影响睡眠'],
    },
  },
  {
    add: {
      tips: [
        '少量多次，每次100-200ml',
        '不要等到口渴了才喝水',
        '早上起床后喝一杯温水',
        '饭前饭后不要大量喝水',
        '运动前后要及时补充水分',
        '最好的饮料是白开水',
      ],
    },
  },
  { when: ({ progress }) => progress === 100, add: { tips: ['今天喝水达标了，继续保持！'] } },
]
