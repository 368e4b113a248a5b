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

/** Percent of the plot: half a figure's width, its gap to the dot, and that gap with its height. */
const figureSize = { halfWidth: 11, gap: 3, reach: 14 }

/** Keeps a figure off the line: below its dot in a dip, and left out where the line is dense. The newest always stays. */
function placeFigure(dot: Dot, index: number, dots: Dot[]): Dot {
  const isNear = ({ x }: Point) => Math.abs(x - dot.x) <= figureSize.halfWidth
  const isHigher = ({ y }: Point) => y <= dot.y - figureSize.gap
  const isLower = ({ y }: Point) => y >= dot.y + figureSize.gap
  const around = dots.filter((other, at) => isNear(other) || Math.abs(at - index) === 1)
  const isDip = around.some(isHigher) && !around.some(isLower)
  if (isDip && dot.y + figureSize.reach <= 100) return { ...dot, figureBelow: true }
  return index < dots.length - 1 && around.filter(isNear).some(isHigher) ? { ...dot, figure: '' } : dot
}

export function buildTrendChart(points: readonly TrendPoint[]): { dots: Dot[]; xTicks: Tick[]; yTicks: Tick[] } {
  if (!points.length) return { dots: [], xTicks: [], yTicks: [] }
  const { ticks, yOf } = axisFor(points.map(({ value }) => value))
  const xOf = (index: number) => spread(index, points.length, inset)
  const dots = points.map(({ value }, index) => ({ x: xOf(index), y: yOf(value), figure: value.toFixed(2) }))
  return {
    dots: dots.map(placeFigure),
    xTicks: points.map(({ dateLabel, timeLabel }, index) => ({ at: xOf(index), text: dateLabel, note: timeLabel })),
    yTicks: ticks,
  }
}
