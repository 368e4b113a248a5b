/*
 * Describes diabetes for the home page that the chronic diseases share. The readings that
 * `requests` fetches go to `overviewOf`, which derives the latest card, today's task, the chart
 * and the suggestions from that one list. The list must have the newest reading first: the card
 * takes its first item and the chart its first seven.
 */
import type { BarChart, Disease, LatestReading, Overview } from '@/components/chronic/home/disease'
import { sugarBadge } from '@/health/chronic/levels'
import { sugarSuggestions } from '@/health/chronic/suggestions'
import { beforeMeal, veryHigh } from '@/health/sugar/analysis.content'
import { dayOf, todayText } from '@/lib/dates'
import { getBloodSugarList, type SugarReading } from '@/services/chronic/readings'
import { sugarForm } from './sugarForm'

export const diabetes: Disease<[SugarReading[]]> = {
  category: 'diabetes',
  subject: '血糖',
  emoji: '🍬',
  measureTask: '测量血糖',
  requests: [() => getBloodSugarList(14)],
  // Without readings to work on the overview has no fields, whereas an empty list gives one with
  // `latest` null and the task still to do.
  overviewOf: ([readings]) => (readings ? overviewOf(readings) : {}),
  form: sugarForm,
}

/**
 * Compares days as texts without converting a time zone, so `formattedTime` has to begin with the
 * local day.
 */
const isOfToday = ({ formattedTime }: SugarReading) => dayOf(formattedTime) === todayText()

function overviewOf(readings: SugarReading[]): Overview {
  // Used twice: any reading today completes the task, and the card shows the number.
  const count = readings.filter(isOfToday).length
  return {
    latest: readings[0] ? cardOf(readings[0], count) : null,
    task: count ? { done: true, tip: '✅ 已完成' } : { done: false, tip: '待测量' },
    chart: chartOf(readings),
    suggestions: sugarSuggestions(readings),
  }
}

/** The entry page's words. They say what to do at once, so an older reading doesn't get them. */
const urgentAdvice = new Map([
  ['low', [beforeMeal.low.warning, ...beforeMeal.low.tips]],
  ['danger', [veryHigh.warning]],
])

/**
 * `urgent` stays undefined for a reading from another day, for one without a badge, and for levels
 * that `urgentAdvice` doesn't list.
 */
function cardOf(latest: SugarReading, count: number): LatestReading {
  const badge = sugarBadge(latest.value)
  return {
    time: latest.formattedTime,
    badge,
    figure: { value: latest.value, unit: 'mmol/L' },
    notes: [`今日已测 ${count} 次`],
    urgent: badge && isOfToday(latest) ? urgentAdvice.get(badge.level) : undefined,
  }
}

/**
 * The slice must come before the reversal: it picks the seven newest, which then run from oldest
 * to newest. A label drops the year, so 2024-05-01 becomes 05-01.
 */
const chartOf = (readings: SugarReading[]): BarChart => ({
  title: '近7次趋势',
  max: 15,
  scale: ['15', '7.0', '3.9', '0'],
  limit: 7,
  groups: readings
    .slice(0, 7)
    .map(({ formattedTime, value }) => ({
      label: dayOf(formattedTime).slice(5),
      values: [value],
      level: sugarBadge(value)?.levelType,
    }))
    .reverse(),
})
