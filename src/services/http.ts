import { reLaunch } from '@/kit/navigator'
import { toast } from '@/kit/overlay'
import { download, request, upload, type HttpReply } from '@/kit/request'
import { isObject, objectsOf } from '@/lib/json'
import { randomKey } from '@/lib/randomKey'
import { apiBaseUrl, appServerOrigin, idempotencyAllowed } from '@/settings'
import { holdPerson } from '@/utils/identity'
import { maskPhone } from '@/utils/phone'
import { storage } from '@/utils/storage'

/** The body of a reply. `code` 0 is success. A malformed reply may lack any field, so check `code` before `data`. */
export interface ReplyEnvelope<T = unknown> {
  code: number
  data?: T | null
  message?: string
  msg?: string
}

export type Reply<T> = Promise<ReplyEnvelope<T> | null>

export interface CallOptions {
  /** No toast when the network fails. */
  silent?: boolean
  /** Milliseconds for each attempt. */
  timeout?: number
  /** Attempts after the first one. */
  maxRetries?: number
  header?: Record<string, string>
  /** For a POST that the caller may send again later; without one, each call gets its own. */
  idempotencyKey?: string
}

interface Call {
  path: string
  method: string
  body: unknown
  timeout: number
  /** The same for every attempt. */
  header: Record<string, string>
  retries: number
}

/** The `data` object of a successful reply, else undefined. */
export const replyData = <T extends object>(reply: ReplyEnvelope<T> | null): T | undefined =>
  reply?.code === 0 && isObject(reply.data) ? reply.data : undefined

export interface ListData<Row> {
  list: Row[]
}

/** The rows of a successful reply, whether its `data` is the list or has one. Null for any other reply. */
export function replyList<Row extends object>(reply: ReplyEnvelope<Row[] | ListData<Row>> | null): Row[] | null {
  const data: unknown = reply?.code === 0 && reply.data
  const rows = isObject(data) ? data.list : data
  return Array.isArray(rows) ? objectsOf(rows) : null
}

/** `replyList` for a call whose success may come without `data`, which then means no rows. */
export const replyListOrEmpty: typeof replyList = reply => (reply?.code === 0 && !reply.data ? [] : replyList(reply))

/** The server's error message, or the fallback. */
export function replyText(reply: ReplyEnvelope | null, fallback: string): string {
  const text = reply?.message || reply?.msg
  return typeof text === 'string' && text ? text : fallback
}

const defaultTimeout = 15_000
const defaultRetries = 2
const backOffStep = 2000
const overloaded = [429, 502, 503]

/** Whether the reply is final: a success or a refusal. After 429, 5xx or no reply, the request can be retried. */
export const isAnswer = (reply: unknown): reply is ReplyEnvelope =>
  isObject(reply) && typeof reply.code === 'number' && reply.code !== 429 && !(reply.code >= 500 && reply.code <= 599)

/** Set at launch, so that this module imports neither the stores nor the sign-in. */
export const httpAuthHooks: {
  isOnline: boolean
  relogin?: () => Promise<string | null>
  clearAuth?: () => void
} = { isOnline: true }

export const isTokenFreePath = (path: string) => /^\/(wxlogin|auth|user|shop)(\/|\?|$)/.test(path)

/**
 * Returns the body of the reply, or null when there was none. It never rejects.
 * It also returns null when the person signs out or somebody else signs in meanwhile.
 */
export async function httpRequest<T>(
  path: string,
  method: string,
  body: unknown = null,
  timeout = 0,
  options: CallOptions = {},
): Reply<T> {
  const call = callOf(path, method, body, timeout, options)
  const isSamePerson = holdPerson()

  for (let attempt = 0; attempt <= call.retries && isSamePerson(); attempt++) {
    const isLast = attempt === call.retries
    const delay = backOffStep * (attempt + 1)
    const token = storage.get('token')
    if (!token && !isTokenFreePath(path)) return null
    try {
      const reply = await send(call, token)
      if (!isSamePerson()) return null
      if (isTokenRefused(reply)) return token ? await renewAndRepeat<T>(call, isSamePerson) : null
      if (isLast || !overloaded.includes(reply.status)) return bodyOf<T>(reply)
      console.warn('[http]', reply.status, maskPhone(path), 'retry in', `${delay}ms`)
    } catch (error) {
      console.error('[http]', maskPhone(path), maskPhone(String(error)))
      if (isLast || !httpAuthHooks.isOnline) {
        if (!options.silent && isSamePerson()) toast('网络异常，请稍后再试')
        return null
      }
    }
    await new Promise(resolve => setTimeout(resolve, delay))
  }
  return null
}

const callOf = (path: string, method: string, body: unknown, timeout: number, options: CallOptions): Call => ({
  path,
  method,
  body,
  timeout: timeout || options.timeout || defaultTimeout,
  header: { ...idempotencyHeader(method, options), ...options.header },
  retries: Number.isInteger(options.maxRetries) ? Number(options.maxRetries) : defaultRetries,
})

const bodyOf = <T>(reply: HttpReply) => reply.data as ReplyEnvelope<T> | null

const isTokenRefused = (reply: HttpReply) => reply.status === 401 || bodyOf(reply)?.code === 401

const idempotencyHeader = (method: string, { idempotencyKey = randomKey() }: CallOptions): Record<string, string> =>
  method === 'POST' && idempotencyAllowed ? { 'Idempotency-Key': idempotencyKey } : {}

const authorization = (token: string | null): Record<string, string> =>
  token ? { Authorization: `Bearer ${token}` } : {}

const send = ({ path, method, body, timeout, header }: Call, token: string | null) =>
  request({
    url: apiBaseUrl + path,
    method,
    headers: { 'Content-Type': 'application/json', ...authorization(token), ...header },
    body: body ?? undefined,
    timeout,
  })

/** The server refused the token: signs in again and repeats the call once, else signs the person out. */
async function renewAndRepeat<T>(call: Call, isSamePerson: () => boolean): Reply<T> {
  // The token exchange is itself the renewal, so its 401 goes back to the caller.
  if (call.path === '/auth') return { code: 401 }
  const token = await renewToken(isSamePerson)
  if (!token) return null
  const reply = await send(call, token)
  return isSamePerson() ? bodyOf<T>(reply) : null
}

async function renewToken(isSamePerson: () => boolean): Promise<string | null> {
  const token = await httpAuthHooks.relogin?.()
  if (!isSamePerson()) return null
  if (!token) signOut()
  return token || null
}

function signOut() {
  storage.remove('token')
  storage.remove('openid')
  httpAuthHooks.clearAuth?.()
  reLaunch('/pages/index/index').catch((error: unknown) => console.warn('[http] relaunch failed', error))
}

export const apiClient = {
  get: <T>(path: string, options?: CallOptions) => httpRequest<T>(path, 'GET', null, 0, options),
  post: <T>(path: string, body?: unknown, options?: CallOptions, timeout?: number) =>
    httpRequest<T>(path, 'POST', body, timeout, options),
  put: <T>(path: string, body?: unknown, options?: CallOptions) => httpRequest<T>(path, 'PUT', body, 0, options),
  delete: <T>(path: string, body?: unknown, options?: CallOptions) => httpRequest<T>(path, 'DELETE', body, 0, options),
}

/** Long enough for a photo of 10 MB on a weak connection. */
const transferTimeout = 120_000

/** Sends with the token, and once more with a new token if the server refuses it. Null when the person has changed. */
async function withToken(send: (headers: Record<string, string>) => Promise<HttpReply>): Promise<HttpReply | null> {
  const isSamePerson = holdPerson()
  const token = storage.get('token')
  let reply = await send(authorization(token))
  if (token && isTokenRefused(reply) && isSamePerson()) {
    const newToken = await renewToken(isSamePerson)
    if (newToken) reply = await send(authorization(newToken))
  }
  return isSamePerson() ? reply : null
}

/** Returns the body of the reply, or its text when that is no JSON. Rejects when the transfer fails. */
export async function uploadFile<T>(
  path: string,
  file: string,
  name = 'file',
  fields: Record<string, string> = {},
  onProgress?: (percent: number) => void,
): Reply<T> {
  const url = apiBaseUrl + path
  const reply = await withToken(headers =>
    upload({ url, file, name, fields, headers, onProgress, timeout: transferTimeout }),
  )
  return reply && bodyOf<T>(reply)
}

export const isOnAppServer = (url: string) => url.startsWith(`${appServerOrigin}/`)

/** Downloads a file from the app's server. The token goes nowhere else, so any other address is rejected. */
export async function downloadFile(url: string): Promise<Blob> {
  if (!isOnAppServer(url)) throw new Error('The file is not on the app server')
  const reply = await withToken(headers => download({ url, headers, timeout: transferTimeout }))
  if (reply?.status !== 200 || !(reply.data instanceof Blob)) throw new Error(`Download failed (${reply?.status})`)
  return reply.data
}

/** Returns the picture's address on the server, or an empty string when the server refused it. */
export async function uploadImage(file: string): Promise<string> {
  const reply = await uploadFile<{ url?: string }>('/upload/image', file)
  return (reply?.code === 0 && reply.data?.url) || ''
}
