/*
 * Describes the check-ins of two sample people as habits: what is recorded, at what time of day,
 * and with which values. The last days are spelled out one by one, while `earlier` describes the
 * rest of a year by a probability and a function that makes a row from `Day`. Small builders turn
 * bare numbers into the fields of a row, so the tables below stay readable. Rows here have neither
 * id nor date: the position in `recent` tells the day.
 */
import type { Fields } from '@/lib/json'
import type { CheckinPath } from '@/services/checkins/kinds'
import type { DietRow, FoodItem } from '@/services/healthArchive'

/** Generates the values of a day that is more than two weeks ago. */
export interface Day {
  /** The day's value on a line from `from` (a year ago) to `to` (two weeks ago), plus or minus `noise`. */
  trend: (from: number, to: number, noise: number, places?: number) => number
  /**
   * The type demands at least one choice, so there is always a result. Choices may be repeated:
   * `easy` takes two of the five places in the bowel habit.
   */
  pick: <Choice>(choices: readonly [Choice, ...Choice[]]) => Choice
}

/** A check-in that a person makes regularly, at a time of day. */
export interface Habit {
  /**
   * Not unique within a person's habits: blood pressure is taken in the morning and in the
   * evening, and `exercise` covers both workouts and steps.
   */
  path: CheckinPath
  clock: string
  /** The last days, ending with today; `null` is a day without this check-in. */
  recent: readonly (Fields | null)[]
  /** For the rest of the year: how likely the check-in is on a day, and its values. */
  earlier?: { probability: number; row: (day: Day) => Fields }
}

/** Kilocalories in 100 grams. */
const foods = {
  米饭: ['🍚', 120],
  馒头: ['🥟', 257],
  粥类: ['🥣', 81],
  包子: ['🥟', 225],
  面包: ['🍞', 257],
  红薯: ['🍠', 90],
  里脊: ['🥩', 150],
  鸡腿: ['🍗', 180],
  鸡蛋: ['🥚', 150],
  虾: ['🦐', 78],
  带鱼: ['🐟', 120],
  苹果: ['🍎', 51],
  冬瓜: ['🥒', 38],
  菠菜: ['🥬', 90],
  番茄: ['🍅', 45],
  西兰花: ['🥦', 90],
  豆浆: ['🥛', 27],
  豆腐: ['🧈', 82],
  全脂牛奶: ['🥛', 60],
} as const

/**
 * Grams by food. The names come from the table above, so a food without calories there does not
 * compile.
 */
type Portions = { [Name in keyof typeof foods]?: number }

/**
 * Works out a meal from its portions. For 200 g of 粥类 at 81 and 60 g of 鸡蛋 at 150 kilocalories per
 * 100 g, the foods get 162 and 90, and the meal 252.
 */
function meal(meal_type: string, grams: Portions): Omit<DietRow, 'id'> {
  // `Object.keys` is typed as plain strings, hence the cast. The foods keep the order in which the
  // portions are written.
  const eaten = (Object.keys(grams) as (keyof Portions)[]).map((name): FoodItem => {
    const [emoji, calories] = foods[name]
    const weight = grams[name] ?? 0
    return { name, totalCalorie: Math.round((calories * weight) / 100), weight, emoji }
  })
  // Adds up the rounded values, so the total always equals the sum of the foods listed.
  const total = eaten.reduce((sum, { totalCalorie }) => sum + totalCalorie, 0)
  // The total is given under both names that a diet row has for it.
  return { meal_type, foods: eaten, calories: total, total_calorie: total, meal_count: 1 }
}

/**
 * These meals are built once and used for many days, so code that stores one must copy it before
 * adding an id or a date.
 */
const porridge = meal('breakfast', { 粥类: 200, 鸡蛋: 60 })
const soyMilk = meal('breakfast', { 豆浆: 300, 包子: 80 })
const milk = meal('breakfast', { 全脂牛奶: 250, 面包: 70, 鸡蛋: 60 })
const fish = meal('lunch', { 米饭: 150, 带鱼: 100, 菠菜: 150 })
const pork = meal('lunch', { 米饭: 150, 里脊: 80, 番茄: 200 })
const chicken = meal('lunch', { 馒头: 70, 鸡腿: 100, 西兰花: 150 })
const tofu = meal('dinner', { 米饭: 100, 豆腐: 150, 冬瓜: 200 })
const shrimps = meal('dinner', { 粥类: 250, 虾: 100, 菠菜: 150 })
/**
 * Shows the rounding: 175 g of 苹果 at 51 is 89.25 and counts as 89. With 180 and 90 for the other
 * two, the dinner has 359.
 */
const sweetPotato = meal('dinner', { 红薯: 200, 鸡蛋: 60, 苹果: 175 })

/**
 * The pulse here is part of the blood pressure row. Separate pulse readings have their own habit
 * with the path `heart-rate`.
 */
const pressure = (systolic: number, diastolic: number, heart_rate: number) => ({ systolic, diastolic, heart_rate })
const fasting = (value: number) => ({ value, period: '空腹' })
const afterMeal = (value: number) => ({ value, period: '餐后' })
/**
 * Takes the height first and returns a function of the weight alone, which is the form `days`
 * needs. At 1.6 m, 62.5 kg gives 62.5 / 2.56 = 24.41, so a BMI of 24.4.
 */
const weight = (metres: number) => (kilos: number) => ({ weight: kilos, bmi: Number((kilos / metres ** 2).toFixed(1)) })
/**
 * Under 6 hours is `bad`, from 6 to under 7 `normal`, and 7 or more `good`, so 6.5 is `normal` and
 * exactly 7 is `good`.
 */
const night = (duration: number) => ({ duration, quality: duration < 6 ? 'bad' : duration < 7 ? 'normal' : 'good' })
/**
 * Three of the values vary between samples, while amount and smell are the same throughout.
 */
const stool = (shape: number, color: number, feeling: number) => ({ shape, color, amount: 3, smell: 1, feeling })
/**
 * Has the same path as `workout`. The field `steps` is what tells the two kinds apart.
 */
const steps = (count: number) => ({ steps: count })
/**
 * The amount for the whole day, not for one glass: water has a single row a day.
 */
const water = (millilitres: number) => ({ total_ml: millilitres })
const workout = (exercise_type: string, duration: number, calories: number) => ({ exercise_type, duration, calories })

const walk = workout('快走', 40, 240)
const taiChi = workout('太极拳', 45, 225)
const stroll = workout('散步', 30, 120)
const easy = stool(4, 4, 1)
const hard = stool(2, 5, 3)

/** 0 is a day without a check-in. */
const days = (values: number[], row: (value: number) => Fields) => values.map(value => (value ? row(value) : null))

/** Blood pressure and weight rose slowly over the year. Both have improved in the last two weeks, with more walks. */
export const habitsOfZhouMin: Habit[] = [
  {
    path: 'sleep',
    clock: '06:50',
    recent: days([6.5, 7, 6, 7.5, 7, 6.5, 8, 7, 6, 7, 7.5, 7, 6.5, 7], night),
    earlier: { probability: 1, row: ({ trend }) => night(Math.round(trend(7, 6.5, 1.4, 1) * 2) / 2) },
  },
  {
    path: 'weight',
    clock: '07:00',
    recent: days([63.4, 0, 63.2, 0, 0, 63.3, 0, 62.9, 0, 0, 62.8, 0, 62.6, 62.5], weight(1.6)),
    earlier: { probability: 0.4, row: ({ trend }) => weight(1.6)(trend(61.2, 63.5, 0.4, 1)) },
  },
  {
    path: 'blood-pressure',
    clock: '07:10',
    recent: [
      pressure(142, 91, 76),
      pressure(139, 89, 74),
      pressure(141, 90, 78),
      pressure(137, 88, 73),
      null,
      pressure(138, 87, 75),
      pressure(135, 86, 72),
      pressure(136, 88, 74),
      pressure(134, 85, 71),
      pressure(138, 86, 77),
      null,
      pressure(133, 84, 72),
      pressure(135, 85, 73),
      pressure(132, 84, 70),
    ],
    earlier: { probability: 0.5, row: ({ trend }) => pressure(trend(131, 143, 5), trend(83, 91, 3), trend(71, 76, 4)) },
  },
  {
    path: 'blood-sugar',
    clock: '07:20',
    recent: days([5.9, 0, 0, 6.2, 0, 0, 5.8, 0, 0, 0, 6, 0, 5.7, 0], fasting),
    earlier: { probability: 0.2, row: ({ trend }) => fasting(trend(5.5, 6, 0.4, 1)) },
  },
  {
    path: 'poop',
    clock: '07:40',
    recent: [easy, null, stool(3, 4, 1), easy, null, hard, null, easy, easy, null, easy, stool(3, 4, 1), null, easy],
    earlier: { probability: 0.45, row: ({ pick }) => pick([easy, easy, stool(3, 4, 1), stool(5, 3, 1), hard]) },
  },
  {
    path: 'diet',
    clock: '08:00',
    recent: [porridge, soyMilk, porridge, null, null, milk, soyMilk, porridge, milk, null, soyMilk, porridge],
    earlier: { probability: 0.35, row: ({ pick }) => pick([porridge, soyMilk, milk]) },
  },
  {
    path: 'blood-sugar',
    clock: '10:00',
    recent: days([0, 0, 0, 8.1, 0, 0, 0, 0, 0, 0, 7.6, 0, 0, 0], afterMeal),
    earlier: { probability: 0.08, row: ({ trend }) => afterMeal(trend(7.2, 7.9, 0.7, 1)) },
  },
  {
    path: 'diet',
    clock: '12:30',
    recent: [null, null, pork, fish, chicken, null, null, fish, pork, fish, chicken, null, fish, null],
    earlier: { probability: 0.3, row: ({ pick }) => pick([fish, pork, chicken]) },
  },
  {
    path: 'heart-rate',
    clock: '17:00',
    recent: days([0, 78, 0, 0, 0, 75, 0, 0, 0, 74, 0, 0, 72, 0], heart_rate => ({ heart_rate })),
    earlier: { probability: 0.12, row: ({ trend }) => ({ heart_rate: trend(73, 78, 5) }) },
  },
  {
    path: 'diet',
    clock: '18:30',
    recent: [tofu, null, shrimps, sweetPotato, null, null, null, tofu, shrimps, tofu, sweetPotato, null, shrimps, null],
    earlier: { probability: 0.3, row: ({ pick }) => pick([tofu, shrimps, sweetPotato]) },
  },
  {
    path: 'exercise',
    clock: '19:20',
    recent: [null, null, walk, null, null, walk, null, taiChi, null, null, walk, null, walk, null],
    earlier: { probability: 0.25, row: ({ pick }) => pick([walk, stroll, taiChi]) },
  },
  {
    path: 'blood-pressure',
    clock: '20:40',
    recent: [pressure(140, 89, 77), null, null, null, null, null, pressure(136, 86, 74), null, null],
    earlier: {
      probability: 0.15,
      // Runs somewhat higher than the morning readings. Halfway through the period the systolic
      // value is about 140, midway between 134 and 146, give or take 5.
      row: ({ trend }) => pressure(trend(134, 146, 5), trend(85, 92, 3), trend(74, 79, 4)),
    },
  },
  {
    path: 'exercise',
    clock: '21:30',
    recent: days([6210, 7480, 5120, 8300, 9050, 4380, 7720, 8110, 6940, 8560, 10240, 7310, 8020, 3150], steps),
    earlier: { probability: 1, row: ({ trend }) => steps(trend(6800, 6200, 2600)) },
  },
  {
    path: 'water',
    clock: '21:40',
    recent: days([1500, 1750, 1250, 1500, 2000, 1500, 1750, 1750, 1250, 2000, 1750, 1500, 2000, 750], water),
    earlier: { probability: 1, row: ({ pick }) => water(pick([1000, 1250, 1250, 1500, 1500, 1750, 2000])) },
  },
]

/** Her blood is tested four times a year. */
export const lipidsOfZhouMin = [
  { daysAgo: 283, total_cholesterol: 5.2, triglyceride: 1.6, hdl: 1.4, ldl: 3.1 },
  { daysAgo: 190, total_cholesterol: 5.5, triglyceride: 1.7, hdl: 1.4, ldl: 3.3 },
  { daysAgo: 101, total_cholesterol: 5.7, triglyceride: 2, hdl: 1.3, ldl: 3.5 },
  { daysAgo: 9, total_cholesterol: 5.4, triglyceride: 1.8, hdl: 1.3, ldl: 3.3 },
]

/**
 * Has no `earlier`, so these few days are all there is. The last entry is today: 78 kg was
 * measured yesterday and 78.6 kg five days ago. The lists may differ in length, as each is counted
 * back from its own end.
 */
export const habitsOfChenHao: Habit[] = [
  { path: 'weight', clock: '07:30', recent: days([78.6, 0, 0, 0, 78, 0], weight(1.75)) },
  { path: 'exercise', clock: '20:00', recent: [steps(9120), null, workout('跑步', 30, 300), null] },
]
