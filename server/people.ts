import { localDateTimeText, toDateText } from '@/lib/dates'
import { createPerson } from './accounts'
import { bodyDataOf } from './bodyData'
import { addCheckin } from './checkins'
import {
  habitsOfChenHao,
  habitsOfZhouMin,
  lipidsOfZhouMin,
  relativesOfChenHao,
  relativesOfZhouMin,
  reportsOfZhouMin,
  type Day,
  type Habit,
} from './people.content'
import type { Person, Store } from './store'

const year = 365
const fortnight = 14

/** Numbers between 0 and 1 that are the same at every start. */
function seededChance(): () => number {
  let last = 1
  return () => (last = (last * 16_807) % 2_147_483_647) / 2_147_483_647
}

/** A time of an earlier day; of today, the present at the latest. */
function timeOn(now: Date, daysAgo: number, clock = '00:00'): Date {
  const [hours, minutes] = clock.split(':').map(Number)
  const time = new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo, hours, minutes)
  return time < now ? time : now
}

function dayBefore(daysAgo: number, chance: () => number): Day {
  const way = (year - daysAgo) / (year - fortnight)
  return {
    about: (from, to, swing, places = 0) =>
      Number((from + (to - from) * way + (chance() * 2 - 1) * swing).toFixed(places)),
    pick: choices => choices[Math.floor(chance() * choices.length)] ?? choices[0],
  }
}

/** Day after day, as the rows would have come. */
function live(store: Store, person: Person, habits: Habit[]): void {
  const now = store.now()
  const chance = seededChance()
  for (let daysAgo = year - 1; daysAgo >= 0; daysAgo--) {
    const day = dayBefore(daysAgo, chance)
    for (const { path, clock, lately, before } of habits) {
      const isEarlier = daysAgo >= fortnight && before && chance() < before.share
      const row = isEarlier ? before.row(day) : lately.at(-1 - daysAgo)
      if (row) addCheckin(store, person, path, row, timeOn(now, daysAgo, clock))
    }
  }
}

/** A birthday early in the year, so that the age holds all year round. */
const bornYearsAgo = (store: Store, years: number) => `${store.now().getFullYear() - years}-01-01`

const withIds = (store: Store, rows: object[]) => rows.map(row => ({ ...row, id: store.newId() }))

/** Someone who has just signed up. */
export const newcomer = (store: Store): Person => createPerson(store, '13800000003')

/** A man who looks in now and then. */
export function chenHao(store: Store): Person {
  const person = createPerson(store, '13800000002', {
    name: '陈浩',
    gender: '男',
    birthday: bornYearsAgo(store, 38),
    height: 175,
  })
  person.relatives = withIds(store, relativesOfChenHao)
  live(store, person, habitsOfChenHao)
  return person
}

/** A woman of 54 with slightly raised blood pressure, who has kept her record for a year. */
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
  person.relatives = withIds(store, relativesOfZhouMin)
  live(store, person, habitsOfZhouMin)
  for (const { daysAgo, ...lipids } of lipidsOfZhouMin) {
    addCheckin(store, person, 'blood-lipid', lipids, timeOn(store.now(), daysAgo, '08:30'))
  }
  addScale(store, person)
  person.labReports = reportsOfZhouMin.map(({ daysAgo, ...report }) => ({
    ...report,
    id: store.newId(),
    reportDate: toDateText(timeOn(store.now(), daysAgo)),
    imported: [],
  }))
  return person
}

/** Her last weighings were done on a scale that measures the body too. */
function addScale(store: Store, person: Person): void {
  const scale = { mac: 'C8:B2:1E:5A:07:3D', deviceName: '智能体脂秤' }
  person.scales = [{ ...scale, bindTime: localDateTimeText(timeOn(store.now(), 60, '07:00')) }]
  person.weighings = (person.vitals.weight ?? []).slice(0, 20).map(row => ({
    id: store.newId(),
    weight: Number(row.weight),
    bmi: row.bmi,
    measureTime: row.created_at ?? '',
    mac: scale.mac,
    bodyData: bodyDataOf({ weight: Number(row.weight), height: 160, age: 54, sex: 0 }),
  }))
}

export function addSamplePeople(store: Store): void {
  zhouMin(store)
  chenHao(store)
  newcomer(store)
  store.save()
}

export const howToSignIn = `
  Sign in with one of these numbers, or with any other. The SMS code appears here.

    13800000001  周敏, who has kept her record for a year
    13800000002  陈浩, who looks in now and then
    13800000003  somebody new, with nothing yet

  Their records end on the day of the first start. Remove the folder .data to have them anew.
`
