/*
 * Compares lipid averages between two periods, each given by a day and a period length.
 * `useComparison` holds the chosen period and the picked days; its computed value fills in default
 * days and hands everything to `compare`, which gathers rows, labels, caution and conclusion. The
 * readings must come newest first, since the first one sets the default day.
 */
import { computed, ref, type Ref } from 'vue'
import { buildLipidConclusion, compareLipids } from '@/health/lipids/comparison'
import { noReadings } from '@/health/lipids/comparison.content'
import { inPeriod, periodLabel, periodRange, type Period } from '@/lib/periods'
import type { BloodLipidEntry } from '@/services/checkins'
import { shownValue } from '../readings/shownValue'

export const sides = [
  { side: 'select', title: '选择日期', mark: 'first' },
  { side: 'compare', title: '对比日期', mark: 'second' },
] as const

export type Side = (typeof sides)[number]['side']
export type Comparison = ReturnType<typeof compare>

/** The conclusion takes the compared period for the earlier one. Where it isn't, its words could mislead. */
function cautionFor(days: Record<Side, string>, period: Period): string {
  // Days are compared as text, which needs year-first, zero-padded dates. With May 2024 selected,
  // 2024-04-20 lies before the start and needs no caution, while 2024-05-10 shares the month.
  const { start, end } = periodRange(days.select, period)
  if (days.compare < start) return ''
  return days.compare > end
    ? '对比日期晚于选择日期，升高和下降都是相对于对比日期而言'
    : '两个日期属于同一时间段，看不出前后变化'
}

function compare(readings: readonly BloodLipidEntry[], days: Record<Side, string>, period: Period) {
  const selected = inPeriod(readings, days.select, period)
  const rows = compareLipids(selected, inPeriod(readings, days.compare, period))
  return {
    days,
    labels: { select: periodLabel(days.select, period), compare: periodLabel(days.compare, period) },
    selected,
    rows: rows.map(row => ({ ...row, averages: sides.map(({ side }) => shownValue(row[side], row.key)) })),
    caution: readings.length ? cautionFor(days, period) : '',
    conclusion: readings.length ? buildLipidConclusion(rows) : noReadings,
  }
}

/** Compares the periods of two days. Until they are picked, these are the latest reading's day and `earlierDay`. */
export function useComparison(
  readings: Readonly<Ref<readonly BloodLipidEntry[]>>,
  earlierDay: (latestDay: string, period: Period) => string | undefined,
) {
  const period = ref<Period>('day')
  const picked = ref<Partial<Record<Side, string>>>({})

  const comparison = computed(() => {
    const latestDay = readings.value[0]?.date ?? ''
    // Without an earlier day both sides fall on the latest day, which brings up the same-period
    // caution. Picks are spread last to override the defaults, and a side not picked keeps
    // following the latest reading.
    const days = { select: latestDay, compare: earlierDay(latestDay, period.value) || latestDay, ...picked.value }
    return compare(readings.value, days, period.value)
  })
  const pick = (side: Side, day: string) => (picked.value[side] = day)
  // Changing `period` leaves the picks in place, so a caller that wants the defaults back must
  // call this.
  const forgetPicks = () => (picked.value = {})

  return { period, comparison, pick, forgetPicks }
}
