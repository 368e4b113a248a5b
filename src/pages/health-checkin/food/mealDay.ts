import { objectsOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import type { DietEntry, EatenFood, MealKey } from '@/services/checkins'
import { meals } from '../meals'

export const foodsOf = (entry: DietEntry | undefined, meal: MealKey) => objectsOf<EatenFood>(entry?.meals?.[meal])

/** Also true for a meal that has only a photo. */
export const hasMeal = ({ meal, meals: eaten }: DietEntry, key: MealKey) => meal === key || Boolean(eaten?.[key])

/** 早餐、午餐 */
export const nameOf = (entry: DietEntry) =>
  meals.flatMap(({ key, name }) => (hasMeal(entry, key) ? [name] : [])).join('、') || '饮食'

const allFoodsOf = (entry: DietEntry) => meals.flatMap(({ key }) => foodsOf(entry, key))

export const caloriesIn = (foods: readonly EatenFood[]) =>
  foods.reduce((sum, { totalCalorie }) => sum + numberOf(totalCalorie), 0)

/** The assistant's entries and older server rows have calories but no foods. */
export const caloriesOf = (entry: DietEntry) => Math.max(numberOf(entry.totalCalorie), caloriesIn(allFoodsOf(entry)))

/** One entry holds the meals of a day. Meal photos are separate entries. */
export const findMealDay = (entries: readonly DietEntry[], date: string) =>
  entries.find(entry => entry.date === date && entry.meals)

/** The day with this meal added or replaced. */
export function withMeal<Day extends DietEntry>(day: Day, meal: MealKey, foods: EatenFood[]): Day {
  const others = caloriesOf(day) - caloriesIn(foodsOf(day, meal))
  return { ...day, meals: { ...day.meals, [meal]: foods }, totalCalorie: others + caloriesIn(foods) }
}
