import { IDBFactory } from 'fake-indexeddb'
import { vi } from 'vitest'

/** Answers what the app sends; rejecting is a network that is gone. */
export type Network = (request: Request) => Promise<Response>

interface TestBrowser {
  setURL: (address: string) => void
  settings: { fetch: { interceptor: { beforeAsyncRequest: (call: { request: Request }) => Promise<Response> } } }
}

let phones = 0

/** Each phone has its own address, so that a call of one that was put away can be told from the next one's. */
export const newOrigin = () => `http://phone-${++phones}.test`

const noAnswer = new Promise<never>(() => {})

/** Every request of this phone, uploads too, goes to the function instead of a socket. Other phones hear no more. */
export function connect(origin: string, network: Network) {
  const { happyDOM } = window as unknown as { happyDOM: TestBrowser }
  happyDOM.setURL(origin)
  happyDOM.settings.fetch.interceptor = {
    beforeAsyncRequest: async ({ request }) => {
      const isPutAway = () => location.origin !== new URL(request.url).origin
      const reply = isPutAway() ? noAnswer : await network(request)
      return isPutAway() ? noAnswer : reply
    },
  }
}

// The test browser has only an empty place for locks; with one window, everyone gets theirs at once.
Object.defineProperty(navigator, 'locks', { value: { request: (_name: string, work: () => unknown) => work() } })

/** The test browser draws nothing: its screen counts as so tall that all of a page is seen. */
class EverythingSeen {
  private watching = true

  constructor(private readonly tell: (entries: { target: Element; isIntersecting: boolean }[]) => void) {}

  observe(target: Element) {
    this.watching = true
    queueMicrotask(() => this.watching && this.tell([{ target, isIntersecting: true }]))
  }

  disconnect() {
    this.watching = false
  }
}
vi.stubGlobal('IntersectionObserver', EverythingSeen)

/** One window has nobody to tell; apps that have ended would still listen to the next one. */
class NobodyElse {
  postMessage() {}
}
vi.stubGlobal('BroadcastChannel', NobodyElse)

/** What a phone stores, empty at first. */
export const newDisk = () => new IDBFactory()

export const useDisk = (disk: IDBFactory) => vi.stubGlobal('indexedDB', disk)

const realTimeout = globalThis.setTimeout
const moment = () => new Promise(resolve => realTimeout(resolve, 1))

/** The app's clock stands still unless time is let pass. */
export function stopClock(now: string | undefined) {
  vi.useFakeTimers({
    now: now ? new Date(now) : new Date(),
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
  })
}

/** Lets time pass on the app's clock, and what the device does beside it (storage, code, network) come to its end. */
export async function pass(milliseconds: number) {
  await moment()
  await vi.advanceTimersByTimeAsync(milliseconds)
  await vi.dynamicImportSettled()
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
