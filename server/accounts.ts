import { randomBytes } from 'node:crypto'
import type { SignInData } from '@/services/account'
import { issueTokens, revokeTokens } from './auth/tokens'
import { withInitialState, type Person, type Profile, type Store } from './store'

export function createPerson(store: Store, phone: string, profile: Profile = {}): Person {
  const account = { id: store.newId(), openid: `u_${randomBytes(10).toString('hex')}`, phone, profile }
  const person = withInitialState(store.subjects, account)
  store.records.people.push(person)
  return person
}

export const personByPhone = (store: Store, phone: string): Person | undefined =>
  store.records.people.find(person => person.phone === phone)

/** Signs a person in; `merged` means that another account has just been merged into this one. */
export function signIn(store: Store, person: Person, merged = false): SignInData {
  const { name = '', gender = '', birthday = '', height = '', weight = '', avatar = '' } = person.profile
  const data: SignInData = {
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
      vipLevel: 0,
    },
    tokens: issueTokens(store, person),
    merged,
  }
  for (const subject of store.subjects) subject.onSignIn?.(data, person, store)
  return data
}

/** Moves all data of `from` to `into` and deletes `from`. Where both have a value, `into` wins. */
export function mergePeople(store: Store, from: Person, into: Person): void {
  into.profile = { ...from.profile, ...into.profile }
  for (const subject of store.subjects) Object.assign(into, subject.merge?.(from, into, store))
  store.records.people = store.records.people.filter(person => person !== from)
  revokeTokens(store, from)
}
