/*
 * Lists the meals with the snack last, and gives their names by key; an unknown key gives
 * undefined.
 */
import type { MealKey } from '@/services/checkins'

export const meals: readonly { key: MealKey; name: string; emoji: string }[] = [
  { key: 'breakfast', name: '早餐', emoji: '🌅' },
  { key: 'lunch', name: '午餐', emoji: '☀️' },
  { key: 'dinner', name: '晚餐', emoji: '🌙' },
  { key: 'snack', name: '加餐', emoji: '🍎' },
]

export const mealNames: ReadonlyMap<string, string> = new Map(meals.map(({ key, name }) => [key, name]))
