import type { RowEntry } from '@/services/checkinRows'
import type { ScaleBodyData, ScaleRow } from '@/services/scale'
import { formatFixed2, numberOf } from '@/lib/numbers'
import type { ListEntries, ListEntry, WeightEntry } from '@/utils/checkinLists'
import { parseDate } from '@/lib/dates'
import { isFilled, textOf } from '@/lib/json'
import { pairCheckins } from '@/utils/sameCheckin'
import { checkinKindByTab, type ReadingTab } from './tabs'

/** The first row of each day that none of the entries has. */
function rowsOfNewDays<Row>(rows: Row[], dayOf: (row: Row) => string, entries: readonly ListEntry[]): Row[] {
  const days = new Set(['', ...entries.map(({ date }) => date)])
  return rows.filter(row => !days.has(dayOf(row)) && days.add(dayOf(row)))
}

/** A reading takes the id of its own row and the values that it lacks. Days that only the server knows are added. */
export function mergeRows<Tab extends ReadingTab>(
  tab: Tab,
  entries: ListEntries[Tab][],
  rows: RowEntry<Tab>[],
): ListEntries[Tab][] {
  const pairs = pairCheckins(checkinKindByTab[tab], entries, rows)
  const filled = entries.map(entry => {
    const row = pairs.get(entry)
    if (!row) return entry
    const own = Object.fromEntries(Object.entries(entry).filter(([, value]) => isFilled(value)))
    return { ...row, ...own, serverId: row.serverId }
  })
  const added = rowsOfNewDays(rows, ({ date }) => date, entries).map(row => ({
    ...row,
    id: `srv_${row.date}`,
    source: 'server',
    time: row.createTime,
  }))
  return [...filled, ...added]
}

const dayOf = ({ measureTime }: ScaleRow) => textOf(measureTime).slice(0, 10)

const latestFirst = (rows: ScaleRow[]) =>
  rows.toSorted(
    (one, other) => (parseDate(other.measureTime)?.getTime() ?? 0) - (parseDate(one.measureTime)?.getTime() ?? 0),
  )

/** Rates and masses as texts with two decimals; grades and scores as they are. */
const withTwoDecimals = (bodyData: ScaleBodyData) =>
  Object.fromEntries(
    Object.entries(bodyData).map(([name, value]) => [
      name,
      /(BMI|Rate|Kg|Weight)$/.test(name) ? formatFixed2(value) || value : value,
    ]),
  )

const isOf = (entry: WeightEntry, row: ScaleRow) =>
  dayOf(row) === entry.date && Math.round(Math.abs(numberOf(entry.weight ?? entry.value) - row.weight) * 100) <= 1

/** A weight takes the body composition of its own weighing on the scale. Days that only the scale knows are added. */
export function mergeScaleRows(entries: WeightEntry[], scaleRows: ScaleRow[]): WeightEntry[] {
  const rows = latestFirst(scaleRows.filter(dayOf))
  const open = new Set(rows)
  const filled = entries.map(entry => {
    const row = [...open].find(other => isOf(entry, other))
    if (!row) return entry
    open.delete(row)
    const measured = row.bodyData && { source: 'scale', bodyData: withTwoDecimals(row.bodyData) }
    return { ...entry, ...measured, scaleId: row.id }
  })
  const added = rowsOfNewDays(rows, dayOf, entries).map(row => ({
    id: `scale_${row.id}`,
    date: dayOf(row),
    createTime: textOf(row.measureTime),
    time: textOf(row.measureTime).slice(11, 16),
    weight: row.weight,
    bmi: row.bmi || row.bodyData?.BMI || '',
    source: 'scale',
    bodyData: row.bodyData && withTwoDecimals(row.bodyData),
    scaleId: row.id,
    mac: row.mac ?? '',
  }))
  return [...filled, ...added]
}
