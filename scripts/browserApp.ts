import type { Browser, BrowserContext, CDPSession, Page } from 'playwright-core'

const device = { deviceScaleFactor: 2, isMobile: true, hasTouch: true, locale: 'zh-CN', timezoneId: 'Asia/Shanghai' }

export interface BrowserAppOptions {
  /** Where the app is served. */
  baseURL: string
  width?: number
  serviceWorkers?: 'allow' | 'block'
}

/** The app on one device, in a real browser. What it stores survives its restarts. */
export class BrowserApp {
  /** Uncaught errors and console errors. */
  readonly errors: string[] = []
  page!: Page
  /** Runs for each new window before the app starts in it. */
  prepare?: (session: CDPSession) => Promise<void>

  private constructor(readonly context: BrowserContext) {}

  static async create(browser: Browser, { width = 390, ...options }: BrowserAppOptions): Promise<BrowserApp> {
    return new BrowserApp(await browser.newContext({ ...device, viewport: { width, height: 844 }, ...options }))
  }

  /** A second window on the same device. */
  secondWindow = () => new BrowserApp(this.context)

  /** Starts the app in a new window; the previous window is closed without warning. */
  async start(address = '') {
    const before = this.page as Page | undefined
    this.page = await this.context.newPage()
    this.page.on('pageerror', error => this.errors.push(error.message))
    this.page.on('console', message => message.type() === 'error' && this.errors.push(message.text()))
    await before?.close()
    await this.prepare?.(await this.context.newCDPSession(this.page))
    await this.page.goto(`/#${address}`)
  }

  /** Types an address while the app is open. */
  open = (address: string) => this.page.evaluate(hash => void (location.hash = hash), address)

  on = (address: string) =>
    this.page.locator(`[data-page="${address.replace(/^\/|\?.*/g, '')}"]:not([inert])`).waitFor()

  private shown(text: string) {
    return this.page.getByText(text).filter({ visible: true }).last()
  }

  see = (text: string) => this.shown(text).waitFor()

  tap = (text: string) => this.shown(text).tap()

  /** Taps a button of the open dialog. */
  answer = (button: string) => this.page.locator('.m-dialog').getByRole('button', { name: button, exact: true }).tap()

  /** Types into the field with this label or placeholder. */
  type = (name: string, text: string) =>
    this.page.getByLabel(name).or(this.page.getByPlaceholder(name)).filter({ visible: true }).first().fill(text)

  /** Signs in on the open login page, with the fixed SMS code of the test server. */
  async signIn(number: string) {
    await this.type('请输入手机号', number)
    await this.tap('获取验证码')
    await this.see('后重发')
    await this.type('请输入6位验证码', '123456')
    await this.page.getByRole('checkbox').filter({ visible: true }).tap()
    await this.tap('登录 / 注册')
  }

  /** The values that the app has stored under matching keys, by key. */
  stored(keys: RegExp): Promise<Record<string, unknown>> {
    return this.page.evaluate(async pattern => {
      const resultOf = <T>(request: IDBRequest<T>) =>
        new Promise<T>((resolve, reject) => {
          request.onsuccess = () => resolve(request.result)
          request.onerror = () => reject(request.error)
        })
      const database = await resultOf(indexedDB.open('phone'))
      const items = database.transaction('items').objectStore('items')
      const wanted = (await resultOf(items.getAllKeys())).map(String).filter(key => pattern.test(key))
      const values = await Promise.all(wanted.map(key => resultOf<string>(items.get(key))))
      database.close()
      return Object.fromEntries(wanted.map((key, index) => [key, JSON.parse(values[index] ?? 'null')]))
    }, keys)
  }

  /** Waits until the service worker has cached the app's files. */
  keptOffline = () => this.page.evaluate(async () => void (await navigator.serviceWorker.ready))

  close = () => this.context.close()
}
