import type { InjectionKey, Ref } from 'vue'
import { clamp } from '@/lib/numbers'

// Every position is in percent of the plot, from its left and from its top. So a chart fits any width, while its
// labels and marks keep their size.

export interface Point {
  x: number
  y: number
}

export interface Dot extends Point {
  /** Gives the dot a level's colour and shape. Without one it has the colour of its series. */
  level?: string
  /** Written above the dot, where there is room. */
  figure?: string
  figureBelow?: boolean
  /** Shown when a pointer rests on the dot. */
  title?: string
}

export interface Bar {
  x: number
  top: number
  bottom: number
  level?: string
  figure?: string
}

export interface Tick {
  at: number
  /** A value tick without a text is only a grid line. */
  text: string
  /** A second line, such as the time below a day. */
  note?: string
}

export interface ValueAxis {
  ticks: Tick[]
  /** A value outside the axis stands at its edge. */
  yOf: (value: number) => number
}

export function valueAxis(min: number, max: number, step: number): ValueAxis {
  const yOf = (value: number) => clamp(((max - value) / (max - min)) * 100, 0, 100)
  const values = Array.from({ length: Math.round((max - min) / step) + 1 }, (_, index) => min + index * step)
  return { yOf, ticks: values.map(value => ({ at: yOf(value), text: String(value) })) }
}

/** The place of one of `count` evenly spaced items, `inset` away from both ends. A single item is in the middle. */
export const spread = (index: number, count: number, inset = 0) =>
  count > 1 ? inset + (index / (count - 1)) * (100 - 2 * inset) : 50

/** The plot's width in em, which `ChartFrame` measures. */
export const plotWidthKey: InjectionKey<Ref<number>> = Symbol('plot width')

/** In em. Chinese characters are square, digits are narrower. */
const textWidth = (text: string) => [...text].reduce((width, sign) => width + (sign > '~' ? 1 : 0.56), 0)

/** The labels that have room side by side. Where two would touch, the later one stays. */
export function withoutOverlap<Label extends Tick>(labels: readonly Label[], plotWidth: number): Label[] {
  const widest = Math.max(0, ...labels.flatMap(({ text, note = '' }) => [textWidth(text), textWidth(note)]))
  const room = ((widest + 0.3) / plotWidth) * 100
  const kept: Label[] = []
  for (const label of labels.toReversed())
    if (kept.every(({ at }) => Math.abs(at - label.at) >= room)) kept.unshift(label)
  return kept
}
