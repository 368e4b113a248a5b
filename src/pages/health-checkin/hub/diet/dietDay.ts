/*
 * Sums up one day for the diet tab. Calories come from all entries of the day, but the count takes
 * only meals with foods and photos, so an entry with calories alone adds nothing to it.
 */
import type { DietEntry } from '@/services/checkins'
import { caloriesIn, caloriesOf, findMealDay, foodsOf, hasMeal } from '../../food/mealDay'
import { meals } from '../../meals'

/** What was eaten on a day, and the number of records. */
export function dietOf(date: string, entries: readonly DietEntry[]) {
  const ofDay = entries.filter(entry => entry.date === date)
  const mealDay = findMealDay(ofDay, date)
  // Without a meal day, each meal stays in the list with no foods.
  const eaten = meals.map(meal => ({ ...meal, foods: foodsOf(mealDay, meal.key) }))
  const photos = ofDay.filter(({ photo }) => photo)
  return {
    totalCalorie: ofDay.reduce((sum, entry) => sum + caloriesOf(entry), 0),
    mealCount: eaten.filter(({ foods }) => foods.length).length + photos.length,
    meals: eaten.map(meal => ({
      ...meal,
      calorie: caloriesIn(meal.foods),
      isNoted: ofDay.some(entry => hasMeal(entry, meal.key)),
    })),
    foods: eaten.flatMap(({ foods }) => foods),
  }
}
