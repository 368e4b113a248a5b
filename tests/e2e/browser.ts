import type { Browser } from 'playwright-core'
import { afterAll, beforeAll, expect, inject, onTestFinished } from 'vitest'
import { BrowserApp, type BrowserAppOptions } from '../../scripts/browserApp'
import { openBrowser } from '../../scripts/chromium'

export let browser: Browser

beforeAll(async () => {
  browser = await openBrowser()
})
afterAll(() => browser.close())

/** The app on a new device, closed when the test ends. Any error in the browser fails the test. */
export async function openApp(options: Partial<BrowserAppOptions> = {}): Promise<BrowserApp> {
  const app = await BrowserApp.create(browser, { baseURL: inject('address'), ...options })
  onTestFinished(async () => {
    await app.close()
    expect(app.errors).toEqual([])
  })
  return app
}

/** The app on a new device, signed in and showing this page. */
export async function openSignedIn(number: string, address: string): Promise<BrowserApp> {
  const app = await openApp()
  await app.start(address)
  await app.signIn(number)
  await app.on(address)
  return app
}

/** Right after a page change, the app ignores a tap on the same spot as part of a double tap. */
export const pause = ({ page }: BrowserApp) => page.waitForTimeout(450)

export async function tapAfterPause(app: BrowserApp, text: string) {
  await pause(app)
  await app.tap(text)
}
