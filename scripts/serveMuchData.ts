import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import type { Browser } from 'playwright-core'
import { runnerImport } from 'vite'
import type { BrowserApp } from './browserApp'
import { archiveArrives, createMeasuredApp, slowProcessor } from './measure'
import { serve } from './serveBuild'

/** The time that a person takes to read a page before the next tap. */
export const readingTime = 1500

/** Serves the build to somebody with 2,000 weights, a year of readings and 100 medical records of each kind. */
export async function serveMuchData() {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'))
  const dataFile = join(folder, 'back-end.json')
  // The back end finds its subjects with Vite's help.
  const { module } = await runnerImport<typeof import('./muchData')>('./scripts/muchData.ts', {
    resolve: { alias: { '@': resolve('src') } },
  })
  const weights = module.writeMuchData(dataFile)
  const server = await serve('.', { DATA_FILE: dataFile })
  const close = () => server.close().finally(() => rmSync(folder, { recursive: true }))
  return { address: server.address, weights, close }
}

export type Server = Awaited<ReturnType<typeof serveMuchData>>

/** One archive holds only the newest weights, but a device collects them all over the years. */
async function signInWithAllWeights(app: BrowserApp, { weights }: Server) {
  await app.context.route('**/health-record/full', async route => {
    const json = await (await route.fetch()).json()
    json.data.vitals.weight.recent = weights
    await route.fulfill({ json })
  })
  await app.start('/pages/login/login')
  const archive = archiveArrives(app)
  await app.signIn('13800000001')
  await archive
  await app.context.unrouteAll({ behavior: 'wait' })
}

/** The app on a new device, signed in, and from then on with a slow processor. */
export async function signInSlowed(browser: Browser, server: Server) {
  const app = await createMeasuredApp(browser, server.address)
  await signInWithAllWeights(app, server)
  const session = await app.context.newCDPSession(app.page)
  await session.send('Emulation.setCPUThrottlingRate', slowProcessor)
  return { app, session }
}
