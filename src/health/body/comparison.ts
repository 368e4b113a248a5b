import { levelOf, type Level } from '../levels'
import { weightStatusOf, type WeightStatus } from './bmi'
import { afterGain, afterLoss, unchanged } from './comparison.content'

/** The comparison says "偏重" where `weightStatusTexts` says "超重". */
const bmiLevels: Record<WeightStatus, Level<string>> = {
  unknown: levelOf('--', ''),
  underweight: levelOf('偏瘦', 'info'),
  normal: levelOf('正常', 'normal'),
  overweight: levelOf('偏重', 'warning'),
  obese: levelOf('肥胖', 'danger'),
}

export const bmiLevelOf = (bmi: number | null) => bmiLevels[weightStatusOf(bmi)]

/** What a change of so many kilograms means at the BMI that it led to. Without a BMI it only tells the change. */
export function weightChangeSummary({ change, days, bmi }: { change: number; days: number; bmi: number }): string {
  const status = weightStatusOf(bmi)
  if (!change) return unchanged[status]
  const since = `相比${days ? `${days}天` : '今天'}`
  const amount = `${Math.abs(change).toFixed(2)}kg`
  if (change < 0) return `${since}前，体重下降了 ${amount}${afterLoss[status]}`
  const gained = status === 'underweight' ? `${since}前，体重增加了` : `${since}前，体重上升了`
  return `${gained} ${amount}${afterGain[status]}`
}
