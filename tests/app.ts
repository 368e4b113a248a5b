import { createPinia, setActivePinia } from 'pinia'
import { expect, onTestFinished, vi } from 'vitest'
import { signIn } from '../server/accounts'
import { createBackEnd, type BackEnd } from '../server/app'
import type { Person, Store } from '../server/store'
import { connect, gatherListeners, newDisk, newOrigin, pass, stopClock, useDisk } from './device'
import { findControl, findField, findText, readScreen } from './screen'

/** How the back end fails: an error page, an empty answer, a wrong shape, an error, or no answer at all. */
const faults = {
  html: () => new Response('<html><body>502 Bad Gateway</body></html>', { status: 200 }),
  nothing: () => new Response('', { status: 200 }),
  shape: () => Response.json({ code: 0, data: 'ok', message: null }),
  error: () => Response.json({ code: 500, message: '' }, { status: 500 }),
  away: () => {
    throw new Error('no network')
  },
}

export type Fault = keyof typeof faults

export interface SentCall {
  method: string
  /** Without the "/api" in front. */
  path: string
  body: unknown
  headers: Headers
}

interface Options {
  /** A sample person of `server/people.ts`, signed in on this phone. */
  person?: (store: Store) => Person
  /** Now, such as "2026-03-05 08:00". */
  clock?: string
  /** Another phone's back end, for the same person on a second phone. */
  backEnd?: BackEnd
}

/** Only one app runs at a time. */
let end = () => {}

/** Starts the real app on a new phone, at the address of a page or at the splash page. It ends with the test. */
export async function startApp(address = '', { person, clock, backEnd }: Options = {}): Promise<TestApp> {
  stopClock(clock)
  sessionStorage.clear()
  localStorage.clear()
  const app = new TestApp(backEnd ?? createBackEnd({ smsCode: '123456', print: () => undefined }))
  onTestFinished(() => {
    end()
    vi.useRealTimers()
  })
  if (person) await app.signIn(person(app.backEnd.store))
  await app.restart(address)
  return app
}

const setFor = <Setting>(path: string, settings: Map<string, Setting>) =>
  [...settings].find(([start]) => path.startsWith(start))?.[1]

class TestApp {
  /** What the app has sent, oldest first. */
  readonly sent: SentCall[] = []
  private readonly failing = new Map<string, Fault>()
  private readonly held = new Map<string, Promise<void>>()
  private signedIn?: Person
  private readonly disk = newDisk()
  private readonly origin = newOrigin()

  constructor(readonly backEnd: BackEnd) {}

  /** Modules begin anew, as in a window that has just been opened. */
  private switchOn() {
    end()
    vi.resetModules()
    useDisk(this.disk)
    connect(this.origin, request => this.answer(request))
  }

  private async answer(request: Request): Promise<Response> {
    const { pathname, search } = new URL(request.url)
    const path = pathname.replace(/^\/api/, '') + search
    const body = await request
      .clone()
      .json()
      .catch(() => undefined)
    this.sent.push({ method: request.method, path, body, headers: request.headers })
    const fault = setFor(path, this.failing)
    const reply = fault ? faults[fault]() : await this.backEnd.app.fetch(request)
    await setFor(path, this.held)
    return reply
  }

  /** The bodies of what the app has sent to a path, oldest first. */
  sentTo = (path: string) => this.sent.filter(call => call.path === path).map(({ body }) => body)

  /** From now on calls whose path begins like this fail; without a fault they work again. */
  fail(path: string, fault?: Fault) {
    if (fault) this.failing.set(path, fault)
    else this.failing.delete(path)
  }

  /** Replies to calls whose path begins like this are under way until the result is called. */
  holdBack(path: string): () => void {
    let release = () => {}
    this.held.set(path, new Promise(resolve => (release = resolve)))
    return release
  }

  /** Who is signed in on this phone, as the back end knows them. */
  get person(): Person {
    return this.signedIn ?? expect.fail('The test has signed in nobody')
  }

  async signIn(person: Person) {
    this.signedIn = person
    this.switchOn()
    const { openStorage, settled } = await import('@/kit/storage')
    const { storeSignIn } = await import('@/platform/auth')
    await openStorage({ encrypted: [] })
    setActivePinia(createPinia())
    storeSignIn(signIn(this.backEnd.store, person), person.phone)
    await settled()
  }

  /** Ends the app as a phone does, without a word to it, and starts it again with what was stored. */
  async restart(address = '') {
    this.switchOn()
    history.replaceState(null, '', `/#${address}`)
    document.body.innerHTML = '<div id="app"></div>'
    const forgetListeners = gatherListeners()
    const { startApp: start } = await import('@/start')
    const unmount = await start('#app')
    end = () => {
      unmount()
      forgetListeners()
      vi.clearAllTimers()
      end = () => {}
    }
    await pass(0)
  }

  /** Lets time pass until something is so. */
  async until<Found>(look: () => Found, missing: string): Promise<NonNullable<Found>> {
    for (let step = 0; step < 400; step++) {
      const found = look()
      if (found) return found
      await pass(25)
    }
    return expect.fail(`${missing}. On the screen: ${readScreen()}`)
  }

  see = (text: string) => this.until(() => findText(text), `"${text}" did not appear`)

  gone = (text: string) => this.until(() => !findText(text), `"${text}" did not go`)

  async tap(name: string) {
    const control = await this.until(() => findControl(name), `Found no "${name}" to tap`)
    await this.until(() => !document.querySelector('[data-blocks]'), 'The loading indicator stayed')
    control.click()
    await pass(0)
  }

  /** The text field with this placeholder or label. */
  field = (name: string) => this.until(() => findField(name), `Found no field "${name}"`)

  async type(name: string, text: string) {
    const field = await this.field(name)
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
    field.dispatchEvent(new Event('change', { bubbles: true }))
    await pass(0)
  }

  pass = pass

  /** What the phone has stored under a key. */
  async stored(key: string): Promise<unknown> {
    const { readItem } = await import('@/kit/storage')
    return readItem(key)
  }

  /** Puts something on the phone that an earlier run may have left there. */
  async store(key: string, value: unknown) {
    const { settled, writeItem } = await import('@/kit/storage')
    writeItem(key, value)
    await settled()
  }
}
