import { above, below, from, judge, levelOf, type Level, type Scale } from '../levels'

export const periods = ['空腹', '餐前', '餐后', '睡前', '随机'] as const

const periodWords: ReadonlyMap<string, string> = new Map([
  ['', '空腹'],
  ['fasting', '空腹'],
  ['before_meal', '餐前'],
  ['after2h', '餐后'],
  ['after_meal', '餐后'],
  ['bedtime', '睡前'],
  ['random', '随机'],
])

/** Some server rows give the period as a key. A reading without a period counts as fasting. */
export const periodWord = (period = '') => periodWords.get(period) ?? period

export const isLowSugar = below(3.9)
export const isVeryHighSugar = from(16.7)

export type SugarBand = 'low' | 'normal' | 'raised' | 'high'

const bands = (raised: (value: number) => boolean, high: (value: number) => boolean): Scale<number, SugarBand> => ({
  steps: [
    [isLowSugar, 'low'],
    [high, 'high'],
    [raised, 'raised'],
  ],
  otherwise: 'normal',
})

const levels: Record<SugarBand, Level> = {
  low: levelOf('低血糖', 'danger'),
  normal: levelOf('正常', 'normal'),
  raised: levelOf('偏高', 'warning'),
  high: levelOf('高血糖', 'danger'),
}

// Used by the entry page, the hub and the statistics.

const fasting = bands(from(6.1), from(7))
const afterMeal = bands(from(7.8), from(11.1))
const byPeriod = new Map([
  ['餐后', afterMeal],
  ['睡前', afterMeal],
  ['随机', bands(() => false, from(11.1))],
])

export const sugarBand = (value: unknown, period?: string) =>
  judge(byPeriod.get(periodWord(period)) ?? fasting, Number(value))

export const classifyBloodSugar = (value: unknown, period?: string) => levels[sugarBand(value, period)]

// Used by the record list. Its limits differ on purpose, and a value exactly at a limit gets the lower level.

const listFasting = bands(above(6.1), above(11.1))
const listAfterMeal = bands(above(7.8), above(11.1))
const listAtNight = bands(above(7), above(11.1))
const listByPeriod = new Map([
  ['餐后', listAfterMeal],
  ['餐后2小时', listAfterMeal],
  ['睡前', listAtNight],
  ['凌晨', listAtNight],
])

export const gradeSugarForList = (value: unknown, period?: string) =>
  levels[judge(listByPeriod.get(periodWord(period)) ?? listFasting, Number(value))]

// Used by the comparison. It has the record list's limits, except that 凌晨 counts as fasting.

const comparisonByPeriod = new Map([
  ['餐后', listAfterMeal],
  ['餐后2小时', listAfterMeal],
  ['睡前', listAtNight],
])

export const gradeSugarByLimit = (value: unknown, period?: string) =>
  levels[judge(comparisonByPeriod.get(periodWord(period)) ?? listFasting, Number(value))]

// Used by the diabetes report, which recognises a period by a part of its text.

const reportAtOtherTimes = bands(above(7.8), from(11.1))

export const isFastingPeriod = (period = '') => /空腹|fasting/i.test(period)
export const isAfterMealPeriod = (period = '') => !isFastingPeriod(period) && /餐后|post/i.test(period)

function reportScale(period = '') {
  if (isFastingPeriod(period)) return fasting
  return isAfterMealPeriod(period) || /2h/i.test(period) ? afterMeal : reportAtOtherTimes
}

export const classifyGlucoseByPeriod = (value: number, period?: string) => levels[judge(reportScale(period), value)]

// Used by the diabetes trend, whatever the period. So it can't call a value normal: a fasting 6.5 is not.

const trendScale = bands(from(7), from(11.1))
const trendLevels = { ...levels, normal: levelOf('达标', 'normal') }

export const gradeSugarForTrend = (value: number) => trendLevels[judge(trendScale, value)]
