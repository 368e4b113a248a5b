/*
 * Checks the rules that hold between subjects: which route wins, in what order samples run, and
 * that no two subjects claim the same route or field. Small made-up subjects test the ordering,
 * the real ones the claims.
 */
import { Hono } from 'hono'
import { expect, it } from 'vitest'
import { reply, type Api } from './http'
import { zhouMin } from './people'
import { defineSubject, type Subject } from './subject'
import { startBackEnd } from './testClient'

const routes = () => {}

it('prefers a fixed path to a parameter, whichever subject comes first', async () => {
  const echo = (path: string) => defineSubject(path, { routes: api => api.get(path, ctx => reply(ctx, path)) })
  // The parameter route is listed first, and Hono tries matching routes in the order of
  // registration, so without sorting /family/info would end up at ':openid'.
  const { send, signIn } = startBackEnd({ subjects: [echo('/family/:openid'), echo('/family/info')] })
  const { token } = await signIn('13912345678')
  expect(await send('/family/info', { token })).toMatchObject({ data: '/family/info' })
  expect(await send('/family/u_1', { token })).toMatchObject({ data: '/family/:openid' })
})

it('adds sample data once, after the sample data that it reads', () => {
  const added: string[] = []
  const sample = (name: string, after: Subject[]) =>
    defineSubject(name, { routes, samples: { after, zhouMin: () => added.push(name) } })
  const first = sample('first', [])
  const second = sample('second', [first])
  // Listed in reverse. `second` is reachable both through `third` and through the list, so running
  // it twice would show up in `added`.
  zhouMin(startBackEnd({ subjects: [sample('third', [second]), second, first] }).store)
  expect(added).toEqual(['first', 'second', 'third'])
})

it('has no route and no field of a person in two subjects', () => {
  const { store } = startBackEnd()
  const owners = new Map<string, string>()
  for (const subject of store.subjects) {
    const api: Api = new Hono()
    subject.routes(api, store, new Hono())
    // /family/:openid and /family/:id become the same key, because they match the same requests.
    const paths = api.routes.map(({ method, path }) => `${method} ${path.replace(/:\w+/g, ':parameter')}`)
    for (const key of new Set([...paths, ...Object.keys(subject.initialState?.() ?? {})])) {
      expect(owners.get(key), `${subject.name} defines "${key}" again`).toBeUndefined()
      owners.set(key, subject.name)
    }
  }
  // Proves that the loop saw real subjects; with none, it would pass without checking a thing.
  expect(owners.get('vitals')).toBe('checkins')
})

// The type check verifies these: a subject with state must merge all of it.
// @ts-expect-error `merge` is missing
defineSubject('scale', { routes, initialState: () => ({ scales: [], weighings: [] }) })
// @ts-expect-error `weighings` is not merged
defineSubject('scale', { routes, initialState: () => ({ scales: [], weighings: [] }), merge: () => ({ scales: [] }) })
