import { spread, valueAxis, type Dot } from '@/components/charts/geometry'
import { periodWord } from '@/health/sugar/levels'
import { numberOf, oneDecimal } from '@/lib/numbers'
import { bestKnownClock, type BloodSugarEntry } from '@/services/checkins'

export interface DatedSugar {
  value: number
  period: string
  date: string
  /** 09:05; empty when the reading was entered on a later day. */
  time: string
}

/** The entries that have a value, in their order. */
export const sugarReadings = (entries: readonly BloodSugarEntry[]): DatedSugar[] =>
  entries
    .filter(({ value }) => numberOf(value) > 0)
    .map(entry => ({
      value: numberOf(entry.value),
      period: periodWord(entry.period),
      date: entry.date,
      time: bestKnownClock(entry),
    }))

/** In mmol/L. A higher value stands at the top edge with its figure. */
export const chartTop = 12
export const sugarAxis = valueAxis(0, chartTop, 2)

export const evenTicks = (texts: readonly string[]) =>
  texts.map((text, index) => ({ at: spread(index, texts.length), text }))

/** A reading, or the mean of several, on a chart. */
export interface SugarPoint extends Dot {
  value: number
  /** When: 周五 03-13. */
  label: string
}

export const sugarPoint = (x: number, label: string, value: number): SugarPoint => ({
  x,
  y: sugarAxis.yOf(value),
  value,
  label,
})

export const sugarFigure = (value: number) => oneDecimal(value).toFixed(1)

export const isAboveChart = ({ value }: SugarPoint) => value > chartTop

/** The figures of the points at the top edge. The highest comes last, so that it stays where there is no room for all. */
export const topFigures = (points: readonly SugarPoint[]): Dot[] =>
  points
    .filter(isAboveChart)
    .sort((one, other) => one.value - other.value)
    .map(point => ({ ...point, figure: sugarFigure(point.value) }))
