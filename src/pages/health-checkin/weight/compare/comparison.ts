/*
 * Turns two weights into what a comparison page needs: a row for the weight, a row for the BMI and
 * one summary sentence. Both rows go through `compareRow`, which gets the right value first; its
 * `select` text then belongs to the right side and `compare` to the left. Each figure also carries
 * the level of its BMI.
 */
import { calcBmi } from '@/health/body/bmi'
import { bmiLevelOf, weightChangeSummary } from '@/health/body/comparison'
import type { Level } from '@/health/levels'
import { compareRow, differenceOf } from '@/lib/comparison'
import { dayInMs, parseDate, isDayOnly } from '@/lib/dates'
import type { Weight } from '@/services/checkins'
import type { Pair } from './pair'

interface Figure extends Level<string> {
  value: string
}

export interface MetricChange {
  name: string
  unit: string
  left: Figure
  right: Figure
  change: string
}

export interface Comparison {
  days: number
  rows: MetricChange[]
  summary: string
}

const unchanged = '无变化'

export function compareWeights(pair: Pair): Comparison {
  const { left, right } = pair
  const rows = [weightRow(pair), bmiRow(pair)]
  // One weight says nothing about how steady it is.
  if (left === right) {
    // The check is on identity, so two separate records with equal weights still get the full
    // comparison.
    return { days: 0, rows: rows.map(row => ({ ...row, change: '' })), summary: '两边是同一条记录，还看不出变化' }
  }
  const days = daysBetween(pair)
  const change = differenceOf(right.weight, left.weight)
  return { days, rows, summary: weightChangeSummary({ change, days, bmi: right.bmi }) }
}

/** Whole days. Where a time of day is unknown, the dates alone count. */
function daysBetween({ left, right }: Pair): number {
  // One record without a time makes both sides use their dates: 2026-01-04 against 2026-01-06
  // 07:00 is 2 days.
  const field = isDayOnly(left.createTime) || isDayOnly(right.createTime) ? 'date' : 'createTime'
  const [start, end] = [parseDate(left[field]), parseDate(right[field])]
  // Rounds down, so 47 hours count as 1 day; a date that can't be parsed gives 0.
  return start && end ? Math.floor(Math.abs(end.getTime() - start.getTime()) / dayInMs) : 0
}

function weightRow({ left, right }: Pair): MetricChange {
  const { compare, select, change } = compareRow(right.weight, left.weight, { unit: 'kg', unchanged })
  const figure = (value: string, { height, weight }: Weight) => ({ value, ...bmiLevelOf(calcBmi(height, weight).bmi) })
  return { name: '体重', unit: 'kg', left: figure(compare, left), right: figure(select, right), change }
}

function bmiRow({ left, right }: Pair): MetricChange {
  // A BMI of 0 stands for unknown, hence the null, and either one missing replaces the change by a
  // "no data" text.
  const { compare, select, change } = compareRow(right.bmi || null, left.bmi || null, { unchanged })
  return {
    name: 'BMI',
    unit: '',
    left: { value: compare, ...bmiLevelOf(left.bmi) },
    right: { value: select, ...bmiLevelOf(right.bmi) },
    change: left.bmi && right.bmi ? change : '无数据',
  }
}
