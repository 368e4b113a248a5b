/*
 * Checks the route table and the page files against each other. The first test walks one running
 * app through the routes and reads what each page shows, while the second compares only file names
 * and source text. Both look pages up in the same map of raw sources, keyed by path.
 */
import { basename } from 'node:path'
import { expect, it, vi } from 'vitest'
import { routes } from '@/routes'
import { zhouMin } from '../server/people'
import { startApp } from './app'
import { readScreen } from './screen'

const sources = import.meta.glob<string>(['/src/pages/**/*.{ts,vue}', '!**/*.test.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})
/**
 * A route path has no leading slash: `pages/index/index` becomes `/src/pages/index/index.vue`, the
 * form of the keys in `sources`.
 */
const fileOf = (path: string) => `/src/${path}.vue`

/** Without the title bar, which has text on a blank page too. */
function readPage(): string {
  const body = document.querySelector('[data-page]:not([inert]) .page-body')
  return body ? readScreen(body) : ''
}

it('opens every route without an error, and shows the placeholder only where the page has no file', async () => {
  const app = await startApp('/pages/index/index', { person: zhouMin })
  const errors = vi.spyOn(console, 'error')
  const { reLaunch } = await import('@/kit/navigator')
  for (const { path } of routes) {
    await reLaunch(`/${path}`)
    await app.pass(10)
    const text = await app.until(readPage, `${path} is blank`)
    expect(text.includes('该模块迁移中'), `${path} shows the placeholder`).toBe(!(fileOf(path) in sources))
    // The spy is not cleared between routes, so this stops at the first route that logs an error.
    expect(errors.mock.calls, path).toEqual([])
  }
}, 60_000)

it('has no misnamed file: each .vue file is a route’s page, or a PascalCase part that is imported', () => {
  const pages = new Set(routes.map(({ path }) => fileOf(path)))
  const code = Object.values(sources).join('\n')
  // The name keeps its extension and the closing quote must follow it, so `Card.vue` counts only
  // where `/Card.vue'` appears in single quotes.
  const isPart = (name: string) => /^[A-Z]/.test(name) && code.includes(`/${name}'`)
  const misnamed = Object.keys(sources).filter(
    file => file.endsWith('.vue') && !pages.has(file) && !isPart(basename(file)),
  )
  expect(misnamed).toEqual([])
})
