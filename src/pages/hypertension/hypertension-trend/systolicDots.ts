import { valueAxis, type Dot, type Tick } from '@/components/charts/geometry'
import { isLowOrDangerous, pressureBadge } from '@/health/chronic/levels'
import type { PressureRow } from './pressureTrend'

const [bottom, top] = [60, 180]
const { yOf } = valueAxis(bottom, top, top - bottom)

export const systolicScale = {
  yTicks: [top, 140, 90, bottom].map(value => ({ at: yOf(value), text: String(value) })),
  band: { top: yOf(120), bottom: yOf(90) },
  highFrom: yOf(140),
}

const placeOf = (index: number, count: number) => (index / Math.max(1, count - 1)) * 100

const dotOf = ({ reading: { systolic }, time, figure }: PressureRow, x: number): Dot => ({
  x,
  y: yOf(systolic),
  level: figure.levelType,
  title: `${time} ${figure.value}`,
  // Such a dot stands at the edge of the scale, so only its figure tells its value.
  figure: systolic > top || systolic < bottom ? String(systolic) : undefined,
})

/** The days of the first reading, the last, and two between them. No day stands twice. */
function dayTicks(rows: PressureRow[]): Tick[] {
  const indexes = [0, 3, 1, 2].map(third => Math.round((third / 3) * (rows.length - 1)))
  return indexes
    .map(index => ({ at: placeOf(index, rows.length), text: rows[index]?.reading.dateDisplay ?? '' }))
    .filter((tick, index, all) => all.findIndex(({ text }) => text === tick.text) === index)
    .sort((one, other) => one.at - other.at)
}

/** From 60 readings on only every `dotStep`th is drawn, but a low or dangerous one is never left out. */
export function buildPressureChart(rows: PressureRow[]) {
  const dotStep = Math.max(1, Math.floor(rows.length / 30))
  const dots = rows.flatMap((row, index) =>
    index % dotStep === 0 || isLowOrDangerous(pressureBadge(row.reading))
      ? dotOf(row, placeOf(index, rows.length))
      : [],
  )
  return { dotStep, dots, xTicks: dayTicks(rows) }
}
