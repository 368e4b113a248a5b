import { createHash } from 'node:crypto'
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join, relative, resolve, sep } from 'node:path'
import type { Plugin } from 'vite'

const sha256 = (data: Buffer | string) => createHash('sha256').update(data).digest('base64')

/** The address of every file in the folder, with its checksum. */
async function filesOf(folder: string): Promise<string[][]> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const names = entries.filter(entry => entry.isFile()).map(entry => join(entry.parentPath, entry.name))
  return Promise.all(
    names.sort().map(async name => {
      const address = `/${relative(folder, name).replaceAll(sep, '/')}`
      return [address === '/index.html' ? '/' : address, `sha256-${sha256(await readFile(name))}`]
    }),
  )
}

const workerFile = (name: string) => readFile(new URL(name, import.meta.url), 'utf8')

/** Writes the service worker that keeps the files of this build on the device, so that the app starts without a network. */
export function offline(): Plugin {
  let folder = ''
  return {
    name: 'offline',
    configResolved: ({ root, build }) => {
      folder = resolve(root, build.outDir)
    },
    // A build that was tried out on the same port would otherwise stay in the browser, in front of the app being developed.
    configureServer({ middlewares }) {
      middlewares.use('/sw.js', async (_request, response) => {
        response.setHeader('Content-Type', 'text/javascript')
        response.end(await workerFile('leave.worker.js'))
      })
    },
    async writeBundle() {
      const files = JSON.stringify(await filesOf(folder))
      const worker = await workerFile('offline.worker.js')
      const head = `const version = '${sha256(files).slice(0, 12)}'\nconst files = new Map(${files})\n`
      await writeFile(join(folder, 'sw.js'), head + worker)
    },
  }
}
