import { randomBytes } from 'node:crypto'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { reply, RequestError } from '../../http'
import { defineSubject } from '../../subject'

const mimeTypes = new Map([
  ['png', 'image/png'],
  ['jpg', 'image/jpeg'],
  ['gif', 'image/gif'],
  ['webp', 'image/webp'],
])

/** Detects the format from the first bytes; the file name can't be trusted. */
function pictureType(bytes: Buffer): string | undefined {
  const start = bytes.toString('latin1', 0, 12)
  if (start.startsWith('\x89PNG\r\n\x1a\n')) return 'png'
  if (start.startsWith('\xff\xd8\xff')) return 'jpg'
  if (/^GIF8[79]a/.test(start)) return 'gif'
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
      if (error.code === 'ENOENT') return undefined
      throw error
    }),
})

/** Stores uploaded pictures, and serves them and the app's built-in ones. */
export default defineSubject('pictures', {
  routes(api, store, app) {
    const builtIn = picturesIn(join(import.meta.dirname, 'images'))
    const uploaded = store.folder ? picturesIn(join(store.folder, 'uploads')) : picturesInMemory()

    api.post('/upload/image', async ctx => {
      const { file } = await ctx.req.parseBody().catch(() => ({ file: undefined }))
      if (!file || typeof file === 'string') throw new RequestError(400, '没有收到图片')
      const bytes = Buffer.from(await file.arrayBuffer())
      const type = pictureType(bytes)
      if (!type) throw new RequestError(415, '请选择 JPG、PNG、GIF 或 WebP 格式的图片')
      const name = `${randomBytes(16).toString('hex')}.${type}`
      await uploaded.write(name, bytes)
      return reply(ctx, { url: `/images/uploads/${name}` })
    })

    const serve = (path: string, pictures: Pictures) =>
      app.get(`${path}/:name{[\\w-]+\\.\\w+}`, async ctx => {
        const name = ctx.req.param('name')
        const type = mimeTypes.get(name.split('.').pop() ?? '')
        const bytes = type && (await pictures.read(name))
        if (!bytes) return ctx.notFound()
        return ctx.body(new Uint8Array(bytes), 200, { 'Content-Type': type, 'X-Content-Type-Options': 'nosniff' })
      })
    serve('/images/uploads', uploaded)
    serve('/images', builtIn)
  },
})
