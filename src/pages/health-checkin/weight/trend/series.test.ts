/*
 * Checks `trendOf` with a fixed present and a small list of weights, and the metrics with single
 * records. `weightAt` makes a typed weight without height or body data; tests add what they need.
 */
import { describe, expect, it } from 'vitest'
import type { Weight } from '@/services/checkins'
import { metricOf, weightTrendMetrics } from './metrics'
import { trendOf, type TimeWindow } from './series'

const now = new Date('2026-01-05T12:00').getTime()

const weightAt = (createTime: string, weight: number, more: Partial<Weight> = {}): Weight => ({
  createTime,
  date: createTime.slice(0, 10),
  weight,
  height: 0,
  waist: 0,
  hip: 0,
  bmi: 0,
  source: '用户上传',
  isWeighing: false,
  bodyData: null,
  ...more,
})

describe('trendOf', () => {
  // Newest first, as `trendOf` expects. The 25 kg and the 150 kg at 160 cm are implausible and
  // must not show up in any window.
  const weights = [
    weightAt('2026-01-05 07:00:00', 25),
    weightAt('2026-01-04 21:30:00', 150, { height: 160 }),
    weightAt('2026-01-04', 60),
    weightAt('2026-01-02 12:01:00', 62),
    weightAt('2026-01-02 11:59:00', 64),
    weightAt('2025-12-10 07:00:00', 61.2),
    weightAt('2025-01-04 07:00:00', 90),
  ]

  // Three days before noon of 01-05 is noon of 01-02, so 12:01 is in and 11:59 is out. The month
  // averages 62 and 64 to 63; the year averages 60, 62 and 64 to 62. The weight of 2025-01-04 is
  // 366 days old.
  it.each<[TimeWindow, string[]]>([
    ['recent', ['01-02 12:01 62', '01-04  60']],
    ['week', ['01-02 11:59 64', '01-02 12:01 62', '01-04  60']],
    ['month', ['12-10  61.2', '01-02  63', '01-04  60']],
    ['year', ['2025年12月  61.2', '2026年1月  62']],
  ])('draws the plausible weights of "%s", oldest first', (span, expected) => {
    const { points } = trendOf(weights, metricOf('weight'), span, now)
    expect(points.map(({ dateLabel, timeLabel, value }) => `${dateLabel} ${timeLabel} ${value}`)).toEqual(expected)
  })

  it('takes its figures from the records, not from the means', () => {
    const { stats } = trendOf(weights, metricOf('weight'), 'year', now)
    // The mean of 61.2, 64, 62 and 60 is 61.80, whereas the two monthly points would give 61.60.
    // The change is 60 - 61.2.
    expect(stats).toEqual({ max: '64.00', min: '60.00', avg: '61.80', change: '-1.20' })
  })

  it('has nothing for a metric that was never measured', () => {
    expect(trendOf(weights, metricOf('water'), 'year', now)).toEqual({ points: [], stats: null })
  })
})

describe('the body metrics', () => {
  // Keeps the metrics with a value other than 0, so a metric missing from the result is one that
  // isn't known.
  const known = (more: Partial<Weight>) =>
    Object.fromEntries(
      weightTrendMetrics
        .map(({ key, read }) => [key, read(weightAt('2026-01-04', 80, more))])
        .filter(([, value]) => value),
    )
  const bodyData = { fatRate: 25, muscleRate: '40.5' }

  it('are derived where the scale left them out', () => {
    // From 80 kg and 25 percent fat: water is 70 × 0.75, muscle 40.5 percent of 80, and lean mass
    // 80 × 0.75.
    const derived = { water: 52.5, muscleMass: 32.4, leanBodyMass: 60 }
    expect(known({ isWeighing: true, bodyData })).toEqual({ weight: 80, fat: 25, muscle: 40.5, ...derived })
    expect(known({ isWeighing: true, bodyData: { ...bodyData, waterRate: 51 } })).toMatchObject({ water: 51 })
    expect(known({ isWeighing: true })).toEqual({ weight: 80 })
  })

  it('are not taken from a typed weight that shares the day of a weighing', () => {
    expect(known({ bodyData })).toEqual({ weight: 80 })
  })
})
