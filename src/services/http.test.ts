import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { watch } from 'vue'
import { reLaunch } from '@/kit/navigator'
import { notice } from '@/kit/overlay'
import { download, upload } from '@/kit/request'
import { apiClient, downloadFile, httpAuthHooks, uploadImage, type CallOptions } from '@/services/http'
import { storage } from '@/utils/storage'

vi.mock('@/kit/navigator', () => ({ reLaunch: vi.fn(() => Promise.resolve()) }))

vi.mock('@/kit/request', async original => ({
  ...(await original<typeof import('@/kit/request')>()),
  upload: vi.fn(),
  download: vi.fn(),
}))

type Respond = () => Promise<Response>

const response =
  (status: number, body: unknown = { code: 0 }): Respond =>
  async () =>
    new Response(typeof body === 'string' ? body : JSON.stringify(body), { status })
const noResponse: Respond = () => Promise.reject(new TypeError('Failed to fetch'))

let toasts: string[]
watch(notice, shown => shown?.kind === 'toast' && toasts.push(shown.text), { flush: 'sync' })

let responses: Respond[]
const fetched = vi.fn<(url: string, call: RequestInit) => Promise<Response>>(() => (responses.shift() ?? noResponse)())

const headersOf = (call: number) => fetched.mock.calls[call]?.[1].headers as Headers

/** Runs a call to its end, however long it waits in between. */
async function ended<T>(call: Promise<T>): Promise<T> {
  await vi.runAllTimersAsync()
  return call
}

function signIn(openid: string, token: string) {
  storage.set('openid', openid)
  storage.set('token', token)
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetched)
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  toasts = []
  signIn('sms:13800138000', 'old')
})

afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
  Object.assign(httpAuthHooks, { isOnline: true, relogin: undefined, clearAuth: undefined })
  storage.remove('openid')
  storage.remove('token')
})

describe('what a call returns', () => {
  const busy = response(429, { code: 429 })
  const failed = ['网络异常，请稍后再试']
  const cases: {
    title: string
    responses: Respond[]
    options?: CallOptions
    offline?: boolean
    result: unknown
    sent: number
    shown?: string[]
  }[] = [
    { title: 'a success', responses: [response(200, { code: 0, data: 1 })], result: { code: 0, data: 1 }, sent: 1 },
    { title: 'a refusal', responses: [response(500, { code: 7 })], result: { code: 7 }, sent: 1 },
    { title: 'a page in place of JSON', responses: [response(500, '<html>')], result: '<html>', sent: 1 },
    { title: 'the second try', responses: [busy, response(200)], result: { code: 0 }, sent: 2 },
    { title: 'the last of three overloaded replies', responses: [busy, busy, busy], result: { code: 429 }, sent: 3 },
    { title: 'nothing without a network', responses: [], result: null, sent: 3, shown: failed },
    { title: 'nothing when known to be offline', responses: [], offline: true, result: null, sent: 1, shown: failed },
    { title: 'nothing, and no toast', responses: [], options: { silent: true }, result: null, sent: 3 },
    { title: 'one try', responses: [busy, response(200)], options: { maxRetries: 0 }, result: { code: 429 }, sent: 1 },
    { title: 'no try', responses: [response(200)], options: { maxRetries: -1 }, result: null, sent: 0 },
  ]

  it.each(cases)('$title', async ({ responses: given, options, offline, result, sent, shown = [] }) => {
    responses = [...given]
    httpAuthHooks.isOnline = !offline
    expect(await ended(apiClient.get('/health/alerts', options))).toEqual(result)
    expect(fetched).toHaveBeenCalledTimes(sent)
    expect(toasts).toEqual(shown)
  })
})

it('waits 2 s and then 4 s, and writes no phone number to the log', async () => {
  responses = [response(503), response(502), response(200)]
  const call = apiClient.get('/user/sms:13800138000')
  await vi.advanceTimersByTimeAsync(5999)
  expect(fetched).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(1)
  expect(fetched).toHaveBeenCalledTimes(3)
  await call
  expect(vi.mocked(console.warn).mock.calls).toEqual([
    ['[http]', 503, '/user/sms:138****8000', 'retry in', '2000ms'],
    ['[http]', 502, '/user/sms:138****8000', 'retry in', '4000ms'],
  ])
})

it.each([
  ['/user/abc', true],
  ['/auth', true],
  ['/auth/sms-code', true],
  ['/shop/orders?openid=1', true],
  ['/family/abc', false],
  ['/users', false],
  ['/checkin/water/add?next=/auth', false],
])('without a token, %s is sent: %s', async (path, sent) => {
  storage.remove('token')
  responses = [response(200)]
  expect(await ended(apiClient.get(path))).toEqual(sent ? { code: 0 } : null)
  expect(fetched).toHaveBeenCalledTimes(sent ? 1 : 0)
  if (sent) expect(headersOf(0).has('Authorization')).toBe(false)
})

it('sends one key with a POST and its repeats, the caller’s own where there is one, and another with the next', async () => {
  const keys = async (options?: CallOptions) => {
    fetched.mockClear()
    responses = [noResponse, response(429), response(200)]
    await ended(apiClient.post('/checkin/water/add', { total_ml: 250 }, options))
    return fetched.mock.calls.map((_, call) => headersOf(call).get('Idempotency-Key'))
  }
  const [first, ...repeats] = await keys()
  expect(first).toMatch(/^[\da-f]{32}$/)
  expect(repeats).toEqual([first, first])
  expect(await keys()).not.toContain(first)
  expect(await keys({ idempotencyKey: 'kept' })).toEqual(['kept', 'kept', 'kept'])
})

describe('a refused token', () => {
  it.each([
    ['status', response(401, '<html>')],
    ['code', response(200, { code: 401 })],
  ])('reported by its %s is renewed, and the call repeated once', async (_, refusal) => {
    responses = [refusal, response(401, { code: 401, message: 'still' })]
    httpAuthHooks.relogin = vi.fn(async () => 'new')
    expect(await ended(apiClient.get('/family/1'))).toEqual({ code: 401, message: 'still' })
    expect(headersOf(0).get('Authorization')).toBe('Bearer old')
    expect(headersOf(1).get('Authorization')).toBe('Bearer new')
    expect(httpAuthHooks.relogin).toHaveBeenCalledTimes(1)
    expect(reLaunch).not.toHaveBeenCalled()
  })

  it('signs the person out when it can’t be renewed', async () => {
    responses = [response(401)]
    httpAuthHooks.relogin = async () => null
    httpAuthHooks.clearAuth = vi.fn()
    expect(await ended(apiClient.get('/family/1'))).toBeNull()
    expect([storage.get('token'), storage.get('openid')]).toEqual([null, null])
    expect(httpAuthHooks.clearAuth).toHaveBeenCalledTimes(1)
    expect(reLaunch).toHaveBeenCalledExactlyOnceWith('/pages/index/index')
  })

  it('starts no second renewal from within the renewal', async () => {
    responses = [response(401)]
    httpAuthHooks.relogin = vi.fn(async () => 'new')
    expect(await ended(apiClient.post('/auth', {}))).toEqual({ code: 401 })
    expect(httpAuthHooks.relogin).not.toHaveBeenCalled()
    expect(storage.get('token')).toBe('old')
  })
})

describe('when somebody else signs in meanwhile', () => {
  const change = () => signIn('sms:13900139000', 'theirs')
  const changeAnd =
    (reply: Respond): Respond =>
    () => {
      change()
      return reply()
    }

  it.each([
    ['the reply is discarded', [changeAnd(response(200, { code: 0, data: 'mine' }))]],
    ['an overloaded reply is not followed by another try', [changeAnd(response(429))]],
    ['a lost call is not sent again', [changeAnd(noResponse)]],
    ['a refused token signs nobody out', [changeAnd(response(401))]],
  ])('%s', async (_, given) => {
    responses = given
    httpAuthHooks.relogin = vi.fn(async () => null)
    expect(await ended(apiClient.post('/checkin/water/add', {}))).toBeNull()
    expect(fetched).toHaveBeenCalledTimes(1)
    expect(httpAuthHooks.relogin).not.toHaveBeenCalled()
    expect(storage.get('token')).toBe('theirs')
  })

  it.each([['new'], [null]])('during the renewal (%s), nothing is repeated and nobody signed out', async token => {
    responses = [response(401)]
    httpAuthHooks.relogin = async () => {
      change()
      return token
    }
    expect(await ended(apiClient.get('/family/1'))).toBeNull()
    expect(fetched).toHaveBeenCalledTimes(1)
    expect(storage.get('token')).toBe('theirs')
    expect(reLaunch).not.toHaveBeenCalled()
  })

  it('during the wait, the call is not sent in their name', async () => {
    responses = [response(429)]
    const call = apiClient.get('/family/1')
    await vi.advanceTimersByTimeAsync(1000)
    change()
    expect(await ended(call)).toBeNull()
    expect(fetched).toHaveBeenCalledTimes(1)
  })
})

it.each([
  [{ code: 0, data: { url: '/images/1.jpg' } }, '/images/1.jpg'],
  [{ code: 5, data: { url: '/images/1.jpg' } }, ''],
  [{ code: 0, data: null }, ''],
  ['<html>', ''],
])('an uploaded picture with the response %j has the address "%s"', async (data, address) => {
  vi.mocked(upload).mockResolvedValue({ status: 200, data })
  expect(await uploadImage('blob:1')).toBe(address)
  expect(vi.mocked(upload).mock.lastCall?.[0].headers).toEqual({ Authorization: 'Bearer old' })
})

it('repeats an upload and a download with a new token when the old one has expired', async () => {
  const file = new Blob(['a picture'])
  const answer =
    (data: unknown) =>
    async ({ headers }: { headers?: Record<string, string> }) =>
      headers?.Authorization === 'Bearer new' ? { status: 200, data } : { status: 401, data: '' }
  vi.mocked(upload).mockImplementation(answer({ code: 0, data: { url: '/a.png' } }))
  vi.mocked(download).mockImplementation(answer(file))
  httpAuthHooks.relogin = async () => 'new'
  expect(await uploadImage('blob:1')).toBe('/a.png')
  expect(await downloadFile(`${location.origin}/api/a`)).toBe(file)
})

it.each(['https://other.test/api/a', `${location.origin}.other.test/a`, `${location.origin}@other.test/a`])(
  'does not send the token to %s',
  async url => {
    await expect(downloadFile(url)).rejects.toThrow()
    expect(download).not.toHaveBeenCalled()
  },
)
