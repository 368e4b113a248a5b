/*
 * Checks how `dietDays` folds the server's meal rows of one date into a single day entry,
 * including foods that arrive as JSON text and under other field names.
 */
import { expect, it } from 'vitest'
import type { DietRow } from '@/services/healthArchive'
import { dietDays } from './diet'

const rice = { name: '米饭', totalCalorie: 180, weight: 150, emoji: '🍚' }
const row = (id: number, fields: Partial<DietRow>): DietRow => ({ id, record_date: '2024-05-02T00:00:00', ...fields })

// In the first case row 10 replaces row 9 as lunch, so the day has 180 + 90 = 270 calories. In the
// second, 早餐 isn't one of the known meal types, so both rows count as untyped: 500 + 300 calories
// and 2 + 1 meals.
it.each<[string, DietRow[], object]>([
  [
    'the last row of a meal',
    [
      row(9, { meal_type: 'lunch', calories: 300 }),
      row(10, { meal_type: ' lunch ', calories: 180, foods: [rice] }),
      row(8, {
        meal_type: 'dinner',
        total_calorie: '90',
        foods: '[{"foodName":" 苹果 ","calorie":90},{"name":""},null]',
      }),
    ],
    {
      totalCalorie: 270,
      mealCount: 2,
      meals: { lunch: [rice], dinner: [{ name: '苹果', totalCalorie: 90 }] },
    },
  ],
  [
    'rows that name no meal, by their own count',
    [row(1, { calories: 500, meal_count: 2 }), row(2, { meal_type: '早餐', total_calorie: 300 })],
    { totalCalorie: 800, mealCount: 3, meals: {} },
  ],
])('a day counts %s', (_what, rows, day) => {
  expect(dietDays(rows)).toMatchObject([{ id: 'diet_2024-05-02', date: '2024-05-02', ...day }])
})
