import { spread, valueAxis, type Bar, type Dot, type Tick } from '@/components/charts/geometry'
import { markOfBloodPressure } from '@/health/pressure/levels'
import { readingOn, type DatedPressure } from '@/health/pressure/statistics'
import { partsOfDay, shiftDay, type Period } from '@/lib/periods'
import { figureOf, shortDay } from '../pressureReadings'

/** In mmHg, for the chart and for the bars of the comparison. */
export const fullScale = 220

const { yOf, ticks } = valueAxis(0, fullScale, fullScale / 4)
export const trendTicks = ticks.map(({ at, text }) => ({ at, text: at === 0 || at === 100 ? text : '' }))

export const markNames = { normal: '正常', danger: '偏高', info: '偏低' }

/** Which days a chart shows: today, and one day for each step back. */
interface Steps {
  count: number
  step: Period
  labelOf: (day: string, stepsBack: number) => Omit<Tick, 'at'>
  caption: string
}

const lastDays: Steps = { count: 7, step: 'day', labelOf: day => ({ text: shortDay(day) }), caption: '最近7天' }

const stepsOf: Record<Period, Steps> = {
  day: lastDays,
  week: lastDays,
  month: {
    count: 4,
    step: 'week',
    labelOf: (day, stepsBack) => ({ text: `第${stepsBack + 1}周`, note: shortDay(day) }),
    caption: '每周取一天',
  },
  year: {
    count: 12,
    step: 'month',
    labelOf: day => ({ text: `${partsOfDay(day).month}月` }),
    caption: '每月取同一天',
  },
}

function pointAt(x: number, reading: DatedPressure) {
  const { date, systolic, diastolic } = reading
  const level = markOfBloodPressure(systolic, diastolic)
  const upper: Dot = { x, y: yOf(systolic), level, figure: String(systolic) }
  const lower: Dot | undefined = diastolic
    ? { x, y: yOf(diastolic), level, figure: String(diastolic), figureBelow: true }
    : undefined
  return { upper, lower, isAbnormal: level !== 'normal', text: `${date} ${figureOf(reading)} ${markNames[level]}` }
}

/** A point is the last reading of its one day, never a mean. A day without a reading has only its label. */
export function buildTrend(readings: readonly DatedPressure[], period: Period, today: string) {
  const { count, step, labelOf, caption } = stepsOf[period]
  const days = Array.from({ length: count }, (_, index) => {
    const stepsBack = count - 1 - index
    const day = shiftDay(today, step, -stepsBack)
    return { day, tick: { at: spread(index, count), ...labelOf(day, stepsBack) } }
  })
  const points = days.flatMap(({ day, tick }) => {
    const reading = readingOn(readings, day)
    return reading ? pointAt(tick.at, reading) : []
  })
  // Where there is no room for all figures the later ones stay, so the abnormal and the highest come last.
  const drawn = points.toSorted(
    (one, other) => Number(one.isAbnormal) - Number(other.isAbnormal) || other.upper.y - one.upper.y,
  )
  return {
    ticks: days.map(({ tick }) => tick),
    bars: drawn.map(({ upper: { y, ...mark }, lower }): Bar => ({ ...mark, top: y, bottom: lower?.y ?? y })),
    systolic: drawn.map(({ upper }) => upper),
    diastolic: drawn.flatMap(({ lower }) => lower ?? []),
    caption: `${caption}，显示当天最后一次测量`,
    label: ['血压情况', ...points.map(({ text }) => text)].join('；'),
  }
}
