import { DeviceError } from './error'
import { readFile } from './files'

/** Any HTTP status resolves. Only a network failure or a timeout rejects. */
export interface HttpReply {
  status: number
  /** The parsed JSON, else the text. */
  data: unknown
}

interface Call {
  url: string
  headers?: Record<string, string>
  timeout?: number
}

const defaultTimeout = 60_000

export async function request(options: Call & { method?: string; body?: unknown }): Promise<HttpReply> {
  const { url, method = 'GET', body, timeout = defaultTimeout } = options
  const headers = new Headers(options.headers)
  const hasBody = body !== undefined && body !== null
  if (hasBody && !headers.has('Content-Type')) headers.set('Content-Type', 'application/json')

  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), timeout)
  try {
    const response = await fetch(url, {
      method,
      headers,
      body: hasBody ? JSON.stringify(body) : undefined,
      cache: 'no-store',
      signal: controller.signal,
    })
    return { status: response.status, data: parsed(await response.text()) }
  } catch (error) {
    throw new DeviceError(`request:fail ${controller.signal.aborted ? 'timeout' : error}`)
  } finally {
    clearTimeout(timer)
  }
}

interface Transfer extends Call {
  /** Called with the progress, 0 to 100. */
  onProgress?: (percent: number) => void
}

export async function upload(
  options: Transfer & { file: string; name?: string; fields?: Record<string, string> },
): Promise<HttpReply> {
  const form = new FormData()
  for (const [name, value] of Object.entries(options.fields ?? {})) form.append(name, value)
  const file = await readFile(options.file)
  form.append(options.name ?? 'file', file, file instanceof File ? file.name : `file.${file.type.split('/').at(-1)}`)
  const call = await transfer('upload', options, form)
  return { status: call.status, data: parsed(call.responseText) }
}

const harmlessType = /^(image\/(png|jpeg|gif|webp|bmp|avif|heic|heif)|application\/pdf)$/

/**
 * The reply's `data` is the file as a Blob, or the parsed JSON that the server sent in its place. A blob has the app's
 * origin, so it never keeps a type that a browser would run, such as HTML or SVG.
 */
export async function download(options: Transfer): Promise<HttpReply> {
  const call = await transfer('download', options)
  const file: Blob = call.response
  if (file.type.startsWith('application/json')) return { status: call.status, data: parsed(await file.text()) }
  const type = harmlessType.test(file.type) ? file.type : 'application/octet-stream'
  return { status: call.status, data: new Blob([file], { type }) }
}

/** Uses XMLHttpRequest, because `fetch` doesn't report upload progress. */
function transfer(kind: 'upload' | 'download', options: Transfer, form?: FormData): Promise<XMLHttpRequest> {
  const { url, headers = {}, timeout = defaultTimeout, onProgress } = options
  return new Promise((resolve, reject) => {
    const call = new XMLHttpRequest()
    call.open(form ? 'POST' : 'GET', url)
    for (const [name, value] of Object.entries(headers)) call.setRequestHeader(name, value)
    call.responseType = form ? 'text' : 'blob'
    call.timeout = timeout
    call.onload = () => resolve(call)
    call.onerror = () => reject(new DeviceError(`${kind}File:fail no answer`))
    call.ontimeout = () => reject(new DeviceError(`${kind}File:fail timeout`))
    const side = form ? call.upload : call
    if (onProgress) {
      side.onprogress = ({ lengthComputable, loaded, total }) => {
        if (lengthComputable) onProgress(Math.floor((loaded / total) * 100))
      }
    }
    call.send(form)
  })
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
