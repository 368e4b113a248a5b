import { spread, type Dot, type Tick } from '@/components/charts/geometry'
import { lipidValueLabel, measuredValue, type LipidKey } from '@/health/lipids/levels'
import type { BloodLipidEntry } from '@/services/checkins'

const inset = 5

/** One value of the seven newest readings, oldest first, between the lowest and the highest of them. */
export function buildLipidMiniChart(readings: readonly BloodLipidEntry[], kind: LipidKey): (Dot & Tick)[] {
  const measured = readings
    .slice(0, 7)
    .reverse()
    .flatMap(reading => {
      const value = measuredValue(reading, kind)
      return value === null ? [] : { value, date: reading.date }
    })
  const values = measured.map(({ value }) => value)
  const min = Math.min(...values)
  const range = Math.max(...values) - min || 1
  // Tests are often a year apart, and their days alone would then seem out of order.
  const spansYears = new Set(measured.map(({ date }) => date.slice(0, 4))).size > 1

  return measured.map(({ value, date }, index) => {
    const x = measured.length > 1 ? spread(index, measured.length, inset) : inset
    const y = 100 - ((value - min) / range) * 100
    const tick = { at: x, text: date.slice(5), note: spansYears ? date.slice(0, 4) : undefined }
    return { x, y, level: lipidValueLabel(value, kind)?.levelType, figure: String(value), ...tick }
  })
}
