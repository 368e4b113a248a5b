/*
 * Describes blood pressure to a generic disease page: two requests, and how their answers become a
 * card, a task, a chart and suggestions. The answers are read by position, so the tuple type,
 * `requests` and `overviewOf` must change together. Either answer may be missing, and then the
 * parts built on it are left out.
 */
import type { BarChart, Disease, LatestReading, TaskState } from '@/components/chronic/home/disease'
import { pressureBadge } from '@/health/chronic/levels'
import { pressureSuggestions } from '@/health/chronic/suggestions'
import {
  getHypertensionRecords,
  getHypertensionToday,
  type HypertensionReading,
  type HypertensionRecords,
  type HypertensionToday,
} from '@/services/chronic/hypertension'
import { currentOpenid } from '@/utils/identity'
import { pressureForm } from './pressureForm'

export const hypertension: Disease<[HypertensionToday, HypertensionRecords]> = {
  category: 'hypertension',
  subject: '血压',
  emoji: '🩺',
  measureTask: '测量血压',
  hasMedsCard: true,
  requests: [
    memberId => getHypertensionToday(currentOpenid(), memberId),
    memberId => getHypertensionRecords(currentOpenid(), { limit: 14, range: '30d', memberId }),
  ],
  // Today's latest reading is preferred for the suggestions; without one, the newest of the month
  // stands in.
  overviewOf: ([today, month]) => ({
    latest: today && cardOf(today),
    task: today && taskOf(today.count),
    chart: month && chartOf(month.records),
    suggestions: month && pressureSuggestions(month.stats, today?.latest ?? month.records[0]),
  }),
  form: pressureForm,
}

function cardOf({ latest, count }: HypertensionToday): LatestReading | null {
  if (!latest) return null
  return {
    time: latest.measureTime,
    badge: pressureBadge(latest),
    figure: { value: `${latest.systolic}/${latest.diastolic}`, unit: 'mmHg' },
    notes: [...(latest.heartRate ? [`心率 ${latest.heartRate} bpm`] : []), `今日已测 ${count} 次`],
  }
}

/**
 * Two readings make the day complete: none gives 待测量, one gives 再测1次.
 */
function taskOf(count: number): TaskState {
  if (count >= 2) return { done: true, tip: '✅ 已完成' }
  return { done: false, tip: count === 1 ? '再测1次' : '待测量' }
}

/**
 * Records come newest first. Cutting before reversing keeps the seven newest and puts the oldest
 * of them at the left.
 */
const chartOf = (readings: HypertensionReading[]): BarChart => ({
  title: '近7天趋势',
  max: 160,
  scale: ['160', '140', '90', '60'],
  limit: 140,
  series: ['收缩压', '舒张压'],
  groups: readings
    .slice(0, 7)
    .map(({ dateDisplay, systolic, diastolic }) => ({ label: dateDisplay, values: [systolic, diastolic] }))
    .reverse(),
})
