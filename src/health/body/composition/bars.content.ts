/*
 * Describes the bars of the body composition pages: which field they show, how its value is
 * printed, the coloured zones for men and women, and the explanations. `bars.ts` turns these
 * tables into positions on a track. It relies on zones that touch and rise: the `zones` helper
 * makes them touch by starting each one at the limit before it, but the limits themselves have to
 * be listed in rising order.
 */
import { forBoth, formatFixed, formatRounded, type ByGender, type MetricField } from './values'

/**
 * `max` belongs to the next zone, except in the last one: a BMI of 24 is in the zone from 24 to
 * 28.
 */
export interface Zone {
  label: string
  color: string
  min: number
  max: number
}

export interface BarTable {
  label: string
  field: MetricField
  /**
   * The pointer is placed by reading this text back as a number, so the unit has to stay out of
   * it.
   */
  format: (value: unknown) => string
  unit: string
  zones: ByGender<Zone[]>
  reportDesc: string
  /** Only where the result of a weighing says more than the report page. */
  weighDesc?: string
}

/**
 * Blue stands for too little in the BMI and body fat tables, but for more than the standard in
 * those of muscle, water and protein.
 */
const [blue, green, orange, red] = ['#4A90D9', '#00C9A7', '#F5A623', '#E84040']

/** Zones that touch: the first begins at `start`, each of the others where the one before it ends. */
const zones = (start: number, ...steps: [label: string, color: string, max: number][]): Zone[] =>
  steps.map(([label, color, max], index) => ({ label, color, min: steps[index - 1]?.[2] ?? start, max }))

/**
 * The bars appear in this order. Their limits are separate from those in `statuses.ts`, so a
 * change here doesn't move the status of a row.
 */
export const barTables: BarTable[] = [
  {
    label: 'BMI',
    field: 'bmi',
    format: formatFixed,
    unit: '',
    zones: forBoth(zones(15, ['偏瘦', blue, 18.5], ['标准', green, 24], ['偏胖', orange, 28], ['肥胖', red, 35])),
    reportDesc: 'BMI（身体质量指数）是国际通用的体重分级标准。BMI 18.5-24 为正常范围。',
    weighDesc:
      'BMI（身体质量指数）是国际通用的体重分级标准，通过体重与身高的比值判断体重是否健康。BMI 18.5-24 为正常范围。',
  },
  {
    label: '体脂率',
    field: 'fatRate',
    format: formatFixed,
    unit: '%',
    zones: {
      male: zones(3, ['偏低', blue, 10], ['标准', green, 20], ['偏高', orange, 25], ['肥胖', red, 40]),
      female: zones(10, ['偏低', blue, 20], ['标准', green, 25], ['偏高', orange, 32], ['肥胖', red, 45]),
    },
    reportDesc: '体脂率是人体脂肪重量占总体重的比例。男性标准 10%-20%，女性标准 20%-25%。',
    weighDesc:
      '体脂率是人体脂肪重量占总体重的比例。男性标准 10%-20%，女性标准 20%-25%。体脂率过高会增加心血管疾病、糖尿病等慢性病风险。',
  },
  {
    label: '肌肉率',
    field: 'muscleRate',
    format: formatFixed,
    unit: '%',
    zones: {
      male: zones(30, ['不足', orange, 40], ['标准', green, 55], ['优秀', blue, 70]),
      female: zones(20, ['不足', orange, 30], ['标准', green, 45], ['优秀', blue, 60]),
    },
    reportDesc: '肌肉率反映身体肌肉重量占比。肌肉量越高，基础代谢越高，越不容易发胖。',
    weighDesc:
      '肌肉率反映身体肌肉重量占比。肌肉量越高，基础代谢越高，越不容易发胖。建议通过力量训练和充足蛋白质摄入维持肌肉量。',
  },
  {
    label: '水分率',
    field: 'waterRate',
    format: formatFixed,
    unit: '%',
    zones: forBoth(zones(35, ['不足', orange, 50], ['标准', green, 65], ['充足', blue, 75])),
    reportDesc: '水分率反映体内水分占体重的比例。成年男性正常约 55%-65%，女性约 50%-60%。',
    weighDesc:
      '水分率反映体内水分占体重的比例。成年男性正常约 55%-65%，女性约 50%-60%。充足水分有助于新陈代谢和营养运输。',
  },
  {
    label: '内脏脂肪等级',
    field: 'visceralFat',
    format: formatRounded,
    unit: '级',
    zones: forBoth(zones(0, ['正常', green, 9], ['警惕', orange, 14], ['危险', red, 30])),
    reportDesc:
      '内脏脂肪是围绕腹腔脏器的脂肪，与心血管疾病、糖尿病密切相关。等级 1-9 为正常，10-14 为偏高，15 以上需积极干预。',
  },
  {
    label: '蛋白质比例',
    field: 'proteinPercentageRate',
    format: formatFixed,
    unit: '%',
    zones: forBoth(zones(10, ['不足', orange, 16], ['标准', green, 20], ['充足', blue, 25])),
    reportDesc: '蛋白质是构成肌肉、器官和免疫系统的基础物质。比例偏低可能导致免疫力下降、肌肉流失。',
    weighDesc:
      '蛋白质是构成肌肉、器官和免疫系统的基础物质。比例偏低可能导致免疫力下降、肌肉流失。建议每天摄入优质蛋白如鸡蛋、鱼虾、豆制品。',
  },
]
