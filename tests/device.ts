import { IDBFactory } from 'fake-indexeddb'
import { vi } from 'vitest'

export interface Call {
  method: string
  path: string
  headers: Headers
  body: unknown
}

/** Answers what the app sends; rejecting is a network that is gone. */
export type Network = (request: Request) => Promise<Response>

interface TestBrowser {
  settings: {
    fetch: {
      interceptor: {
        beforeAsyncRequest: (call: { request: Request; window: { Response: typeof Response } }) => Promise<Response>
      }
    }
  }
}

/** Every request of the app, uploads too, goes to this function instead of a socket. */
export function connect(network: Network) {
  const { happyDOM } = window as unknown as { happyDOM: TestBrowser }
  happyDOM.settings.fetch.interceptor = {
    beforeAsyncRequest: async ({ request }) => network(request),
  }
}

// The test browser has only an empty place for locks; with one window, everyone gets theirs at once.
Object.defineProperty(navigator, 'locks', { value: { request: (_name: string, work: () => unknown) => work() } })

/** A phone as it comes out of the box. */
export const eraseStorage = () => vi.stubGlobal('indexedDB', new IDBFactory())

const realTimeout = globalThis.setTimeout
const moment = () => new Promise(resolve => realTimeout(resolve, 1))

/** The app's clock stands still unless time is let pass. */
export function stopClock(now: string | undefined) {
  vi.useFakeTimers({
    now: now ? new Date(now) : undefined,
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
  })
}

/** Lets time pass on the app's clock, and what the device does beside it (storage, code, network) come to its end. */
export async function pass(milliseconds: number) {
  await moment()
  await vi.advanceTimersByTimeAsync(milliseconds)
  await moment()
}

/** Remembers who listens to the window and the document, so that an app that has ended hears nothing more. */
export function gatherListeners(): () => void {
  const ends: (() => void)[] = []
  for (const target of [window, document] as EventTarget[]) {
    const listen = target.addEventListener
    target.addEventListener = (...args: Parameters<typeof listen>) => {
      listen.apply(target, args)
      ends.push(() => target.removeEventListener(...args))
    }
    ends.push(() => (target.addEventListener = listen))
  }
  return () => ends.forEach(end => end())
}
