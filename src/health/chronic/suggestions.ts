// What the home pages of the three diseases suggest.
import { mean } from '@/lib/numbers'
import { levelIn, type LipidTest } from '../lipids/levels'
import type { Pressure } from '../pressure/levels'
import { isLowSugar } from '../sugar/levels'
import { isLowOrDangerous, lipidBadge, pressureBadge, sugarBadge, type LevelBadge } from './levels'

/**
 * A missing badge bars praise too, so a latest reading that can't be graded never counts as good
 * control.
 */
const mayPraise = (latest: LevelBadge | undefined) => latest !== undefined && !isLowOrDangerous(latest)

/**
 * Keeps the given order, so the closing advice, which is passed last and without a condition, ends
 * the list.
 */
const linesThatHold = (...lines: (string | false)[]) => lines.filter(line => line !== false)

interface PressureStats {
  avgSystolic: number
  avgDiastolic: number
  normalCount: number
  totalCount: number
}

export function pressureSuggestions(stats: PressureStats | undefined, latest: Pressure | undefined): string[] {
  if (!stats) return ['开始记录血压，了解你的健康趋势 📊']
  const { avgSystolic, avgDiastolic, normalCount, totalCount } = stats
  const isControlled = avgSystolic < 140 && avgDiastolic < 90 && mayPraise(latest && pressureBadge(latest))
  // The share must be below 0.7: 6 of 10 gives the line, 7 of 10 doesn't. With a total of 0 the
  // division gives NaN, which isn't below 0.7 either.
  return linesThatHold(
    normalCount / totalCount < 0.7 && '血压达标率偏低，建议规律测量并注意饮食',
    avgSystolic >= 140 && '近期平均血压偏高，建议减少盐摄入，每天<5g',
    isControlled && '血压控制良好，继续保持！🎉',
    '建议每天早晚各测1次，固定时间更准确',
  )
}

/** The readings are newest first. */
export function sugarSuggestions(readings: readonly { value?: number }[]): string[] {
  if (!readings.length) return ['开始记录血糖，了解你的健康趋势 📊']
  // The cut to seven comes before the readings without a value are dropped, so such a reading
  // still uses up one of the seven places.
  const average = mean(readings.slice(0, 7).flatMap(({ value }) => value ?? []))
  const isControlled = average < 7 && !isLowSugar(average) && mayPraise(sugarBadge(readings[0]?.value))
  return linesThatHold(
    average >= 7 && '近期平均血糖偏高，注意控制碳水摄入，按时用药',
    isLowSugar(average) && '出现过低血糖，建议随身携带糖果，定时定量进餐',
    isControlled && '血糖控制良好，继续保持！🎉',
    '建议空腹及餐后2小时各测1次，记录更全面',
  )
}

export function lipidSuggestions(latest: LipidTest | undefined): string[] {
  if (!latest) return ['开始记录血脂，了解你的健康趋势 📊']
  // Without a level just the closing line remains. Praise also needs a normal HDL, which the badge
  // ignores: a total cholesterol of 4.5 is praised alone, but not together with an HDL of 0.8.
  const level = lipidBadge(latest)?.level
  return linesThatHold(
    level === 'high' && '血脂偏高，建议低脂饮食，减少动物内脏和油炸食品',
    level === 'elevated' && '血脂边缘升高，注意控制饮食，增加有氧运动',
    level === 'normal' && levelIn(latest, 'hdl') === 'normal' && '血脂控制良好，继续保持健康饮食！🎉',
    '建议每3-6个月复查一次血脂四项',
  )
}
