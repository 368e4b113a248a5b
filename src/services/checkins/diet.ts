import type { CheckinEntry } from '@/health/record'
import { dayOf, descending } from '@/lib/dates'
import { groupBy } from '@/lib/groupBy'
import { isObject, objectsOf, parseJSONSafe, textOf, type Fields } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import type { DietRow, FoodItem } from '@/services/healthArchive'
import { matchCheckins } from './match'
import { newestOfEach } from './rows'
import type { DietEntry, ListEntry } from './types'

// The server has a row for each meal. The device has one entry for all meals of a day, and one for each photo.

const mealTypes = new Set(['breakfast', 'lunch', 'dinner', 'snack'])

const mealOf = (row: DietRow) => textOf(row.meal_type)
const caloriesOf = (row: DietRow) => numberOf(row.calories ?? row.total_calorie)
const newestDayFirst = (one: CheckinEntry, other: CheckinEntry) => descending(textOf(one.date), textOf(other.date))

function foodsOf(row: DietRow): FoodItem[] {
  return objectsOf(parseJSONSafe<unknown>(row.foods, []))
    .map(food => ({
      name: textOf(food.name || food.foodName),
      totalCalorie: numberOf(food.totalCalorie ?? food.calorie),
      weight: food.weight as FoodItem['weight'],
      emoji: textOf(food.emoji),
    }))
    .filter(({ name }) => name)
}

/** The last row of each meal. A photo's row has no foods, so it never replaces a row that has some. */
function countedMeals(rows: DietRow[]): DietRow[] {
  const entered = rows.filter(row => caloriesOf(row) > 0 || foodsOf(row).length)
  const last = [...newestOfEach(rows, mealOf), ...newestOfEach(entered, mealOf)]
  return [...new Map(last.map(row => [mealOf(row), row])).values()]
}

function dietDay(date: string, rows: DietRow[]): CheckinEntry {
  const meals = countedMeals(rows.filter(row => mealTypes.has(mealOf(row))))
  // Older rows hold a whole day or a part of it, without saying which meal.
  const older = rows.filter(row => !mealTypes.has(mealOf(row)))
  const olderMeals = older.reduce((count, row) => count + Math.max(1, numberOf(row.meal_count)), 0)
  const saved = rows.map(row => textOf(row.created_at)).sort()
  return {
    _serverId: `diet_${date}`,
    id: `diet_${date}`,
    type: 'diet',
    date,
    meals: Object.fromEntries(meals.map(row => [mealOf(row), foodsOf(row)])),
    totalCalorie: (meals.length ? meals : older).reduce((sum, row) => sum + caloriesOf(row), 0),
    mealCount: Math.max(meals.length, olderMeals),
    createTime: saved.at(-1) || date,
  }
}

export function dietDays(rows: DietRow[]): CheckinEntry[] {
  const byDay = groupBy(rows, row => dayOf(row.record_date))
  byDay.delete('')
  return [...byDay].map(([day, ofDay]) => dietDay(day, ofDay)).sort(newestDayFirst)
}

/** Joins local and server meals into one entry a day. A separate local meal stays until the server includes it. */
export function mergeDietDays(local: CheckinEntry[], server: CheckinEntry[]): CheckinEntry[] {
  const days = new Map(server.map(day => [day.date, day]))
  const single: CheckinEntry[] = []
  // Oldest first, so that a newer meal replaces an older one.
  for (const entry of local.toReversed()) {
    const day = days.get(entry.date)
    if (day && isObject(entry.meals)) days.set(entry.date, joinDay(entry, day))
    else if (!day || !isCounted(entry, day)) single.unshift(entry)
  }
  return [...[...days.values()].filter(day => !isShownByPhotos(day, single)), ...single].sort(newestDayFirst)
}

/** The server stores a photographed meal without its photo, foods or calories. */
function isShownByPhotos({ date, meals, totalCalorie }: CheckinEntry, entries: CheckinEntry[]): boolean {
  if (numberOf(totalCalorie) || !isObject(meals)) return false
  const photos = entries.filter(entry => entry.photo && entry.date === date)
  return photos.length > 0 && Object.keys(meals).every(meal => photos.some(photo => photo.meal === meal))
}

/** Nobody edits a day in the history, so the server's newer copy replaces it. */
export function mergeDietHistory(local: CheckinEntry[], server: CheckinEntry[]): CheckinEntry[] {
  const days = new Set(server.map(({ date }) => date))
  const kept = local.filter(({ meals, date }) => !meals || !days.has(date))
  return mergeDietDays(kept, server)
}

/** Whether the server's day includes this meal. One without a type is included only if the day has no typed meal. */
function isCounted({ mealType, photo }: CheckinEntry, day: CheckinEntry): boolean {
  const meals = Object.keys(day.meals ?? {})
  return mealType ? meals.includes(textOf(mealType)) : !photo && !meals.length
}

function caloriesIn(meals: unknown): number {
  const foods = objectsOf(Object.values(isObject(meals) ? meals : {}).flat())
  return foods.reduce((sum, food) => sum + numberOf(food.totalCalorie), 0)
}

function joinDay(local: CheckinEntry, server: CheckinEntry): CheckinEntry {
  const meals = { ...(server.meals as Fields), ...(local.meals as Fields) }
  const totals = [numberOf(local.totalCalorie), numberOf(server.totalCalorie)]
  // Some older rows hold calories and no foods to add up.
  const hasAllFoods = caloriesIn(server.meals) === totals[1]
  return {
    ...local,
    ...server,
    meals,
    totalCalorie: hasAllFoods ? caloriesIn(meals) : Math.max(...totals),
    mealCount: Math.max(numberOf(local.mealCount), numberOf(server.mealCount), Object.keys(meals).length),
  }
}

/** The server rows of a list entry. A day from the server has all rows of its date, except those of photos. */
export function rowsOfMeals<Row extends ListEntry & { mealType?: string }>(
  entry: DietEntry,
  list: DietEntry[],
  rows: Row[],
): Row[] {
  const ofDay = rows.filter(({ date }) => date === entry.date)
  const asRow = (meal: DietEntry) => ({ ...meal, mealType: meal.meal, calorie: meal.totalCalorie ?? 0 })
  const rowsOf = (meals: DietEntry[]) => [...matchCheckins('diet', meals.map(asRow), ofDay).values()]
  const { id, meals } = entry
  if (!meals) return rowsOf([entry])
  const ofPhotos = new Set(rowsOf(list.filter(({ photo }) => photo)))
  const isFromServer = textOf(id).startsWith('diet_')
  return ofDay.filter(row => !ofPhotos.has(row) && (isFromServer || Object.keys(meals).includes(textOf(row.mealType))))
}
