import { markOfBloodPressure, type Pressure } from '@/health/pressure/levels'
import { readingOn, type DatedPressure } from '@/health/pressure/statistics'
import { periodRange, shiftDay, type DayRange, type Period } from '@/lib/periods'
import { figureOf } from '../pressureReadings'
import { fullScale } from './trend'

export const rangeText = ({ start, end }: DayRange) => (start === end ? start : `${start} 至 ${end}`)

function changeOf(series: keyof Pressure, current?: Pressure, previous?: Pressure) {
  const change = current && previous ? current[series] - previous[series] : 0
  if (!current || !change) return { text: '--', percent: 0, level: 'none' }
  // A fall is no good news when it ends too low.
  const levelOfFall = markOfBloodPressure(current.systolic, current.diastolic) === 'info' ? 'info' : 'normal'
  return {
    text: `${change > 0 ? '+' : ''}${change}`,
    percent: Math.min(100, (Math.abs(change) / fullScale) * 100),
    level: change > 0 ? 'danger' : levelOfFall,
  }
}

/** Compares today's last reading with that of the first day of the period before. */
export function comparePressure(readings: readonly DatedPressure[], period: Period, today: string) {
  const before = periodRange(shiftDay(today, period, -1), period)
  const [current, previous] = [readingOn(readings, today), readingOn(readings, before.start)]
  return {
    selectDateRangeText: rangeText(periodRange(today, period)),
    compareDateRangeText: rangeText(before),
    values: [current?.systolic || '--', current?.diastolic || '--'],
    changes: [changeOf('systolic', current, previous), changeOf('diastolic', current, previous)],
    note: noteOn(before.start, current, previous),
  }
}

/** Tells which two readings are compared, or which one is missing. */
function noteOn(compareDay: string, current?: Pressure, previous?: Pressure): string {
  if (!current) return '今天还没有测量，暂时无法对比'
  if (!previous) return `${compareDay} 没有测量记录，无法对比`
  return `今天与 ${compareDay}（${figureOf(previous)}）相比`
}
