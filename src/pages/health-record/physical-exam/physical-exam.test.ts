/*
 * Runs the physical exam list inside the whole app, for a person who has both a recognised report
 * and a typed record. The tests follow what a tap on an entry leads to: the report's groups of lab
 * items with the switch for abnormal ones, the lab import, or the edit page.
 */
import { expect, it } from 'vitest'
import { zhouMin } from '../../../../server/people'
import { startApp } from '../../../../tests/app'

const listPage = '/pages/health-record/physical-exam/physical-exam'

async function openReport() {
  const app = await startApp(listPage, { person: zhouMin })
  await app.tap('识别16项')
  await app.see('异常项复查建议')
  return app
}

const groups = () =>
  [...document.querySelectorAll('details')].map(group => {
    // A closed group counts as 'closed' whatever it contains, so the expected texts check the open
    // state and the number of items together.
    return `${group.querySelector('h3')?.textContent} ${group.open ? group.querySelectorAll('li').length : 'closed'}`
  })

it('the switch leaves only abnormal items in the groups, until it is turned off or the report is closed', async () => {
  const app = await openReport()
  const asLoaded = ['血常规 closed', '肝功能 2', '肾功能 closed', '生化 / 免疫 2', '尿常规 closed']
  expect(groups()).toEqual(asLoaded)

  // Closing 肝功能 by hand shows that the switch opens it again, and that turning the switch off
  // restores the groups as loaded, not as the person left them.
  document.querySelector('details[open]')?.removeAttribute('open')
  await app.tap('仅看异常')
  expect(groups()).toEqual(['肝功能 1', '生化 / 免疫 1'])
  await app.see('参考 3.9-6.1')
  await app.tap('✓ 仅看异常 · 点此看全部')
  expect(groups()).toEqual(asLoaded)

  await app.tap('仅看异常')
  await app.tap('关闭')
  await app.gone('异常项复查建议')
  await app.tap('识别16项')
  await app.see('异常项复查建议')
  expect(groups()).toEqual(asLoaded)
})

it("a report leads to the hub's lab import", async () => {
  const app = await openReport()
  await app.tap('去核对并导入打卡')
  await app.see('请对照纸质报告核对数值')
  expect((await app.field('总胆固醇')).value).toBe('5.3')
})

it('a typed report opens its edit page', async () => {
  const app = await startApp(listPage, { person: zhouMin })
  await app.tap('手工记录')
  await app.see('删除此记录')
  const hospital = await app.field('请输入体检机构名称')
  await app.until(() => hospital.value === '市第一人民医院', 'The report was not loaded')
})
