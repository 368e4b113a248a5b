/*
 * Sends a DELETE through a real Node server with the same listener options as plugin.ts, which
 * calling the app directly would not exercise.
 */
import { createServer, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { expect, it, onTestFinished } from 'vitest'
import { startBackEnd } from './testClient'

it('accepts a DELETE without a body over HTTP', async () => {
  const { app, signIn } = startBackEnd()
  const { token } = await signIn('13912345678')
  // Port 0 lets the system choose a free port, which is read back below.
  const server = createServer(getRequestListener(app.fetch, { overrideGlobalObjects: false })).listen(0, '127.0.0.1')
  onTestFinished(() => void server.close())
  await new Promise(resolve => server.once('listening', resolve))

  const { port } = server.address() as AddressInfo
  const call = { port, path: '/api/scale/record/1', method: 'DELETE', headers: { Authorization: `Bearer ${token}` } }
  const status = await new Promise(resolve => request(call, reply => resolve(reply.statusCode)).end())
  // A person who has just signed up has no record 1.
  expect(status).toBe(404)
})
