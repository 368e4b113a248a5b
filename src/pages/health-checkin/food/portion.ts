import type { EatenFood } from '@/services/checkins'
import type { Food } from './foods.content'

const per100g = ({ calorie, weight }: Food) => (calorie / weight) * 100

/** Computed from the rounded value on screen, so that people can check the result. */
export const estimateCalorie = (food: Food, grams: number) => Math.round((Math.round(per100g(food)) * grams) / 100)

export function eatenPortion(food: Food, grams: number): Food & EatenFood {
  const per100gCalorie = per100g(food)
  return { ...food, weight: grams, per100gCalorie, totalCalorie: Math.round((per100gCalorie * grams) / 100) }
}
