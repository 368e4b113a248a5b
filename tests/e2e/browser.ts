import type { Browser } from 'playwright-core'
import { afterAll, beforeAll, expect, inject, onTestFinished } from 'vitest'
import { openBrowser } from '../../scripts/chromium'
import { BrowserApp, type BrowserAppOptions } from '../../scripts/browserApp'

export let browser: Browser

beforeAll(async () => {
  browser = await openBrowser()
})
afterAll(() => browser.close())

/** A new phone that is given back when the test ends. A road on which the browser complained has failed. */
export async function takePhone(options: Partial<BrowserAppOptions> = {}): Promise<BrowserApp> {
  const phone = await BrowserApp.take(browser, { baseURL: inject('address'), ...options })
  onTestFinished(async () => {
    await phone.close()
    expect(phone.complaints).toEqual([])
  })
  return phone
}
