import type { Fields } from '@/utils/json'
import { createPerson } from './accounts'
import { addCheckin } from './checkins'
import type { Person, Store } from './store'

const dayLength = 86_400_000

/** One check-in a day, the last one today; days with `null` have none. */
function addDays(store: Store, person: Person, path: string, days: (Fields | null)[]): void {
  const today = store.now().getTime()
  days.forEach((body, index) => {
    const daysAgo = days.length - 1 - index
    if (body) addCheckin(store, person, path, body, new Date(today - daysAgo * dayLength))
  })
}

/** A birthday early in the year, so that the age holds all year round. */
const bornYearsAgo = (store: Store, years: number) => `${store.now().getFullYear() - years}-01-01`

/** Someone who has just signed up. */
export const newcomer = (store: Store): Person => createPerson(store, '13800000003')

/** A man who looks in now and then. */
export function chenHao(store: Store): Person {
  const person = createPerson(store, '13800000002', {
    name: '陈浩',
    gender: '男',
    birthday: bornYearsAgo(store, 38),
    height: 175,
    weight: 78,
  })
  addDays(store, person, 'weight', [{ weight: 78.6, bmi: 25.7 }, null, null, null, { weight: 78, bmi: 25.5 }, null])
  addDays(store, person, 'exercise', [
    { steps: 9120 },
    null,
    { exercise_type: '跑步', duration: 30, calories: 310 },
    null,
  ])
  return person
}

/** A woman of 54 with slightly raised blood pressure, who has kept her record for a fortnight. */
export function zhouMin(store: Store): Person {
  const person = createPerson(store, '13800000001', {
    name: '周敏',
    gender: '女',
    birthday: bornYearsAgo(store, 54),
    height: 160,
    waist: 82,
  })
  person.basicInfo = {
    blood_type: 'A型',
    smoking: '从不',
    drinking: '偶尔',
    marital_status: '已婚',
    occupation: '教师',
    education: '本科',
    diet_habit: '偏咸',
    exercise_habit: '每周3-5次',
    sleep_hours: '7-8小时',
  }
  addMeasurements(store, person)
  addHabits(store, person)
  return person
}

function addMeasurements(store: Store, person: Person): void {
  const pressures = [
    [142, 91, 76],
    [139, 89, 74],
    [141, 90, 78],
    [137, 88, 73],
    null,
    [138, 87, 75],
    [135, 86, 72],
    [136, 88, 74],
    [134, 85, 71],
    [138, 86, 77],
    null,
    [133, 84, 72],
    [135, 85, 73],
    [132, 84, 70],
  ]
  addDays(
    store,
    person,
    'blood-pressure',
    pressures.map(reading => reading && { systolic: reading[0], diastolic: reading[1], heart_rate: reading[2] }),
  )
  const sugars = [5.9, 0, 0, 6.2, 0, 0, 5.8, 0, 0, 0, 6, 0, 5.7, 0]
  addDays(
    store,
    person,
    'blood-sugar',
    sugars.map(value => (value ? { value, period: '空腹' } : null)),
  )
  const weights = [63.4, 0, 63.2, 0, 0, 63.3, 0, 62.9, 0, 0, 62.8, 0, 62.6, 62.5]
  addDays(
    store,
    person,
    'weight',
    weights.map(weight => (weight ? { weight, bmi: Number((weight / 1.6 ** 2).toFixed(1)) } : null)),
  )
  addDays(store, person, 'blood-lipid', [
    { total_cholesterol: 5.4, triglyceride: 1.8, hdl: 1.3, ldl: 3.3 },
    ...Array<null>(9).fill(null),
  ])
}

function addHabits(store: Store, person: Person): void {
  const nights = [6.5, 7, 6, 7.5, 7, 6.5, 8, 7, 6, 7, 7.5, 7, 6.5, 7]
  addDays(
    store,
    person,
    'sleep',
    nights.map(duration => ({ duration, quality: duration < 7 ? 'normal' : 'good' })),
  )
  const steps = [6210, 7480, 5120, 8300, 9050, 4380, 7720, 8110, 6940, 8560, 10240, 7310, 8020, 3150]
  addDays(
    store,
    person,
    'exercise',
    steps.map(count => ({ steps: count })),
  )
  const water = [1500, 1750, 1250, 1500, 2000, 1500, 1750, 1750, 1250, 2000, 1750, 1500, 2000, 750]
  addDays(
    store,
    person,
    'water',
    water.map(total => ({ total_ml: total })),
  )
  const walk = { exercise_type: '快走', duration: 40, calories: 170 }
  addDays(store, person, 'exercise', [walk, null, null, walk, null, walk, null, null, walk, null, walk, null])
  addDays(store, person, 'poop', [
    { shape: 4, color: 1, amount: 3 },
    { shape: 3, color: 1, amount: 3 },
    null,
    { shape: 4, color: 1, amount: 3 },
  ])
  const breakfast = {
    meal_type: 'breakfast',
    foods: [
      { name: '小米粥', totalCalorie: 92, weight: 200, emoji: '🥣' },
      { name: '鸡蛋', totalCalorie: 72, weight: 50, emoji: '🥚' },
    ],
    calories: 164,
    total_calorie: 164,
    meal_count: 1,
  }
  addDays(store, person, 'diet', [breakfast, breakfast, null, breakfast, breakfast])
}

export function addSamplePeople(store: Store): void {
  zhouMin(store)
  chenHao(store)
  newcomer(store)
  store.save()
}

export const howToSignIn = `
  Sign in as 13800000001 (周敏, a full record), 13800000002 (陈浩, a little data) or with any other number.
  The SMS code appears here.
`
