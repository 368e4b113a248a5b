import { createPinia, setActivePinia } from 'pinia'
import { expect, onTestFinished, vi } from 'vitest'
import { signIn } from '../server/accounts'
import { createBackEnd, type BackEnd } from '../server/app'
import type { Person, Store } from '../server/store'
import { connect, trackListeners, newDisk, newOrigin, pass, stopClock, useDisk } from './device'
import { findControl, findField, findText, readScreen } from './screen'

/** How the back end fails: an error page, an empty response, a wrong shape, an error, or no response at all. */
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
  /** A sample person of `server/people.ts`, signed in on this device. */
  person?: (store: Store) => Person
  /** The current time, such as "2026-03-05 08:00". */
  clock?: string
  /** The back end of an earlier app, to test a second device. */
  backEnd?: BackEnd
}

/** Only one app runs at a time. */
let end = () => {}

/** Starts the real app on a new device, at the address of a page or at the splash page. It ends with the test. */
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

const settingFor = <Setting>(path: string, settings: Map<string, Setting>) =>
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

  /** Resets all modules, as in a newly opened window. */
  private openWindow() {
    end()
    vi.resetModules()
    useDisk(this.disk)
    connect(this.origin, request => this.respond(request))
  }

  private async respond(request: Request): Promise<Response> {
    const { pathname, search } = new URL(request.url)
    const path = pathname.replace(/^\/api/, '') + search
    const body = await request
      .clone()
      .json()
      .catch(() => undefined)
    this.sent.push({ method: request.method, path, body, headers: request.headers })
    const fault = settingFor(path, this.failing)
    const response = fault ? faults[fault]() : await this.backEnd.app.fetch(request)
    await settingFor(path, this.held)
    return response
  }

  /** The bodies of what the app has sent to a path, oldest first. */
  sentTo = (path: string) => this.sent.filter(call => call.path === path).map(({ body }) => body)

  /** From now on requests whose path starts with `path` fail; without a fault they work again. */
  fail(path: string, fault?: Fault) {
    if (fault) this.failing.set(path, fault)
    else this.failing.delete(path)
  }

  /** Delays the responses to requests whose path starts with `path`, until the returned function is called. */
  holdBack(path: string): () => void {
    let release = () => {}
    this.held.set(path, new Promise(resolve => (release = resolve)))
    return release
  }

  /** Who is signed in on this device, as the back end knows them. */
  get person(): Person {
    return this.signedIn ?? expect.fail('The test has signed in nobody')
  }

  async signIn(person: Person) {
    this.signedIn = person
    this.openWindow()
    const { openStorage, settled } = await import('@/kit/storage')
    const { storeSignIn } = await import('@/platform/auth')
    await openStorage({ encrypted: [] })
    setActivePinia(createPinia())
    storeSignIn(signIn(this.backEnd.store, person), person.phone)
    await settled()
  }

  /** Kills the app without warning, and starts it again with what was stored. */
  async restart(address = '') {
    this.openWindow()
    history.replaceState(null, '', `/#${address}`)
    document.body.innerHTML = '<div id="app"></div>'
    const removeListeners = trackListeners()
    const { startApp: start } = await import('@/start')
    const unmount = await start('#app')
    end = () => {
      unmount()
      removeListeners()
      vi.clearAllTimers()
      end = () => {}
    }
    await pass(0)
  }

  /** Advances the clock until `look` returns something. */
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

  /** What the device has stored under a key. */
  async stored(key: string): Promise<unknown> {
    const { readItem } = await import('@/kit/storage')
    return readItem(key)
  }

  /** Stores a value on the device, as an earlier run might have. */
  async store(key: string, value: unknown) {
    const { settled, writeItem } = await import('@/kit/storage')
    writeItem(key, value)
    await settled()
  }
}
