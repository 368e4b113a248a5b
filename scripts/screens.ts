/** A picture of every built page: npm run screens -- [--wide 360] [--large] [part of a page's path …] */
import { existsSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { routes } from '../src/routes'
import { openBrowser } from './chromium'
import { BrowserApp } from './browserApp'
import { serveBuild } from './serveBuild'

const { values, positionals: wanted } = parseArgs({
  allowPositionals: true,
  options: { wide: { type: 'string', default: '390' }, large: { type: 'boolean', default: false } },
})
const folder = `screens/${values.wide}${values.large ? '-large' : ''}`

/** BrowserApp numbers of the sample people: one with a full record, one with none. */
const zhouMin = '13800000001'
const newcomer = '13800000003'

const built = routes
  .map(({ path }) => path)
  .filter(path => existsSync(`src/${path}.vue`))
  .filter(path => !wanted.length || wanted.some(part => path.includes(part)))

/** Long pages get a second picture, as tall as all that they hold. */
async function takePictures({ page }: BrowserApp, path: string) {
  const file = `${folder}/${path.replace('pages/', '').replaceAll('/', '-')}`
  await page.waitForLoadState('networkidle')
  if (values.large) await page.evaluate(() => document.documentElement.classList.add('large-text'))
  await page.screenshot({ path: `${file}.png` })
  const scroller = page.locator(`[data-page="${path}"] .page-scroll`)
  const hidden = await scroller.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight)
  if (hidden <= 0) return
  const size = page.viewportSize() ?? { width: 390, height: 844 }
  await page.setViewportSize({ ...size, height: size.height + hidden })
  await page.screenshot({ path: `${file}-whole.png` })
  await page.setViewportSize(size)
}

/** Yields the pages that sent this person on to another one. */
async function visitAs(phone: BrowserApp, number: string, paths: string[]): Promise<string[]> {
  const refused: string[] = []
  await phone.start('/pages/login/login')
  await phone.signIn(number)
  await phone.on('/pages/index/index')
  await phone.start('/pages/index/index')
  for (const path of paths) {
    await phone.open(`/${path}`)
    const stays = await phone.on(path).then(
      () => true,
      () => false,
    )
    if (stays) await takePictures(phone, path)
    else refused.push(path)
  }
  return refused
}

const server = await serveBuild()
const browser = await openBrowser()
try {
  let missing = built
  for (const number of [zhouMin, newcomer]) {
    const phone = await BrowserApp.take(browser, { baseURL: server.address, width: Number(values.wide) })
    phone.context.setDefaultTimeout(5000)
    missing = await visitAs(phone, number, missing)
    for (const complaint of new Set(phone.complaints)) console.log(`The browser complained: ${complaint}`)
    await phone.close()
  }
  console.log(`${built.length - missing.length} pages in ${folder}`)
  if (missing.length) console.log(`These sent everyone on: ${missing.join(', ')}`)
} finally {
  await browser.close()
  await server.close()
}
