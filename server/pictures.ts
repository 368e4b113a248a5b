/*
 * Stores uploaded pictures under random names and serves them, with the app's own, by name.
 * Uploads go to a folder if the store has one, otherwise to memory, where they last as long as the
 * process.
 */
import { randomBytes } from 'node:crypto'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Hono } from 'hono'
import { answer, Refusal, type Api } from './reply'
import type { Store } from './store'

const mimeTypes = new Map([
  ['png', 'image/png'],
  ['jpg', 'image/jpeg'],
  ['gif', 'image/gif'],
  ['webp', 'image/webp'],
])

/** The kind of picture by its first bytes, whatever its name says. */
function pictureType(bytes: Buffer): string | undefined {
  // Latin-1 turns each byte into one character, so bytes compare as text. Twelve are enough for
  // the longest mark, that of WebP.
  const start = bytes.toString('latin1', 0, 12)
  if (start.startsWith('\x89PNG\r\n\x1a\n')) return 'png'
  if (start.startsWith('\xff\xd8\xff')) return 'jpg'
  if (/^GIF8[79]a/.test(start)) return 'gif'
  // The four bytes between are a length and may include a line break, which the dot matches only
  // with the `s` flag.
  if (/^RIFF.{4}WEBP/s.test(start)) return 'webp'
  return undefined
}

interface Pictures {
  write: (name: string, bytes: Buffer) => Promise<void>
  read: (name: string) => Promise<Buffer | undefined>
}

function picturesInMemory(): Pictures {
  const pictures = new Map<string, Buffer>()
  return {
    write: async (name, bytes) => void pictures.set(name, bytes),
    read: async name => pictures.get(name),
  }
}

const picturesIn = (folder: string): Pictures => ({
  async write(name, bytes) {
    await mkdir(folder, { recursive: true })
    await writeFile(join(folder, name), bytes)
  },
  read: name =>
    readFile(join(folder, name)).catch((error: NodeJS.ErrnoException) => {
      // Only a missing file becomes `undefined` and so a 404. Other errors are passed on.
      if (error.code === 'ENOENT') return undefined
      throw error
    }),
})

/** Takes pictures from people, and serves them beside the app's own. */
export function pictureRoutes(app: Hono, api: Api, store: Store): void {
  const own = picturesIn(join(import.meta.dirname, 'images'))
  const uploaded = store.folder ? picturesIn(join(store.folder, 'uploads')) : picturesInMemory()

  api.post('/upload/image', async call => {
    const { file } = await call.req.parseBody().catch(() => ({ file: undefined }))
    if (!file || typeof file === 'string') throw new Refusal(400, '没有收到图片')
    const bytes = Buffer.from(await file.arrayBuffer())
    const type = pictureType(bytes)
    if (!type) throw new Refusal(415, '请选择 JPG、PNG、GIF 或 WebP 格式的图片')
    // The ending comes from the bytes, not the sent name, since serving derives the content type
    // from it.
    const name = `${randomBytes(16).toString('hex')}.${type}`
    await uploaded.write(name, bytes)
    return answer(call, { url: `/images/uploads/${name}` })
  })

  const serve = (path: string, pictures: Pictures) =>
    app.get(`${path}/:name{[\\w-]+\\.\\w+}`, async call => {
      const name = call.req.param('name')
      // An ending outside the map, even `jpeg`, gives a 404 without a read.
      const type = mimeTypes.get(name.split('.').pop() ?? '')
      const bytes = type && (await pictures.read(name))
      if (!bytes) return call.notFound()
      return call.body(new Uint8Array(bytes), 200, { 'Content-Type': type, 'X-Content-Type-Options': 'nosniff' })
    })
  serve('/images/uploads', uploaded)
  serve('/images', own)
}
