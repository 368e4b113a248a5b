/*
 * Runs the request functions against a local HTTP server, so that real responses, timeouts and
 * multipart bodies are tested. Each path of the server plays one kind of response, and the tests
 * pick a path and compare what the client returns or rejects with. The server starts once for the
 * whole file, and its address is known only after that.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { blobAddress } from './files'
import { download, request, upload } from './request'

const server = createServer(async (call, reply) => {
  reply.setHeader('Access-Control-Allow-Origin', '*')
  reply.setHeader('Access-Control-Allow-Headers', '*')
  reply.setHeader('Access-Control-Allow-Methods', '*')
  // A preflight is answered here without reaching a handler, so /echo reports the real request's
  // method and headers.
  if (call.method === 'OPTIONS') reply.end()
  else await handlers[call.url ?? '']?.(call, reply)
})

/**
 * Two entries never finish: /never sends nothing, and /half announces 100 bytes but writes only 8.
 * /echo returns what it received, and /typed answers with the content type named in the X-Type
 * header.
 */
const handlers: Record<string, (call: IncomingMessage, reply: ServerResponse) => unknown> = {
  '/json': (_, reply) => reply.writeHead(500).end('{"code":5}'),
  '/html': (_, reply) => reply.writeHead(404).end('<h1>Not found</h1>'),
  '/empty': (_, reply) => reply.end(),
  '/never': () => undefined,
  '/half': (_, reply) => reply.writeHead(200, { 'Content-Length': 100 }).write('{"code":'),
  '/echo': async (call, reply) => {
    const body = await text(call)
    const { authorization, 'content-type': type } = call.headers
    reply.end(JSON.stringify({ method: call.method, authorization, type, body }))
  },
  '/file': (_, reply) => reply.end('x'.repeat(300_000)),
  '/typed': (call, reply) => reply.writeHead(200, { 'Content-Type': call.headers['x-type'] }).end('{"code":401}'),
}

async function text(call: IncomingMessage): Promise<string> {
  const parts: Buffer[] = []
  for await (const part of call) parts.push(part)
  return Buffer.concat(parts).toString()
}

let origin: string
beforeAll(async () => {
  // Port 0 lets the system choose a free port, which can be read only once the server is
  // listening.
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
// The unfinished responses of /never and /half may still hold their connections open.
afterAll(() => server.closeAllConnections())

// An error status still resolves, and a body that isn't JSON comes back as a plain string, even
// when empty.
it.each([
  ['/json', 500, { code: 5 }],
  ['/html', 404, '<h1>Not found</h1>'],
  ['/empty', 200, ''],
])('resolves for %s with status %d', async (path, status, data) => {
  expect(await request({ url: origin + path })).toEqual({ status, data })
})

it('sends a body as JSON beside the given headers', async () => {
  const headers = { Authorization: 'Bearer t' }
  const { data } = await request({ url: `${origin}/echo`, method: 'POST', headers, body: { weight: 60 } })
  expect(data).toEqual({
    method: 'POST',
    authorization: 'Bearer t',
    type: 'application/json',
    body: '{"weight":60}',
  })
})

// With /half the headers arrive in time, so the timeout has to cover reading the body too.
it.each(['/never', '/half'])('times out when %s takes too long', async path => {
  // The test DOM hangs if the timeout fires just as a response begins.
  await expect(request({ url: origin + path, timeout: 500 })).rejects.toMatchObject({ errMsg: 'request:fail timeout' })
})

it('rejects when there is no response', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  const url = 'http://127.0.0.1:1/'
  const file = blobAddress(new Blob(['x']))
  await expect(request({ url })).rejects.toMatchObject({ errMsg: expect.stringMatching(/^request:fail/) })
  await expect(upload({ url, file })).rejects.toMatchObject({ errMsg: expect.stringMatching(/^uploadFile:fail/) })
})

it('uploads a picked file with its name and fields', async () => {
  const file = blobAddress(new File(['picture'], '体检.jpg', { type: 'image/jpeg' }))
  const { data } = await upload({ url: `${origin}/echo`, file, name: 'photo', fields: { category: 'lab' } })
  expect(data).toMatchObject({ method: 'POST', type: expect.stringContaining('multipart/form-data; boundary=') })
  const { body } = data as { body: string }
  // The \s+ spans the line break and the empty line between a part's headers and its content.
  expect(body).toMatch(/name="category"\s+lab/)
  expect(body).toMatch(/name="photo"; filename="体检.jpg"\s+Content-Type: image\/jpeg\s+picture/)
})

it('downloads a file and reports progress', async () => {
  const onProgress = vi.fn()
  expect(await download({ url: `${origin}/file`, onProgress })).toMatchObject({ status: 200, data: { size: 300_000 } })
  expect(onProgress).toHaveBeenLastCalledWith(100)
})

// A picture keeps its type, while HTML and SVG become a generic binary type. JSON is parsed
// instead of being returned as a file, even with a charset after the type.
it.each([
  ['image/jpeg', { type: 'image/jpeg' }],
  ['text/html', { type: 'application/octet-stream' }],
  ['image/svg+xml', { type: 'application/octet-stream' }],
  ['application/json; charset=utf-8', { code: 401 }],
])('downloads %s as %j', async (type, data) => {
  expect(await download({ url: `${origin}/typed`, headers: { 'X-Type': type } })).toMatchObject({ data })
})
