/*
 * Grades hours of sleep: under 6 or over 9 gives a warning, while exactly 6 or 9 is normal.
 */
import { above, below, judge, levelOf, type Scale } from '../levels'

/** Used by the hub. */
const hubScale: Scale<number> = {
  steps: [
    [below(6), levelOf('睡眠不足', 'warning')],
    [above(9), levelOf('睡眠过长', 'warning')],
  ],
  otherwise: levelOf('正常', 'normal'),
}

export const gradeSleep = (hours: number) => judge(hubScale, hours)
