import { expect, it } from 'vitest'
import type { BrowserApp } from '../../scripts/browserApp'
import { takePhone } from './browser'

const number = '13900000005'
const hub = '/pages/health-checkin/health-checkin'
const list = '/pages/health-checkin/blood-pressure/record-list'

const rowsOn = ({ page }: BrowserApp) => page.locator('[data-page]:not([inert]) .m-reading')

const shows = (phone: BrowserApp, figures: string[]) =>
  expect.poll(() => rowsOn(phone).locator('.m-num').allTextContents(), { timeout: 15_000 }).toEqual(figures)

/** Buttons of one page lie where those of the next do, and there a quick tap is the second half of a double tap. */
const pause = ({ page }: BrowserApp) => page.waitForTimeout(450)

async function tapCalmly(phone: BrowserApp, text: string) {
  await pause(phone)
  await phone.tap(text)
}

async function signedIn() {
  const phone = await takePhone()
  await phone.start(hub)
  await phone.signIn(number)
  await phone.on(hub)
  return phone
}

it('three blood pressures are judged and found again, and the deleted one is gone on every phone', async () => {
  const phone = await signedIn()
  for (const [systolic, diastolic, level] of [
    ['118', '76', '正常'],
    ['148', '94', '1级高血压（轻度）'],
    ['182', '112', '3级高血压（重度）'],
  ] as const) {
    await tapCalmly(phone, '添加数值')
    await phone.type('收缩压', systolic)
    await phone.type('舒张压', diastolic)
    if (level !== '正常') await tapCalmly(phone, '服药前')
    await tapCalmly(phone, '保存并分析')
    if (systolic === '182') await phone.answer('我知道了')
    await phone.on('/pages/health-checkin/success/success')
    expect(await phone.page.locator('[data-page]:not([inert]) .m-level').textContent()).toBe(level)
    await tapCalmly(phone, '查看健康数据')
    await phone.on(hub)
  }
  const all = ['182/112', '148/94', '118/76']
  await shows(phone, all)
  const second = await signedIn()
  await shows(second, all)

  await phone.tap('详情')
  await phone.on(list)
  await shows(phone, all)
  await pause(phone)
  await rowsOn(phone).nth(1).getByText('删除').tap()
  await pause(phone)
  await phone.answer('删除')
  await phone.see('已删除')
  const left = ['182/112', '118/76']
  await shows(phone, left)
  await phone.tap('返回')
  await phone.on(hub)
  await shows(phone, left)

  for (const each of [phone, second]) {
    const synced = each.context.waitForEvent('response', reply => reply.url().endsWith('/health-record/full'))
    await each.start(hub)
    await synced
    await shows(each, left)
    await each.tap('详情')
    await each.on(list)
    await shows(each, left)
  }
})
