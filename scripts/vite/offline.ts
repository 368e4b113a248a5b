import { createHash } from 'node:crypto'
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join, relative, resolve, sep } from 'node:path'
import type { Plugin } from 'vite'

const sha256 = (data: Buffer | string) => createHash('sha256').update(data).digest('base64')

/** The URL path of every file in the folder. */
async function pathsIn(folder: string): Promise<string[]> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const files = entries.filter(entry => entry.isFile()).map(entry => join(entry.parentPath, entry.name))
  return files.map(file => `/${relative(folder, file).replaceAll(sep, '/')}`).sort()
}

/** Every update downloads this list again. Files in `assets` are named by their hash, so they get no checksum. */
async function listFiles(folder: string): Promise<string[][]> {
  return Promise.all(
    (await pathsIn(folder)).map(async path => {
      if (path.startsWith('/assets/')) return [path]
      return [path === '/index.html' ? '/' : path, `sha256-${sha256(await readFile(join(folder, path)))}`]
    }),
  )
}

const workerFile = (name: string) => readFile(new URL(name, import.meta.url), 'utf8')

/** Writes the service worker that caches the files of this build, so that the app starts without a network. */
export function offline(): Plugin {
  let folder = ''
  return {
    name: 'offline',
    configResolved: ({ root, build }) => {
      folder = resolve(root, build.outDir)
    },
    // Otherwise a build that was once served on this port would stay cached and hide the development version.
    configureServer({ middlewares }) {
      middlewares.use('/sw.js', async (_request, response) => {
        response.setHeader('Content-Type', 'text/javascript')
        response.end(await workerFile('unregister.worker.js'))
      })
    },
    async writeBundle() {
      const files = JSON.stringify(await listFiles(folder))
      const worker = await workerFile('offline.worker.js')
      const head = `const version = '${sha256(files).slice(0, 12)}'\nconst files = new Map(${files})\n`
      await writeFile(join(folder, 'sw.js'), head + worker)
    },
  }
}
