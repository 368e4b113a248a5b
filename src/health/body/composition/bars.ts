/*
 * Turns the tables of `bars.content.ts` into bars that are ready to draw. `buildBar` formats the
 * measured value of a table's field and picks the zones of the gender, then `layoutZoneBar` works
 * out the percentages along the track. The builders for the report and the weighing differ in
 * their explanations and in whether bars can be left out.
 */
import { clamp, toNumberOrNull } from '@/lib/numbers'
import { barTables, type BarTable, type Zone } from './bars.content'
import { forGender, measured, type BodyData, type Measurements } from './values'

interface PlainBar {
  label: string
  value: string
  unit: string
  /** In rising order, and touching. */
  zones: Zone[]
  desc: string
}

/** Positions and widths are percent of the track. A value that wasn't measured has no pointer and no zone. */
export interface MetricBar extends PlainBar {
  pointerPos: number | null
  activeZone: Zone | null
  zoneWidths: string[]
  boundaries: { value: number; pos: string }[]
}

/**
 * A value off the track gets the nearest zone, and its pointer stops at the end: a BMI of 14 is at
 * 0, one of 50 at 100. Needs at least one zone.
 */
export function layoutZoneBar(bar: PlainBar): MetricBar {
  const { zones } = bar
  const start = Math.min(...zones.map(({ min }) => min))
  const end = Math.max(...zones.map(({ max }) => max))
  const percent = (length: number) => (length / (end - start)) * 100
  // Read back from the printed text, so that the pointer agrees with the number beside it: 23.96
  // is printed as 24.0 and lands in the zone from 24, at (24 - 15) / 20 = 45%.
  const value = toNumberOrNull(bar.value)
  return {
    ...bar,
    pointerPos: value === null ? null : clamp(percent(value - start), 0, 100),
    activeZone: value === null ? null : (zones.find(({ max }) => value < max || max === end) ?? null),
    zoneWidths: zones.map(({ min, max }) => percent(max - min).toFixed(2)),
    boundaries: zones.slice(1).map(({ min }) => ({ value: min, pos: percent(min - start).toFixed(1) })),
  }
}

function buildBar(
  { label, field, format, unit, zones }: BarTable,
  desc: string,
  values: Measurements,
  isMale: boolean,
) {
  return layoutZoneBar({ label, value: format(measured(values, field)), unit, zones: forGender(zones, isMale), desc })
}

/**
 * Without body data just the BMI bar is left.
 */
export const buildReportMetricBars = (bmi: number, body: BodyData, isMale: boolean, hasBodyData: boolean) =>
  barTables
    .filter(({ field }) => hasBodyData || field === 'bmi')
    .map(table => buildBar(table, table.reportDesc, { ...body, bmi }, isMale))

export const buildWeighMetricBars = (bmi: number, body: BodyData, isMale: boolean) =>
  barTables.map(table => buildBar(table, table.weighDesc ?? table.reportDesc, { ...body, bmi }, isMale))
