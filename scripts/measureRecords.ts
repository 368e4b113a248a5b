import type { Browser } from 'playwright-core'
import type { BrowserApp } from './browserApp'
import { tapToPaint } from './measure'
import { readingTime, signInSlowed, type Server } from './serveMuchData'

/** The name of a button, and the page that it opens. */
type Visit = readonly [tap: string | RegExp, path: string]

const recordLists = Object.entries({
  体检记录: 'physical-exam',
  就诊记录: 'visit-record',
  检查记录: 'check-record',
  处方记录: 'prescription',
  用药记录: 'medication-record',
  住院记录: 'hospitalization',
})

const diseases = Object.entries({ 高血压: 'hypertension', 糖尿病: 'diabetes', 高血脂: 'hyperlipidemia' })
const diseasePages = Object.entries({ 趋势分析: 'trend', 用药管理: 'meds', 就医报告: 'report' })

/** In milliseconds, by page: from the tap until the page is painted with what the server has sent. */
export async function visitRecords(browser: Browser, server: Server) {
  const { app } = await signInSlowed(browser, server)
  const records: Record<string, number> = {}
  const chronic: Record<string, number> = {}

  await openAndRead(app, '/pages/health-record/health-record')
  await visit(app, records, ['既往病史', 'health-record/medical-history/medical-history'])
  for (const [name, kind] of recordLists) {
    const form: Visit = [`上传${name}`, `health-record/${kind}/upload`]
    await visit(app, records, [new RegExp(`^\\S+\\s*${name}`), `health-record/${kind}/${kind}`], [form])
  }

  await openAndRead(app, '/pages/chronic/chronic-list/chronic-list')
  for (const [name, disease] of diseases) {
    const pages = diseasePages.map(([tap, page]): Visit => [tap, `${disease}/${disease}-${page}/${disease}-${page}`])
    await visit(app, chronic, [name, `${disease}/${disease}-main/${disease}-main`], pages)
  }
  await app.close()
  return { records, diseases: chronic }
}

async function openAndRead(app: BrowserApp, address: string) {
  await app.open(address)
  await app.page.waitForTimeout(readingTime)
}

/** Opens a page and each of the pages behind it, and comes back. */
async function visit(app: BrowserApp, times: Record<string, number>, [tap, path]: Visit, behind: Visit[] = []) {
  const button = app.page.locator('[data-page]:not([inert])').getByRole('button', { name: tap }).first()
  const loaded = `[data-page="pages/${path}"]:not([inert]) .m-main:not(:has(> .m-card[aria-busy]))`
  // The probe needs an element whose centre is on the screen.
  const content = `${loaded} > :first-child > :first-child`
  times[path.split('/').slice(-2).join('/')] = await tapToPaint(app, button, content)
  await app.page.waitForTimeout(readingTime)
  for (const next of behind) await visit(app, times, next)
  await app.page.goBack()
  await app.page.waitForTimeout(readingTime / 2)
}
