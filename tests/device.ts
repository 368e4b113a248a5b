import { IDBFactory } from 'fake-indexeddb'
import { vi } from 'vitest'

/** Responds to the app's requests; a rejection is a network failure. */
export type Network = (request: Request) => Promise<Response>

interface TestBrowser {
  setURL: (address: string) => void
  settings: { fetch: { interceptor: { beforeAsyncRequest: (call: { request: Request }) => Promise<Response> } } }
}

let devices = 0

/** Each device has its own origin, so that late requests of a previous device can be recognised. */
export const newOrigin = () => `http://device-${++devices}.test`

const noResponse = new Promise<never>(() => {})

/** A browser states the length of an upload. Without it the server copies the request, which happy-dom can't do. */
async function withLength(request: Request): Promise<Request> {
  if (request.headers.get('Content-Type')?.startsWith('multipart/')) {
    const { byteLength } = await request.clone().arrayBuffer()
    request.headers.set('Content-Length', String(byteLength))
  }
  return request
}

/** Sends every request of this device, uploads too, to `network`. Previous devices get no more responses. */
export function connect(origin: string, network: Network) {
  const { happyDOM } = window as unknown as { happyDOM: TestBrowser }
  happyDOM.setURL(origin)
  happyDOM.settings.fetch.interceptor = {
    beforeAsyncRequest: async ({ request }) => {
      const isFromPreviousDevice = () => location.origin !== new URL(request.url).origin
      const response = isFromPreviousDevice() ? noResponse : await network(await withLength(request))
      return isFromPreviousDevice() ? noResponse : response
    },
  }
}

// happy-dom doesn't implement locks. With only one window, every lock can be granted at once.
Object.defineProperty(navigator, 'locks', { value: { request: (_name: string, work: () => unknown) => work() } })

/** happy-dom has no layout, so every element counts as visible. */
class AlwaysIntersecting {
  private watching = true

  constructor(private readonly callback: (entries: { target: Element; isIntersecting: boolean }[]) => void) {}

  observe(target: Element) {
    this.watching = true
    queueMicrotask(() => this.watching && this.callback([{ target, isIntersecting: true }]))
  }

  disconnect() {
    this.watching = false
  }
}
vi.stubGlobal('IntersectionObserver', AlwaysIntersecting)

/** With a real channel, the apps of earlier tests would receive the current app's messages. */
class SilentChannel {
  postMessage() {}
}
vi.stubGlobal('BroadcastChannel', SilentChannel)

/** A device's storage, empty at first. */
export const newDisk = () => new IDBFactory()

export const useDisk = (disk: IDBFactory) => vi.stubGlobal('indexedDB', disk)

const realTimeout = globalThis.setTimeout
const moment = () => new Promise(resolve => realTimeout(resolve, 1))

/** From now on the app's clock advances only through `pass`. */
export function stopClock(now: string | undefined) {
  vi.useFakeTimers({
    now: now ? new Date(now) : new Date(),
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
  })
}

/** Advances the app's clock, and lets pending storage, imports and requests finish. */
export async function pass(milliseconds: number) {
  await moment()
  await vi.advanceTimersByTimeAsync(milliseconds)
  await vi.dynamicImportSettled()
  await moment()
}

/** Records the listeners that are added to the window and the document. Returns a function that removes them. */
export function trackListeners(): () => void {
  const cleanups: (() => void)[] = []
  for (const target of [window, document] as EventTarget[]) {
    const listen = target.addEventListener
    target.addEventListener = (...args: Parameters<typeof listen>) => {
      listen.apply(target, args)
      cleanups.push(() => target.removeEventListener(...args))
    }
    cleanups.push(() => (target.addEventListener = listen))
  }
  return () => cleanups.forEach(cleanup => cleanup())
}
