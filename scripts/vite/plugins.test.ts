/*
 * Runs a real development server with the project's plugins on an empty temporary folder and
 * checks its responses over HTTP. The tests share one server, which must be listening before `get`
 * can resolve an address.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createServer, type ViteDevServer } from 'vite'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { plugins } from './plugins'

const root = mkdtempSync(join(tmpdir(), 'dev-server-'))
let server: ViteDevServer
const get = (path: string) => fetch(new URL(path, server.resolvedUrls?.local[0]))

beforeAll(async () => {
  // The data file lies inside the served root, where Vite would otherwise find it as an ordinary
  // file.
  vi.stubEnv('DATA_FILE', join(root, '.data/back-end.json'))
  server = await createServer({ root, configFile: false, logLevel: 'silent', plugins: plugins(), server: { port: 0 } })
  await server.listen()
})
afterAll(async () => {
  await server.close()
  rmSync(root, { recursive: true })
})

// The plain path, a query that asks Vite for the raw text, and an absolute path.
it.each(['/.data/back-end.json', '/.data/back-end.json?raw', `/@fs${root}/.data/back-end.json`])(
  "the development server doesn't serve people's data: %s",
  async path => {
    const response = await get(path)
    expect(response.status).toBe(403)
    expect(await response.text()).not.toContain('13800000001')
  },
)

it('the development server unregisters the service worker of a build', async () => {
  const response = await get('/sw.js')
  expect(response.headers.get('Content-Type')).toBe('text/javascript')
  expect(await response.text()).toContain('registration.unregister()')
})
