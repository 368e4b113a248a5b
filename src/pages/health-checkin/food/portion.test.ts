/*
 * Checks the estimate against the calories that count. They can differ: for 150 grams of 冬瓜, 38 *
 * 1.5 is 57, while 37.5 * 1.5 = 56.25 counts as 56.
 */
import { expect, it } from 'vitest'
import { foodExchangeTable } from './foods.content'
import { eatenPortion, estimateCalorie } from './portion'

const foods = foodExchangeTable.flatMap(category => category.foods)

it.each([
  ['米饭', 150, 180, 180],
  ['冬瓜', 100, 38, 38],
  ['冬瓜', 150, 57, 56],
  ['豆油', 5, 45, 45],
])('%s: %d grams are estimated at %d and count %d', (name, grams, estimate, eaten) => {
  const food = foods.find(other => other.name === name)
  expect(food && [estimateCalorie(food, grams), eatenPortion(food, grams).totalCalorie]).toEqual([estimate, eaten])
})
