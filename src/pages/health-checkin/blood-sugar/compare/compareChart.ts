import { spread, type Tick } from '@/components/charts/geometry'
import { groupBy } from '@/lib/groupBy'
import { mean } from '@/lib/numbers'
import { partsOfDay, weekdayOf, weekDays, type Period } from '@/lib/periods'
import { evenTicks, sugarPoint, type DatedSugar, type SugarPoint } from '../sugarReadings'

interface CompareChart {
  selected: SugarPoint[]
  compared: SugarPoint[]
  ticks: Tick[]
}

/** The days or months that both periods are laid over. */
interface Columns {
  labels: readonly string[]
  indexOf: (day: string) => number
  /** By default each column has its label. */
  ticks?: Tick[]
}

const numbered = (length: number, unit: string) => Array.from({ length }, (_, index) => `${index + 1}${unit}`)

const columnsOf: Record<Exclude<Period, 'day'>, Columns> = {
  week: { labels: weekDays, indexOf: weekdayOf },
  month: {
    labels: numbered(31, '日'),
    indexOf: day => partsOfDay(day).date - 1,
    ticks: [1, 5, 10, 15, 20, 25, 31].map(date => ({ at: spread(date - 1, 31), text: String(date) })),
  },
  year: { labels: numbered(12, '月'), indexOf: day => partsOfDay(day).month - 1 },
}

function columnMeans(readings: readonly DatedSugar[], { labels, indexOf }: Columns): SugarPoint[] {
  const byColumn = groupBy(readings, ({ date }) => indexOf(date))
  return labels.flatMap((label, index) => {
    const values = byColumn.get(index)?.map(({ value }) => value)
    return values ? sugarPoint(spread(index, labels.length), label, mean(values)) : []
  })
}

/** A day's readings stand evenly spaced under their own times, so there is no place for those of another day. */
function dayChart(readings: readonly DatedSugar[]): CompareChart {
  const selected = readings
    .toReversed()
    .sort((one, other) => one.time.localeCompare(other.time))
    .map(({ time, value }, index) => sugarPoint(spread(index, readings.length), time || '--:--', value))
  return { selected, compared: [], ticks: selected.map(({ x, label }) => ({ at: x, text: label })) }
}

/** The readings of both periods are given newest first. */
export function buildSugarCompareChart(
  selected: readonly DatedSugar[],
  compared: readonly DatedSugar[],
  period: Period,
): CompareChart {
  if (period === 'day') return dayChart(selected)
  const columns = columnsOf[period]
  return {
    selected: columnMeans(selected, columns),
    compared: columnMeans(compared, columns),
    ticks: columns.ticks ?? evenTicks(columns.labels),
  }
}
