/*
 * Weighs with a simulated scale, finds the weight on the hub, the report, the trend, the home tab
 * and the list, then deletes it and visits the pages again. In the end the stored data is searched
 * too, because a copy left there could return to a page later.
 */
import { expect, it } from 'vitest'
import { openApp } from './browser'

const home = '/pages/index/index'
const hub = '/pages/health-checkin/health-checkin'
const weight = '/pages/health-checkin/weight'

it('a weighing is seen everywhere, and gone everywhere once it is deleted', async () => {
  const app = await openApp()
  const topPage = () => app.page.locator('[data-page]:not([inert])').filter({ visible: true }).last()
  await app.start(`${hub}?tab=weight`)
  await app.signIn('13800000002')
  await app.see('最新体重')
  // The simulated scale has to be in place before the measurement starts.
  await app.page.evaluate(() => sessionStorage.setItem('simulatedScale', '{"weight":83.45,"lockAfter":3000}'))

  await app.tap('测量上传')
  await app.tap('C8:B2:1E:5A:07:3D')
  await app.see('已选择 模拟体脂秤')
  await app.see('体重已锁定')
  await app.see('83.45')
  await app.page.getByRole('button', { name: '确认', exact: true }).tap()
  await app.see('肌肉控制量')
  // Any sooner, the app would take this for the second half of a double tap.
  await app.page.waitForTimeout(500)
  await app.tap('完成')

  async function seeOn(address: string, text: string) {
    await app.on(address)
    // A page may show the weight more than once; the first match is enough.
    await topPage().getByText(text).first().waitFor()
  }
  await seeOn(hub, '83.45')
  await app.tap('查看完整报告')
  await seeOn(`${weight}/report`, '83.45')
  await app.see('身体得分')
  await app.tap('查看历史趋势')
  await seeOn(`${weight}/trend`, '83.45')
  await app.open(home)
  await seeOn(home, '83.45')

  await app.open(`${weight}/list`)
  await seeOn(`${weight}/list`, '83.45')
  await topPage().getByRole('button', { name: '删除' }).first().tap()
  await app.answer('删除')
  await app.see('已删除')

  for (const [address, text] of [
    [`${weight}/trend`, '最高体重'],
    ['/pages/scale-mgmt/devices/devices', '还没有称重记录'],
    [`${weight}/add`, '体重数据'],
    [`${hub}?tab=weight`, '最新体重'],
    [home, '理想体重'],
  ] as const) {
    await app.open(address)
    // Waits for a text of the page first: on a page that is still empty, the check below would
    // pass without proving anything.
    await seeOn(address, text)
    // Also finds the weight cut or rounded to one decimal, as 83.4 or 83.5.
    expect(await topPage().innerText()).not.toMatch(/83\.[45]/)
  }
  expect(JSON.stringify(await app.stored(/^(health_checkin|health_record|last_scale|user_info)/))).not.toContain(
    '83.45',
  )
})
