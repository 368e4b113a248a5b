/*
 * Runs the back end on a real file in a temporary folder, to test what survives a restart and what
 * happens when the file is old, damaged or impossible to write. A second `startBackEnd` with the
 * same `dataFile` plays the restart: it knows just what the first one saved.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import type { ServerArchive } from '@/services/healthArchive'
import { startBackEnd } from './testClient'

let folder = ''
let dataFile = ''
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'back-end-'))
  dataFile = join(folder, 'data.json')
})
afterEach(() => rmSync(folder, { recursive: true }))

it('keeps everything over a restart, and no token in plain text', async () => {
  const { signIn, send } = startBackEnd({ dataFile })
  const { token, refreshToken } = await signIn('13912345678')
  // Sent again unchanged after the restart, key included: the old token must still be accepted,
  // and the repeat mustn't leave a second sleep row.
  const checkin = { body: { duration: 7 }, token, key: 'a' }
  await send('/checkin/sleep/add', checkin)
  const written = readFileSync(dataFile, 'utf8')
  expect(written).not.toContain(token)
  expect(written).not.toContain(refreshToken)

  const again = startBackEnd({ dataFile })
  expect(await again.send('/checkin/sleep/add', checkin)).toMatchObject({ code: 0 })
  const { data } = await again.send<ServerArchive>('/health-record/full', { token })
  expect(data?.vitals?.sleep?.recent).toHaveLength(1)
})

it("loads a data file from before a subject existed, and keeps fields that it doesn't know", async () => {
  const phone = '13912345678'
  // This person has no scales, and the store doesn't know `x` or `goods`. `toMatchObject` lets
  // fields be added but fails if one of these is lost.
  const person = { id: 1, openid: 'u_1', phone, profile: {}, inviteCode: 'AB12', vitals: { sleep: [{ id: 2 }] }, x: 1 }
  writeFileSync(dataFile, JSON.stringify({ lastId: 2, people: [person], tokens: [], replies: [], goods: [3] }))
  const { signIn, send } = startBackEnd({ dataFile })
  const { token } = await signIn(phone)
  expect(await send('/scale/list', { token })).toMatchObject({ code: 0, data: [] })
  expect(JSON.parse(readFileSync(dataFile, 'utf8'))).toMatchObject({ people: [person], goods: [3] })
})

it('recognises its data file before anyone has signed in', async () => {
  await startBackEnd({ dataFile }).send('/auth/sms-code', { body: { phone: '13912345678' } })
  expect(startBackEnd({ dataFile }).store.isNew).toBe(false)
})

// The first text is cut off and can't be parsed; the other two are valid JSON without the lists
// and the `lastId` that the store looks for.
it.each(['{"lastId":1,"peo', 'null', '[]'])('keeps a backup of a broken file: %s', async text => {
  writeFileSync(dataFile, text)
  const { lines, signIn } = startBackEnd({ dataFile })
  await signIn('13912345678')
  const backup = readdirSync(folder).find(name => name.includes('broken')) ?? ''
  expect(readFileSync(join(folder, backup), 'utf8')).toBe(text)
  expect(lines[0]).toContain(backup)
})

it('keeps working when the file cannot be written', async () => {
  // A plain file stands where the data folder should be, so creating that folder fails and the
  // records exist in memory alone.
  writeFileSync(join(folder, 'file'), '')
  const { lines, signIn, send } = startBackEnd({ dataFile: join(folder, 'file', 'data.json') })
  const { openid, token } = await signIn('13912345678')
  expect(await send(`/user/${openid}`, { token })).toMatchObject({ code: 0 })
  expect(lines.join()).toContain("can't write")
})
