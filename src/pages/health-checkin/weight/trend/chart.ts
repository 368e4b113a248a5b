import { spread, valueAxis, type Dot, type Point, type Tick, type ValueAxis } from '@/components/charts/geometry'
import { judge, upTo, type Scale } from '@/health/levels'
import type { TrendPoint } from './series'

/** By the distance between the lowest and the highest value. */
const axisSteps: Scale<number, number> = {
  steps: [
    [upTo(5), 1],
    [upTo(20), 2],
    [upTo(100), 5],
    [upTo(500), 50],
  ],
  otherwise: 100,
}

const fewestSteps = 4
/** As many as fit one above the other in the large font. */
const mostLabels = 8
/** Percent of the plot that stay free at each side. */
const inset = 15

/** It reaches a step beyond the values at both ends. */
function axisFor(values: number[]): ValueAxis {
  const [lowest, highest] = [Math.min(...values), Math.max(...values)]
  const step = judge(axisSteps, highest - lowest)
  const low = Math.floor(lowest / step) - 1
  const high = Math.max(Math.ceil(highest / step) + 1, low + fewestSteps)
  const { ticks, yOf } = valueAxis(low * step, high * step, step)
  const stepsPerLabel = Math.ceil(ticks.length / mostLabels)
  return { yOf, ticks: ticks.map((tick, index) => ((low + index) % stepsPerLabel ? { ...tick, text: '' } : tick)) }
}

/** Whether the line stays below the figure above a dot, which is about a fifth of the plot wide. */
const hasRoomAbove = (dot: Point, dots: Point[]) => dots.every(({ x, y }) => Math.abs(x - dot.x) > 11 || y > dot.y - 3)

export function buildTrendChart(points: readonly TrendPoint[]): { dots: Dot[]; xTicks: Tick[]; yTicks: Tick[] } {
  if (!points.length) return { dots: [], xTicks: [], yTicks: [] }
  const { ticks, yOf } = axisFor(points.map(({ value }) => value))
  const xOf = (index: number) => spread(index, points.length, inset)
  const dots = points.map(({ value }, index) => ({ x: xOf(index), y: yOf(value), figure: value.toFixed(2) }))
  return {
    dots: dots.map(dot => (dot === dots.at(-1) || hasRoomAbove(dot, dots) ? dot : { ...dot, figure: '' })),
    xTicks: points.map(({ dateLabel, timeLabel }, index) => ({ at: xOf(index), text: dateLabel, note: timeLabel })),
    yTicks: ticks,
  }
}
