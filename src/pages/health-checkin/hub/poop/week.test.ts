/*
 * Checks both edges of a week: Sunday 1 March 2026 ends the one begun in February, and Monday 2
 * March starts the next.
 */
import { expect, it } from 'vitest'
import { weekOf } from './week'

it.each([
  ['2026-03-01', '2026-02-23', '2026-03-01'],
  ['2026-03-02', '2026-03-02', '2026-03-08'],
])('counts %s to the week from %s to %s', (day, monday, sunday) => {
  const week = weekOf(new Date(`${day}T09:00`))
  expect([week[0], week[6]]).toMatchObject([
    { name: '一', date: monday },
    { name: '日', date: sunday },
  ])
})
