import { createPerson } from './accounts'
import type { Person, Profile, Store } from './store'
import type { SampleName, Subject } from './subject'

/** For sample data: a time of day some days ago, never later than now. */
export function sampleTime(store: Store, daysAgo: number, clock = '00:00'): Date {
  const now = store.now()
  const [hours, minutes] = clock.split(':').map(Number)
  const time = new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo, hours, minutes)
  return time < now ? time : now
}

const withDependencies = (subjects: Subject[]): Subject[] =>
  subjects.flatMap(subject => [...withDependencies(subject.samples?.after ?? []), subject])

function createSamplePerson(store: Store, name: SampleName, phone: string, profile: Profile): Person {
  const person = createPerson(store, phone, profile)
  for (const subject of new Set(withDependencies(store.subjects))) subject.samples?.[name]?.(person, store)
  return person
}

/** A birthday on 1 January, so that the age is the same all year. */
const bornYearsAgo = (store: Store, years: number) => `${store.now().getFullYear() - years}-01-01`

/** A woman of 54 with slightly raised blood pressure, who has used the app daily for a year. */
export const zhouMin = (store: Store): Person =>
  createSamplePerson(store, 'zhouMin', '13800000001', {
    name: '周敏',
    gender: '女',
    birthday: bornYearsAgo(store, 54),
    height: 160,
    waist: 82,
  })

/** A man of 38 who rarely uses the app. */
export const chenHao = (store: Store): Person =>
  createSamplePerson(store, 'chenHao', '13800000002', {
    name: '陈浩',
    gender: '男',
    birthday: bornYearsAgo(store, 38),
    height: 175,
  })

/** Someone who has just signed up. */
export const newcomer = (store: Store): Person => createPerson(store, '13800000003')

export function addSamplePeople(store: Store): void {
  zhouMin(store)
  chenHao(store)
  newcomer(store)
  store.save()
}

export const howToSignIn = `
  Sign in with one of these numbers, or with any other. The SMS code appears here.

    13800000001  周敏, with a year of records
    13800000002  陈浩, with a few records
    13800000003  a new user without records

  Their records end on the day of the first start. Delete the folder .data to create them again.
`
