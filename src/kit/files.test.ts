/*
 * Follows files from a picked blob to the database and back, and checks which addresses and object
 * URLs stay usable. The database outlives a single test, so each test starts by removing what is
 * saved there.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { blobAddress, readFile, removeFile, savedFiles, saveFile, showable } from './files'

const picture = () => blobAddress(new File(['picture'], 'meal.jpg', { type: 'image/jpeg' }))

beforeEach(async () => {
  for (const { address } of await savedFiles()) await removeFile(address)
})

it('keeps a saved file across a restart', async () => {
  const picked = picture()
  const saved = await saveFile(picked)
  await removeFile(picked)
  // A new copy of the module has empty maps, as after a restart, so the file can only come from
  // the database.
  vi.resetModules()
  const later = await import('./files')
  const file = await later.readFile(saved)
  expect([await file.text(), file.type]).toEqual(['picture', 'image/jpeg'])
  expect(await later.savedFiles()).toEqual([{ address: saved, size: 7, savedAt: expect.any(Number) }])
})

it('creates one object URL for a saved file and revokes it when the file is removed', async () => {
  const free = vi.spyOn(URL, 'revokeObjectURL')
  const saved = await saveFile(picture())
  // Both calls start before the file has been read. They share one URL because the map holds the
  // promise, not its result.
  const [first, second] = await Promise.all([showable(saved), showable(saved)])
  expect(first).toMatch(/^blob:/)
  expect(second).toBe(first)
  await removeFile(saved)
  expect(free).toHaveBeenCalledWith(first)
  await expect(showable(saved)).rejects.toThrow('no such file')
  expect(await showable('/static/logo.png')).toBe('/static/logo.png')
})

it('treats an HTTP error as a missing file', async () => {
  vi.stubGlobal('fetch', async () => new Response('<h1>Not found</h1>', { status: 404 }))
  await expect(readFile('https://example.com/report.pdf')).rejects.toThrow('no such file')
  vi.unstubAllGlobals()
})
