/*
 * Measures what an installed app downloads when one page changes slightly. It builds and serves a
 * temporary copy of the project, lets the app install, edits the copy, rebuilds it under the
 * running server and counts the bytes sent during the update.
 */
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import type { Browser } from 'playwright-core'
import { BrowserApp } from './browserApp'
import { build, serveBuild } from './serveBuild'

const sources = ['index.html', 'package.json', 'public', 'scripts', 'server', 'src', 'tsconfig.json', 'vite.config.ts']
const largestPage = 'src/pages/health-checkin/health-checkin.vue'

function copyProject(): string {
  const root = mkdtempSync(join(tmpdir(), 'update-'))
  for (const source of sources) cpSync(source, join(root, source), { recursive: true })
  // The build starts Vite from `node_modules` below its root, so the copy needs this link.
  symlinkSync(resolve('node_modules'), join(root, 'node_modules'), 'junction')
  return root
}

function changeOneCharacter(file: string) {
  // The lazy match may span lines and ends at the first Han character after the opening template
  // tag; later ones stay.
  writeFileSync(file, readFileSync(file, 'utf8').replace(/(<template>.*?)\p{Script=Han}/su, '$1〇'))
}

/** Runs in the browser. */
async function installUpdate() {
  const registration = await navigator.serviceWorker.ready
  await registration.update()
  // `installing` empties on success and failure alike, but only success leaves a waiting worker
  // while the app's window still uses the old one.
  while (registration.installing) await new Promise(resolve => setTimeout(resolve, 50))
  if (!registration.waiting) throw new Error('No new version was installed')
}

/** All that the server sends to an installed app, headers included, after one character of a page has changed. */
export async function bytesOfUpdate(browser: Browser, page = largestPage): Promise<number> {
  const root = copyProject()
  const server = await serveBuild(root)
  const app = await BrowserApp.create(browser, { baseURL: server.address })
  try {
    await app.start('/pages/login/login')
    await app.keptOffline()
    changeOneCharacter(join(root, page))
    build(root)
    // Read after the first installation, whose bytes must not count.
    const before = server.bytesSent()
    await app.page.evaluate(installUpdate)
    return server.bytesSent() - before
  } finally {
    await app.close()
    await server.close()
    rmSync(root, { recursive: true })
  }
}
