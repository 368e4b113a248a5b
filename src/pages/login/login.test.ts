/*
 * Checks signing in with an SMS code, from the typed form to the stored token. fillIn opens the
 * page and enters valid values except where a test overrides them. The tests then tap, let time
 * pass or make requests and storage fail, and look at the screen, the requests sent and what the
 * device holds.
 */
import { expect, it, vi } from 'vitest'
import { startApp, type Fault } from '../../../tests/app'

const login = '/pages/login/login'

async function fillIn({ phone = '13900001111', code = '123456', agreed = true }) {
  const app = await startApp(login)
  await app.type('请输入手机号', phone)
  await app.type('请输入6位验证码', code)
  if (agreed) await app.tap('我已阅读并同意')
  return app
}

// Each row spoils one thing in an otherwise valid form: a number that starts with 12, one of ten
// digits, a code of five digits, and consent that wasn't given.
it.each([
  [{ phone: '12800138000' }, '请输入正确的11位手机号'],
  [{ phone: '1380013800' }, '请输入正确的11位手机号'],
  [{ code: '12345' }, '请输入6位验证码'],
  [{ agreed: false }, '请先阅读并同意协议'],
])('sends nothing when %j was filled in', async (typed, reason) => {
  const app = await fillIn(typed)
  await app.tap('登录 / 注册')
  await app.see(reason)
  expect(app.sent).toEqual([])
})

it('takes a pasted number, and nothing but digits', async () => {
  // The country code, spaces and dashes go, and the full-width １ becomes a plain 1. The code loses
  // its space and letter and is cut after six digits.
  const app = await fillIn({ phone: '+86 １39-0000-1111', code: '12 34a56789' })
  expect(document.querySelector<HTMLInputElement>('[type=tel]')?.value).toBe('13900001111')
  expect(document.querySelector<HTMLInputElement>('[autocomplete=one-time-code]')?.value).toBe('123456')
  await app.tap('登录 / 注册')
  expect(app.sent[0]?.body).toEqual({ phone: '13900001111', code: '123456' })
})

it('asks for one code a minute, also when the person leaves the app to read it', async () => {
  const app = await fillIn({ code: '' })
  await app.tap('获取验证码')
  await app.see('验证码已发送')
  // The button is counting down, so this tap must not send a second request.
  await app.tap('60s 后重发')
  expect(app.sent).toHaveLength(1)
  await app.pass(30_000)
  await app.see('30s 后重发')
  await app.pass(30_000)
  await app.see('获取验证码')
})

it('has the number again when the system killed the app while the person read the SMS', async () => {
  const app = await fillIn({})
  await app.tap('获取验证码')
  await app.see('60s 后重发')
  // A restart loses what was in memory, so the countdown and the number can come back only from
  // storage.
  await app.restart(login)
  await app.see('60s 后重发')
  expect(document.querySelector<HTMLInputElement>('[type=tel]')?.value).toBe('13900001111')
})

it('reports it when the device can’t store the sign-in', async () => {
  const app = await fillIn({})
  await app.tap('获取验证码')
  await app.see('验证码已发送')
  // Each write to IndexedDB now fails as on a full device. This starts only after the code was
  // requested, so that just the sign-in itself is hit.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  await app.tap('登录 / 注册')
  await app.see('存储空间不足，保存失败')
  vi.restoreAllMocks()
  // Storage works again here, so a token that was written late would be found below.
  await app.pass(2000)
  await app.see('登录 / 注册')
  expect(await app.stored('_sec_token')).toBeFalsy()
})

it.each<Fault>(['html', 'nothing', 'shape', 'error', 'away'])(
  'reports a failed sign-in (%s) and keeps what was typed',
  async fault => {
    const app = await fillIn({})
    app.fail('/auth/app-sms-login', fault)
    await app.tap('登录 / 注册')
    await app.see('登录失败，请重试')
    expect(document.querySelector<HTMLInputElement>('[type=tel]')?.value).toBe('13900001111')
    expect(await app.stored('_sec_token')).toBeFalsy()
    await app.see('登录 / 注册')
  },
)

it('signs in although the profile can’t be read yet', async () => {
  const app = await fillIn({ code: '' })
  await app.tap('获取验证码')
  await app.see('验证码已发送')
  // A wrong code comes first, to show that the form can still be used after a refusal.
  await app.type('请输入6位验证码', '654321')
  await app.tap('登录 / 注册')
  await app.see('验证码错误')
  // From here the profile and the health record fail while the sign-in request still works, and
  // that must be enough to get in.
  app.fail('/user/', 'error')
  app.fail('/health-record/', 'html')
  await app.type('请输入6位验证码', '123456')
  await app.tap('登录 / 注册')
  await app.see('登录成功')
  await app.see('核心功能')
})
