// @vitest-environment node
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
  vi.stubEnv('DATA_FILE', join(root, '.data/back-end.json'))
  server = await createServer({ root, configFile: false, logLevel: 'silent', plugins: plugins(), server: { port: 0 } })
  await server.listen()
})
afterAll(async () => {
  await server.close()
  rmSync(root, { recursive: true })
})

it.each(['/.data/back-end.json', '/.data/back-end.json?raw', `/@fs${root}/.data/back-end.json`])(
  "the development server keeps people's data to itself: %s",
  async path => {
    const reply = await get(path)
    expect(reply.status).toBe(403)
    expect(await reply.text()).not.toContain('13800000001')
  },
)

it('the development server ends the service worker of a build', async () => {
  const reply = await get('/sw.js')
  expect(reply.headers.get('Content-Type')).toBe('text/javascript')
  expect(await reply.text()).toContain('registration.unregister()')
})
