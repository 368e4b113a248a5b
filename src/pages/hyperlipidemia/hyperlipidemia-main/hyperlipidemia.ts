/*
 * Describes blood lipids to the shared chronic disease home as one `Disease` object. The single
 * request yields a list of tests, and `overviewOf` turns that list into the latest card, the task
 * state and the suggestions.
 */
import type { Disease, LatestReading, Overview } from '@/components/chronic/home/disease'
import { lipidBadge } from '@/health/chronic/levels'
import { lipidSuggestions } from '@/health/chronic/suggestions'
import { lipidValueLabel } from '@/health/lipids/levels'
import { getBloodLipidList, type LipidReading } from '@/services/chronic/readings'
import { lipidForm, lipidsInOrder } from './lipidForm'

export const hyperlipidemia: Disease<[LipidReading[]]> = {
  category: 'hyperlipidemia',
  subject: '血脂',
  emoji: '🫀',
  measureTask: '记录血脂',
  requests: [() => getBloodLipidList(14)],
  overviewOf: ([tests]) => (tests ? overviewOf(tests) : {}),
  form: lipidForm,
}

const valuesOf = (test: LipidReading) =>
  lipidsInOrder.flatMap(({ key, name }) => {
    const value = test[key]
    // A missing value and a zero both yield an empty array, which `flatMap` drops, so neither gets
    // a place on the card.
    return value ? { name: `${name} mmol/L`, value, mark: lipidValueLabel(value, key) } : []
  })

const cardOf = (test: LipidReading): LatestReading => ({
  time: test.formattedTime,
  badge: lipidBadge(test),
  values: valuesOf(test),
})

function overviewOf(tests: LipidReading[]): Overview {
  // Takes the first test in list order that has a value, so the list must come newest first.
  const latest = tests.find(test => valuesOf(test).length)
  return {
    latest: latest ? cardOf(latest) : null,
    task: latest ? { done: true, tip: '✅ 已记录' } : { done: false, tip: '待记录' },
    suggestions: lipidSuggestions(latest),
  }
}
