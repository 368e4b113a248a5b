/*
 * Holds the health data of the sample people as plain values and row builders. Small functions
 * shape one row for each kind of check-in, and the habits place those rows on days: `lately` lists
 * the recent ones by hand, `before` describes how to make up older ones. The randomness comes from
 * outside, through the `Day` that is passed to `before.row`. No calendar date is written here:
 * places in a list and `daysAgo` count back from today, so the data moves along with the clock.
 * Rows kept in constants are shared objects that appear on several days.
 */
import type { DietRow, FoodItem } from '@/services/healthArchive'
import type { CheckinPath } from '@/utils/healthRecord/checkinKinds'
import type { Fields } from '@/lib/json'
import type { LabReport } from './store'

/** A day of the time before the last fortnight. */
export interface Day {
  /** On the way from one value a year ago to another a fortnight ago, give or take the swing. */
  about: (from: number, to: number, swing: number, places?: number) => number
  /**
   * The type asks for at least one choice, so there is a value to return and callers needn't
   * handle `undefined`.
   */
  pick: <Choice>(choices: readonly [Choice, ...Choice[]]) => Choice
}

/** What a person notes again and again, at a time of day. */
export interface Habit {
  /**
   * Not unique within a person's list: `diet` occurs at 08:00, 12:30 and 18:30, and
   * `blood-pressure` in the morning and the evening. Path and clock together tell the habits
   * apart.
   */
  path: CheckinPath
  /**
   * Hours and minutes on the 24-hour clock with leading zeros. The habit at 07:10 leads to a
   * measure time of 07:10:00 in the archive.
   */
  clock: string
  /** The last days, today at the end; on days with `null` there was nothing. */
  lately: readonly (Fields | null)[]
  /** Before: the share of days on which it was noted, and what. */
  before?: { share: number; row: (day: Day) => Fields }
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
 * Ties the meals to the table above: a food without an entry there is a type error, so its
 * calories can't be missing. All names are optional because a meal holds just a few of them.
 */
type Portions = { [Name in keyof typeof foods]?: number }

/**
 * Builds a diet row from grams per food. Each food's calories are its value per 100 grams times
 * its weight, and the row's total is their sum. The id is left out of the type, as it isn't known
 * here.
 */
function meal(meal_type: string, grams: Portions): Omit<DietRow, 'id'> {
  // `Object.keys` is typed as plain strings, so the cast is needed to look up `foods` and `grams`.
  // Foods keep the order in which the meal names them.
  const eaten = (Object.keys(grams) as (keyof Portions)[]).map((name): FoodItem => {
    const [emoji, calories] = foods[name]
    const weight = grams[name] ?? 0
    // Each food is rounded by itself: 70 grams of 馒头 give 257 * 70 / 100 = 179.9, so 180.
    return { name, totalCalorie: Math.round((calories * weight) / 100), weight, emoji }
  })
  // Adds up the rounded values, so the total agrees with the foods listed beside it.
  const total = eaten.reduce((sum, { totalCalorie }) => sum + totalCalorie, 0)
  // The same total goes out under two names, and both have to stay equal.
  return { meal_type, foods: eaten, calories: total, total_calorie: total, meal_count: 1 }
}

/**
 * 200 grams at 81 make 162 and 60 grams at 150 make 90, so this breakfast has 252 kilocalories.
 * The object is reused on several days: a change made to it in place would show on all of them.
 */
const porridge = meal('breakfast', { 粥类: 200, 鸡蛋: 60 })
const soyMilk = meal('breakfast', { 豆浆: 300, 包子: 80 })
const milk = meal('breakfast', { 全脂牛奶: 250, 面包: 70, 鸡蛋: 60 })
const fish = meal('lunch', { 米饭: 150, 带鱼: 100, 菠菜: 150 })
const pork = meal('lunch', { 米饭: 150, 里脊: 80, 番茄: 200 })
const chicken = meal('lunch', { 馒头: 70, 鸡腿: 100, 西兰花: 150 })
const tofu = meal('dinner', { 米饭: 100, 豆腐: 150, 冬瓜: 200 })
/**
 * 250 grams at 81 are 202.5, which rounds up to 203. With 78 and 135 the dinner comes to 416.
 */
const shrimps = meal('dinner', { 粥类: 250, 虾: 100, 菠菜: 150 })
const sweetPotato = meal('dinner', { 红薯: 200, 鸡蛋: 60, 苹果: 175 })

/**
 * Three plain numbers, so the type check won't notice if the upper and lower value are swapped.
 * The order is systolic, diastolic, heart rate.
 */
const pressure = (systolic: number, diastolic: number, heart_rate: number) => ({ systolic, diastolic, heart_rate })
/**
 * Fasting and after-meal values share the path `blood-sugar`, and only `period` tells them apart.
 * That is why they need two habits, each with its own row function.
 */
const fasting = (value: number) => ({ value, period: '空腹' })
const afterMeal = (value: number) => ({ value, period: '餐后' })
/**
 * Takes the height first and returns a row function that fits `days`. At 1.6 metres, 62.5 kilos
 * give 62.5 / 2.56 = 24.41, so a BMI of 24.4. `toFixed` returns text, hence the `Number`. The
 * heights used below match those of the profiles in people.ts, so change both together.
 */
const weight = (metres: number) => (kilos: number) => ({ weight: kilos, bmi: Number((kilos / metres ** 2).toFixed(1)) })
/**
 * The limits belong to the better group: 6 hours are `normal` and 7 are `good`, while 5.5 are
 * `bad`.
 */
const night = (duration: number) => ({ duration, quality: duration < 6 ? 'bad' : duration < 7 ? 'normal' : 'good' })
/**
 * Amount and smell are the same in every row, so the arguments are just shape, color and feeling,
 * in that order.
 */
const stool = (shape: number, color: number, feeling: number) => ({ shape, color, amount: 3, smell: 1, feeling })
/**
 * Step counts go under the path `exercise` too, but without the type, duration and calories of a
 * workout. They have their own habit late in the evening.
 */
const steps = (count: number) => ({ steps: count })
const water = (millilitres: number) => ({ total_ml: millilitres })
/**
 * Calories are given by hand and not worked out from the duration. The walk below has 240 for 40
 * minutes, which is 6 a minute, and the stroll 120 for 30, which is 4.
 */
const workout = (exercise_type: string, duration: number, calories: number) => ({ exercise_type, duration, calories })

const walk = workout('快走', 40, 240)
const taiChi = workout('太极拳', 45, 225)
const stroll = workout('散步', 30, 120)
/**
 * Shared by several days, like the meals, both in `lately` and among the choices for older days.
 */
const easy = stool(4, 4, 1)
const hard = stool(2, 5, 3)

/** 0 stands for a day without. */
const days = (values: number[], row: (value: number) => Fields) => values.map(value => (value ? row(value) : null))

/** Blood pressure and weight crept up over the year; for a fortnight, with more walks, both have been getting better. */
export const habitsOfZhouMin: Habit[] = [
  {
    path: 'sleep',
    clock: '06:50',
    lately: days([6.5, 7, 6, 7.5, 7, 6.5, 8, 7, 6, 7, 7.5, 7, 6.5, 7], night),
    before: { share: 1, row: ({ about }) => night(Math.round(about(7, 6.5, 1.4, 1) * 2) / 2) },
  },
  {
    path: 'weight',
    clock: '07:00',
    lately: days([63.4, 0, 63.2, 0, 0, 63.3, 0, 62.9, 0, 0, 62.8, 0, 62.6, 62.5], weight(1.6)),
    before: { share: 0.4, row: ({ about }) => weight(1.6)(about(61.2, 63.5, 0.4, 1)) },
  },
  {
    path: 'blood-pressure',
    clock: '07:10',
    lately: [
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
    before: { share: 0.5, row: ({ about }) => pressure(about(131, 143, 5), about(83, 91, 3), about(71, 76, 4)) },
  },
  {
    path: 'blood-sugar',
    clock: '07:20',
    lately: days([5.9, 0, 0, 6.2, 0, 0, 5.8, 0, 0, 0, 6, 0, 5.7, 0], fasting),
    before: { share: 0.2, row: ({ about }) => fasting(about(5.5, 6, 0.4, 1)) },
  },
  {
    path: 'poop',
    clock: '07:40',
    lately: [easy, null, stool(3, 4, 1), easy, null, hard, null, easy, easy, null, easy, stool(3, 4, 1), null, easy],
    before: { share: 0.45, row: ({ pick }) => pick([easy, easy, stool(3, 4, 1), stool(5, 3, 1), hard]) },
  },
  {
    path: 'diet',
    clock: '08:00',
    lately: [porridge, soyMilk, porridge, null, null, milk, soyMilk, porridge, milk, null, soyMilk, porridge],
    before: { share: 0.35, row: ({ pick }) => pick([porridge, soyMilk, milk]) },
  },
  {
    path: 'blood-sugar',
    clock: '10:00',
    lately: days([0, 0, 0, 8.1, 0, 0, 0, 0, 0, 0, 7.6, 0, 0, 0], afterMeal),
    before: { share: 0.08, row: ({ about }) => afterMeal(about(7.2, 7.9, 0.7, 1)) },
  },
  {
    path: 'diet',
    clock: '12:30',
    lately: [null, null, pork, fish, chicken, null, null, fish, pork, fish, chicken, null, fish, null],
    before: { share: 0.3, row: ({ pick }) => pick([fish, pork, chicken]) },
  },
  {
    path: 'heart-rate',
    clock: '17:00',
    lately: days([0, 78, 0, 0, 0, 75, 0, 0, 0, 74, 0, 0, 72, 0], heart_rate => ({ heart_rate })),
    before: { share: 0.12, row: ({ about }) => ({ heart_rate: about(73, 78, 5) }) },
  },
  {
    path: 'diet',
    clock: '18:30',
    lately: [tofu, null, shrimps, sweetPotato, null, null, null, tofu, shrimps, tofu, sweetPotato, null, shrimps, null],
    before: { share: 0.3, row: ({ pick }) => pick([tofu, shrimps, sweetPotato]) },
  },
  {
    path: 'exercise',
    clock: '19:20',
    lately: [null, null, walk, null, null, walk, null, taiChi, null, null, walk, null, walk, null],
    before: { share: 0.25, row: ({ pick }) => pick([walk, stroll, taiChi]) },
  },
  {
    path: 'blood-pressure',
    clock: '20:40',
    lately: [pressure(140, 89, 77), null, null, null, null, null, pressure(136, 86, 74), null, null],
    before: { share: 0.15, row: ({ about }) => pressure(about(134, 146, 5), about(85, 92, 3), about(74, 79, 4)) },
  },
  {
    path: 'exercise',
    clock: '21:30',
    lately: days([6210, 7480, 5120, 8300, 9050, 4380, 7720, 8110, 6940, 8560, 10240, 7310, 8020, 3150], steps),
    before: { share: 1, row: ({ about }) => steps(about(6800, 6200, 2600)) },
  },
  {
    path: 'water',
    clock: '21:40',
    lately: days([1500, 1750, 1250, 1500, 2000, 1500, 1750, 1750, 1250, 2000, 1750, 1500, 2000, 750], water),
    before: { share: 1, row: ({ pick }) => water(pick([1000, 1250, 1250, 1500, 1500, 1750, 2000])) },
  },
]

/** Her blood is tested four times a year. */
export const lipidsOfZhouMin = [
  { daysAgo: 283, total_cholesterol: 5.2, triglyceride: 1.6, hdl: 1.4, ldl: 3.1 },
  { daysAgo: 190, total_cholesterol: 5.5, triglyceride: 1.7, hdl: 1.4, ldl: 3.3 },
  { daysAgo: 101, total_cholesterol: 5.7, triglyceride: 2, hdl: 1.3, ldl: 3.5 },
  { daysAgo: 9, total_cholesterol: 5.4, triglyceride: 1.8, hdl: 1.3, ldl: 3.3 },
]

/** Her parents and her son. */
export const relativesOfZhouMin = [
  { name: '周建国', gender: '男', healthScore: 72, abnormalCount: 2, todayDone: false },
  { name: '李桂兰', gender: '女', healthScore: 91, abnormalCount: 0, todayDone: true },
  { name: '陈浩', gender: '男', todayDone: false },
]

/** A large family with long names. */
export const relativesOfChenHao = [
  { name: '欧阳建国·阿卜杜热合曼', gender: '男', healthScore: 58, abnormalCount: 12, todayDone: false },
  { name: '司马相如慧（外婆，和我们一起住）', gender: '女', healthScore: 76, abnormalCount: 3, todayDone: true },
  { name: '周敏', gender: '女', healthScore: 84, abnormalCount: 1, todayDone: true },
  { name: '林晓', gender: '女', healthScore: 88, abnormalCount: 0, todayDone: true },
  { name: '陈一诺', gender: '女', todayDone: false },
]

/**
 * Both lists end today, though they differ in length: 78.6 kilos were noted five days ago and 78
 * yesterday, the steps three days ago and the run yesterday. There is no `before`, so nothing
 * older is described.
 */
export const habitsOfChenHao: Habit[] = [
  { path: 'weight', clock: '07:30', lately: days([78.6, 0, 0, 0, 78, 0], weight(1.75)) },
  { path: 'exercise', clock: '20:00', lately: [steps(9120), null, workout('跑步', 30, 300), null] },
]

/** Reports that wait for their values to be taken over. */
export const reportsOfZhouMin: (Omit<LabReport, 'id' | 'imported' | 'reportDate'> & { daysAgo: number })[] = [
  {
    daysAgo: 3,
    fileName: '体检报告.jpg',
    hospital: '市第一人民医院',
    branch: '体检中心',
    values: [
      {
        key: 'bp',
        value: { systolic: 134, diastolic: 85 },
        status: '正常',
        snippet: '血压 134/85 mmHg',
        confidence: 'high',
      },
      { key: 'glu', value: 5.8, status: '正常', snippet: '葡萄糖(GLU) 5.80', confidence: 'high' },
      { key: 'tc', value: 5.3, status: '边缘升高', snippet: '总胆固醇(TC) 5.30 ↑', confidence: 'high' },
      { key: 'tg', value: 1.6, status: '正常', snippet: '甘油三酯(TG) 1.60', confidence: 'high' },
      { key: 'hdl', value: 1.4, status: '正常', snippet: '高密度脂蛋白(HDL-C) 1.40', confidence: 'medium' },
    ],
  },
  {
    daysAgo: 40,
    fileName: '随访记录.jpg',
    hospital: '阳光社区卫生服务中心',
    branch: '',
    values: [{ key: 'glu', value: 6.1, status: '空腹血糖受损', snippet: '空腹血糖 6.1', confidence: 'medium' }],
  },
]
