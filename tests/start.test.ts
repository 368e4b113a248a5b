/*
 * Starts the app under bad conditions and takes the name on the screen as proof that it came up.
 * The cases are a failing back end, unreadable stored values and odd addresses. The first two
 * start normally, do the damage, then restart on the same storage.
 */
import { expect, it } from 'vitest'
import { zhouMin } from '../server/people'
import { startApp, type Fault } from './app'

it.each<Fault>(['html', 'nothing', 'shape', 'error', 'away'])(
  'starts, and harms nothing that is stored, when the back end fails: %s',
  async fault => {
    const app = await startApp('/pages/index/index', { person: zhouMin })
    await app.see('周敏')
    await app.pass(1000)
    const record = await app.stored(`health_record_${app.person.openid}`)
    // Without this, a record that was never written would equal itself after the restart, and the
    // comparison below would prove nothing.
    expect(record).toBeTruthy()

    app.fail('/', fault)
    await app.restart('/pages/index/index')
    await app.see('周敏')
    await app.pass(30_000)
    expect(await app.stored(`health_record_${app.person.openid}`)).toEqual(record)
    expect(await app.stored('_sec_token')).toBeTruthy()
  },
)

it('starts although everything that an earlier run left is broken', async () => {
  const app = await startApp('/pages/index/index', { person: zhouMin })
  const keys = ['user_info', 'userInfo', 'defaultFamily', 'defaultMember', 'large_font', 'search_history']
  // The text is cut off inside a string, so `JSON.parse` throws on it.
  for (const key of [...keys, `health_record_${app.person.openid}`]) await app.store(key, '{"broken')
  await app.restart('/pages/index/index')
  await app.see('周敏')
})

// `%E0%A4%A` ends in half an escape, on which `decodeURIComponent` throws.
it.each(['/pages/nowhere/nowhere', '/pages/index/index?x=%E0%A4%A', '//', '/pages/index/index?a&=&b=1=2'])(
  'opens a page for the address %s',
  async address => {
    const app = await startApp(address, { person: zhouMin })
    await app.see('周敏')
  },
)
