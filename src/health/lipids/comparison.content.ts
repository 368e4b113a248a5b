/*
 * Holds the sentences from which the lipid comparison builds its conclusion.
 */
import type { ChangeType } from '@/lib/comparison'
import type { LevelType } from '../levels'
import type { LipidKey } from './levels'

export const noReadings = '暂无数据，无法进行对比分析'
export const emptyPeriod = '选择的时间段没有数据，请重新选择有数据的时间段'

/**
 * A rise is good news for HDL and bad news for the other three. The sentences have no final full
 * stop, because `buildLipidConclusion` joins them with "；" and adds it.
 */
export const changeSentences: Record<LipidKey, Record<ChangeType, string>> = {
  totalCholesterol: {
    up: '总胆固醇水平较前升高，建议减少高胆固醇食物摄入，如动物内脏、蛋黄等，增加膳食纤维摄入',
    down: '总胆固醇水平较前下降，情况向好，建议继续保持健康的饮食习惯',
    none: '总胆固醇水平保持稳定',
  },
  triglyceride: {
    up: '甘油三酯水平较前升高，建议控制精制糖和碳水化合物摄入，增加有氧运动',
    down: '甘油三酯水平较前下降，继续保持健康饮食和规律运动',
    none: '甘油三酯水平保持稳定',
  },
  hdl: {
    up: '高密度脂蛋白（好胆固醇）水平较前升高，这是好现象，说明血管保护能力增强',
    down: '高密度脂蛋白（好胆固醇）水平较前下降，建议增加有氧运动，提升好胆固醇水平',
    none: '高密度脂蛋白水平保持稳定',
  },
  ldl: {
    up: '低密度脂蛋白（坏胆固醇）水平较前升高，需特别注意，这是动脉粥样硬化的主要危险因素',
    down: '低密度脂蛋白（坏胆固醇）水平较前下降，这是非常好的变化，继续保持',
    none: '低密度脂蛋白水平保持稳定',
  },
}

/**
 * Keyed by the worst level among the measured values.
 */
export const overallSentences: Record<LevelType, string> = {
  danger: '整体血脂水平偏高，存在较高心血管疾病风险，建议及时就医，遵医嘱进行治疗',
  warning: '整体血脂处于边缘升高状态，需加强生活方式干预，控制饮食，增加运动，定期监测',
  normal: '整体血脂水平正常，心血管疾病风险较低，继续保持健康的生活方式',
}

/**
 * For measured values that are all normal while others are missing. The names are joined with "、".
 */
export const incompleteSentence = (missing: readonly string[]) =>
  `已测项目在正常范围内，但缺少${missing.join('、')}的数据，暂时无法判断整体血脂水平`
