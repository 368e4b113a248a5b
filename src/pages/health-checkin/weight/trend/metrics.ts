/*
 * Defines the metrics of the trend page, each with a `read` function that takes its value from a
 * weight record. Weight and BMI are read from every record, the others only from weighings.
 * Readers build on each other: `leanShare` uses `fat`, and water and lean body mass use
 * `leanShare` where the scale gave no figure.
 */
import { numberOf, oneDecimal } from '@/lib/numbers'
import type { Weight } from '@/services/checkins'
import type { ScaleBodyData } from '@/services/scale'

/** Gives 0 where the value isn't known. */
type Read = (record: Weight) => number

export interface TrendMetric {
  key: string
  name: string
  unit: string
  read: Read
}

/** A weight that was typed on the day of a weighing only shares its body data, which must not count twice. */
function measured(field: keyof ScaleBodyData, derive?: Read): Read {
  // The scale's own figure wins; the derived one steps in when it is missing or 0.
  return record => (record.isWeighing ? numberOf(record.bodyData?.[field]) || (derive?.(record) ?? 0) : 0)
}

const fat = measured('fatRate')
const muscle = measured('muscleRate')
/**
 * An unknown fat rate gives 0 rather than a share of 1, so nothing is derived from it. A rate of
 * 25 gives 0.75.
 */
const leanShare: Read = record => fat(record) && 1 - fat(record) / 100
const water = measured('waterRate', record => oneDecimal(70 * leanShare(record)))
/**
 * The rate is in percent, so the product is already in hundredths of a kilogram: 80 × 40.5 = 3240,
 * which gives 32.4.
 */
const muscleMass = measured('muscleKg', record => Math.round(record.weight * muscle(record)) / 100)
const leanBodyMass = measured('notFatWeight', record => Math.round(record.weight * leanShare(record) * 100) / 100)

/**
 * `as const` with `satisfies` keeps the literal keys and names while still checking the shape.
 * Weight must stay first, because `metricOf` falls back on it.
 */
export const weightTrendMetrics = [
  { key: 'weight', name: '体重', unit: 'kg', read: ({ weight }) => weight },
  { key: 'bmi', name: 'BMI', unit: '', read: ({ bmi }) => bmi },
  { key: 'fat', name: '体脂率', unit: '%', read: fat },
  { key: 'water', name: '体水分', unit: '%', read: water },
  { key: 'muscle', name: '骨骼肌率', unit: '%', read: muscle },
  { key: 'bmr', name: '基础代谢率', unit: 'kcal', read: measured('BMR') },
  { key: 'muscleMass', name: '肌肉量', unit: 'kg', read: muscleMass },
  { key: 'bodyAge', name: '体年龄', unit: '岁', read: measured('bodyAge') },
  { key: 'visceralFat', name: '内脏脂肪等级', unit: '级', read: measured('visceralFat') },
  { key: 'protein', name: '蛋白质', unit: '%', read: measured('proteinPercentageRate') },
  { key: 'boneMass', name: '骨量', unit: 'kg', read: measured('boneKg') },
  { key: 'subcutaneousFat', name: '皮下脂肪率', unit: '%', read: measured('subcutaneousFatRate') },
  { key: 'healthScore', name: '健康分数', unit: '分', read: measured('bodyScore') },
  { key: 'leanBodyMass', name: '去脂体重', unit: 'kg', read: leanBodyMass },
] as const satisfies readonly TrendMetric[]

export const metricOf = (key: string): TrendMetric =>
  weightTrendMetrics.find(metric => metric.key === key) ?? weightTrendMetrics[0]
