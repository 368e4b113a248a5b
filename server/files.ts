import { randomBytes } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Context } from 'hono'
import { RequestError, type ApiContext } from './http'
import type { Store } from './store'

const formats = [
  { extension: 'png', mimeType: 'image/png', start: '\x89PNG\r\n\x1a\n' },
  { extension: 'jpg', mimeType: 'image/jpeg', start: '\xff\xd8\xff' },
  { extension: 'gif', mimeType: 'image/gif', start: 'GIF8[79]a' },
  { extension: 'webp', mimeType: 'image/webp', start: 'RIFF.{4}WEBP' },
  { extension: 'pdf', mimeType: 'application/pdf', start: '%PDF-' },
]

type Format = (typeof formats)[number]

/** Detects the format from the first bytes; the file name can't be trusted. */
export const formatOf = (bytes: Buffer): Format | undefined =>
  formats.find(({ start }) => new RegExp(`^${start}`, 's').test(bytes.toString('latin1', 0, 12)))

export const isPicture = (format: Format) => format.mimeType.startsWith('image/')

export const newFileName = (format: Format) => `${randomBytes(16).toString('hex')}.${format.extension}`

export interface Files {
  write: (name: string, bytes: Buffer) => void
  read: (name: string) => Buffer | undefined
  remove: (name: string) => void
}

export function filesIn(folder: string): Files {
  const remove = (name: string) => rmSync(join(folder, name), { force: true })
  return {
    write(name, bytes) {
      mkdirSync(folder, { recursive: true })
      try {
        writeFileSync(join(folder, name), bytes, { mode: 0o600 })
      } catch (error) {
        // A full disk leaves a part of the file behind.
        remove(name)
        throw error
      }
    },
    read: name => (existsSync(join(folder, name)) ? readFileSync(join(folder, name)) : undefined),
    remove,
  }
}

/** The files that a subject stores: in a folder of this name beside the data file, or else in memory. */
export function storedFiles(store: Store, folder: string): Files {
  if (store.folder) return filesIn(join(store.folder, folder))
  return {
    write: (name, bytes) => store.filesInMemory.set(join(folder, name), bytes),
    read: name => store.filesInMemory.get(join(folder, name)),
    remove: name => store.filesInMemory.delete(join(folder, name)),
  }
}

/** Reads a multipart form: the file in its field "file", and the other fields. */
export async function readUpload(ctx: ApiContext) {
  const { file, ...fields } = await ctx.req.parseBody().catch((): Record<string, undefined> => ({}))
  if (!file || typeof file === 'string') throw new RequestError(400, '没有收到文件')
  return { name: file.name, bytes: Buffer.from(await file.arrayBuffer()), fields }
}

export function replyWithFile(ctx: Context, bytes: Buffer | undefined): Response {
  const format = bytes && formatOf(bytes)
  if (!format) throw new RequestError(404, '没有找到这个文件，可能已被删除')
  return ctx.body(new Uint8Array(bytes), 200, { 'Content-Type': format.mimeType, 'X-Content-Type-Options': 'nosniff' })
}
