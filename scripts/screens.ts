/** A screenshot of every built page: npm run screens -- [--wide 360] [--large] [part of a page's path …] */
import { existsSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { routes } from '../src/routes'
import { BrowserApp } from './browserApp'
import { openBrowser } from './chromium'
import { serveBuild } from './serveBuild'

const { values, positionals: wanted } = parseArgs({
  allowPositionals: true,
  options: { wide: { type: 'string', default: '390' }, large: { type: 'boolean', default: false } },
})
/**
 * For example `screens/390`, or `screens/360-large`, so runs with other options don't overwrite
 * each other.
 */
const folder = `screens/${values.wide}${values.large ? '-large' : ''}`

/** Phone numbers of the sample people: one with a full record, one with none. */
const zhouMin = '13800000001'
const newcomer = '13800000003'

/**
 * Keeps routes whose page file exists. With several parts given, matching one is enough; with
 * none, all stay.
 */
const built = routes
  .map(({ path }) => path)
  .filter(path => existsSync(`src/${path}.vue`))
  .filter(path => !wanted.length || wanted.some(part => path.includes(part)))

/** Long pages get a second screenshot of their full height. */
async function takeScreenshots({ page }: BrowserApp, path: string) {
  // `pages/chronic/chronic-list/chronic-list` becomes `chronic-chronic-list-chronic-list`.
  const file = `${folder}/${path.replace('pages/', '').replaceAll('/', '-')}`
  await page.waitForLoadState('networkidle')
  if (values.large) await page.evaluate(() => document.documentElement.classList.add('large-text'))
  await page.screenshot({ path: `${file}.png` })
  const scroller = page.locator(`[data-page="${path}"] .page-scroll`)
  // The page scrolls inside this element, not in the window, so the window must grow by what the
  // element hides: 500 hidden pixels turn a height of 844 into 1344.
  const hidden = await scroller.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight)
  if (hidden <= 0) return
  const size = page.viewportSize() ?? { width: 390, height: 844 }
  await page.setViewportSize({ ...size, height: size.height + hidden })
  await page.screenshot({ path: `${file}-whole.png` })
  // The next path uses the same window; left tall, it would spoil the first screenshot there.
  await page.setViewportSize(size)
}

/** Returns the pages that redirected this person. */
async function visitAs(app: BrowserApp, number: string, paths: string[]): Promise<string[]> {
  const redirected: string[] = []
  await app.start('/pages/login/login')
  await app.signIn(number)
  await app.on('/pages/index/index')
  await app.start('/pages/index/index')
  for (const path of paths) {
    await app.open(`/${path}`)
    // Any failure to arrive counts as a redirect, so one page can't end the whole run.
    const stays = await app.on(path).then(
      () => true,
      () => false,
    )
    if (stays) await takeScreenshots(app, path)
    else redirected.push(path)
  }
  return redirected
}

const server = await serveBuild()
const browser = await openBrowser()
try {
  // Shrinks with each person: the second one visits only the pages that redirected the first. If 3
  // of 40 redirect the first and 1 of those also the second, 39 have screenshots.
  let missing: string[] = built
  for (const number of [zhouMin, newcomer]) {
    const app = await BrowserApp.create(browser, { baseURL: server.address, width: Number(values.wide) })
    // Each redirected page costs a wait, so this is shorter than Playwright's usual 30 seconds.
    app.context.setDefaultTimeout(5000)
    missing = await visitAs(app, number, missing)
    for (const error of new Set(app.errors)) console.log(`Browser error: ${error}`)
    await app.close()
  }
  console.log(`${built.length - missing.length} pages in ${folder}`)
  if (missing.length) console.log(`These redirected everyone: ${missing.join(', ')}`)
} finally {
  await browser.close()
  await server.close()
}
