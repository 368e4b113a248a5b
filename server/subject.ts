import type { Hono } from 'hono'
import type { SignInData } from '@/services/account'
import type { Api } from './http'
import type { Person, PersonState, Store } from './store'

export type SampleName = 'zhouMin' | 'chenHao'

export interface Subject {
  name: string
  /** Routes on `api` are under /api and have a signed-in person. Routes on `app` are public. */
  routes: (api: Api, store: Store, app: Hono) => void
  /** The subject's fields of a new person. People in an older data file get those that they lack. */
  initialState?: () => object
  /** Joins two accounts of one person: returns the subject's fields of `into`. `from` is deleted afterwards. */
  merge?: (from: Person, into: Person, store: Store) => unknown
  /** Adds the subject's data to the sample people of `people.ts`. */
  samples?: { [Name in SampleName]?: (person: Person, store: Store) => void } & {
    /** The subjects whose sample data this one reads. */
    after?: Subject[]
  }
  /** Adds the subject's values to the reply to a sign-in. */
  onSignIn?: (data: SignInData, person: Person, store: Store) => void
}

interface StateRules<State> {
  initialState: () => State
  merge: (from: Person, into: Person, store: Store) => State
}

/** A subject that is listed in `PersonState` must create and merge every field that it declares there. */
type Definition<Name> = Omit<Subject, 'name' | 'initialState'> &
  (Name extends keyof PersonState ? StateRules<Required<PersonState[Name]>> : unknown)

/** The default export of each `subjects/<name>.ts` and `subjects/<name>/index.ts`; `app.ts` finds them all. */
export const defineSubject = <Name extends string>(name: Name, definition: Definition<Name>): Subject => ({
  name,
  ...definition,
})
