/*
 * Picks advice for a set of body values by running them through an ordered list of rules. A rule
 * is tried just when its field was measured, and the first three that hold are joined into one
 * text, so the order of the list decides what gets dropped.
 */
import { below, from } from '../../levels'
import { bmiLimits, weightStatusOf } from '../bmi'
import { countsAsMale, measured, type BodyData, type MetricField } from './values'

type Rule = readonly [field: MetricField, holds: (value: number, isMale: boolean) => boolean, sentence: string]

/** The most important first. */
const rules: Rule[] = [
  ['bmi', from(bmiLimits.overweight), '体重超标，建议控制热量摄入，每天有氧运动30分钟'],
  ['bmi', below(bmiLimits.normal), '体重偏轻，建议增加优质蛋白和主食摄入'],
  ['bmi', bmi => weightStatusOf(bmi) === 'normal', '体重标准，继续保持'],
  ['visceralFat', from(10), '内脏脂肪偏高，减少精制碳水和油炸食品'],
  ['fatRate', (rate, isMale) => rate > (isMale ? 25 : 32), '体脂率偏高，建议增加力量训练'],
  ['proteinPercentageRate', below(16), '蛋白质比例偏低，多吃鸡胸肉、鱼虾、豆制品'],
  ['waterRate', below(50), '水分率偏低，每天饮水不少于1500ml'],
  ['bodyScore', from(85), '身体状态不错，继续保持健康的生活方式'],
]

/** At most three sentences, and none about a value that wasn't measured. */
export function buildHealthAdvice(bmi: number, body: BodyData, gender: string): string {
  // The `bmi` argument is spread last, so it wins over one in `body`.
  const values = { ...body, bmi }
  const matching = rules.filter(([field, holds]) => {
    const value = measured(values, field)
    return value !== null && holds(value, countsAsMale(gender))
  })
  return matching
    .slice(0, 3)
    .map(([, , sentence]) => sentence)
    .join('；')
}
