import { randomBytes } from 'node:crypto'
import type { SignInData } from '@/services/account'
import { toDateText } from '@/lib/dates'
import { moveCheckins } from './checkins'
import { moveTasks, pointsOf } from './dailyTasks'
import { familyOf, memberOf } from './family'
import { moveWeighings } from './scale'
import type { Person, Profile, Store } from './store'
import { dropTokens, issueTokens } from './tokens'

export function createPerson(store: Store, phone: string, profile: Profile = {}): Person {
  const person: Person = {
    id: store.newId(),
    openid: `u_${randomBytes(10).toString('hex')}`,
    phone,
    inviteCode: randomBytes(4).toString('hex').toUpperCase(),
    profile,
    basicInfo: {},
    vitals: {},
    assessments: [],
  }
  store.records.people.push(person)
  return person
}

export const personByPhone = (store: Store, phone: string): Person | undefined =>
  store.records.people.find(person => person.phone === phone)

/** Signs a person in; `merged` tells that two accounts became this one. */
export function signIn(store: Store, person: Person, merged = false): SignInData {
  const { name = '', gender = '', birthday = '', height = '', weight = '', avatar = '' } = person.profile
  return {
    user: {
      id: person.id,
      openid: person.openid,
      phone: person.phone,
      nickname: name,
      avatar,
      gender,
      birthday,
      height,
      weight,
      points: pointsOf(person),
      vipLevel: 0,
    },
    tokens: issueTokens(store, person),
    defaultFamily: familyOf(person, toDateText(store.now())),
    defaultMember: memberOf(person),
    merged,
  }
}

/** Moves everything of `from` into `into`, whose own values win, and ends `from`. */
export function mergePeople(store: Store, from: Person, into: Person): void {
  into.profile = { ...from.profile, ...into.profile }
  into.basicInfo = { ...from.basicInfo, ...into.basicInfo }
  into.invitedBy ??= from.invitedBy
  into.assessments = [...into.assessments, ...from.assessments].sort((a, b) => b.id - a.id)
  into.relatives = [...(into.relatives ?? []), ...(from.relatives ?? [])]
  into.period ??= from.period
  into.labReports = [...(into.labReports ?? []), ...(from.labReports ?? [])]
  moveCheckins(from, into)
  moveTasks(from, into)
  moveWeighings(from, into)
  store.records.people = store.records.people.filter(person => person !== from)
  dropTokens(store, from)
}
