/*
 * Changes medicines without a network, starts the app again, and then lets the changes reach the
 * server. A second device shows what arrived there.
 */
import { expect, it } from 'vitest'
import type { BrowserApp } from '../../scripts/browserApp'
import { openSignedIn, pause, tapAfterPause } from './browser'

const number = '13900000014'
const meds = '/pages/hypertension/hypertension-meds/hypertension-meds'

/**
 * Compares the whole list in order, so a row too many fails as well.
 */
const listsToday = ({ page }: BrowserApp, ...rows: RegExp[]) =>
  expect.poll(() => page.getByRole('checkbox').allTextContents()).toEqual(rows.map(row => expect.stringMatching(row)))

it('medicines that were changed offline reach the server after the app was killed, and the tick stays', async () => {
  const app = await openSignedIn(number, meds)
  await app.see('暂无药品，点击添加')
  await app.keptOffline()
  await app.start(meds)
  await app.see('暂无药品，点击添加')

  await app.context.setOffline(true)
  for (const name of ['氨氯地平', '缬沙坦']) {
    await tapAfterPause(app, '+ 添加')
    await app.type('药品名称', name)
    await pause(app)
    await app.page.getByRole('button', { name: '保存', exact: true }).tap()
    await app.page.getByRole('checkbox', { name }).waitFor()
  }
  await pause(app)
  await app.page.getByRole('checkbox', { name: '氨氯地平' }).tap()
  await app.see('已记录服药')
  await app.page.getByRole('button', { name: '删除缬沙坦' }).tap()
  await pause(app)
  await app.answer('删除')
  await app.see('已删除')

  // The network is still off, so this list can only come from the device's own storage.
  await app.start(meds)
  await listsToday(app, /氨氯地平.*今天已服用/)

  await app.context.setOffline(false)
  await app.start(meds)
  // The second device must not sign in before the queue is empty, or it could read the server too
  // early.
  await expect.poll(async () => Object.values(await app.stored(/^chronic_meds_queue_/)).flat()).toEqual([])
  // The errors about the missing network are expected.
  app.errors.length = 0
  // The medicine travels to the second device, but its tick doesn't.
  await listsToday(await openSignedIn(number, meds), /氨氯地平.*待服药/)
  await app.start(meds)
  await listsToday(app, /氨氯地平.*今天已服用/)
})
