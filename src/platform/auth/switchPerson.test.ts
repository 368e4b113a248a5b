import { describe, expect, it, vi } from 'vitest'
import { chenHao, zhouMin } from '../../../server/people'
import { startApp } from '../../../tests/app'

vi.mock('./personalKeys', async original => {
  const { personalKeys } = await original<typeof import('./personalKeys')>()
  return { personalKeys: [...personalKeys, 'test_result_*'] }
})

type App = Awaited<ReturnType<typeof startApp>>

const zhouMinsPhone = '13800000001'
const chenHaosPhone = '13800000002'
const searchPage = '/pages/search/search'
const formPage = '/pages/health-record/basic-info/basic-info'
const nameField = '请输入姓名'

/** 周敏 is signed in and has searched once. 陈浩 has an account too. */
async function startAsZhouMin() {
  const app = await startApp('', { person: zhouMin })
  chenHao(app.backEnd.store)
  await search(app, '耳鸣')
  return app
}

async function search(app: App, text: string) {
  await app.restart(searchPage)
  await app.type('搜索健康问题、饮食建议...', text)
  document.querySelector('form')?.requestSubmit()
  await app.pass(100)
}

/** Which of these tests' searches the page shows, newest first. */
async function shownHistory(app: App) {
  await app.restart(searchPage)
  await app.see('三餐怎么吃更健康？')
  return document.body.textContent.match(/耳鸣|痛风|脱发|头晕/g) ?? []
}

async function enterCode(app: App, page: string, phoneField: string, phone: string) {
  await app.pass(60_000)
  await app.restart(page)
  await app.type(phoneField, phone)
  await app.tap('获取验证码')
  await app.see('验证码已发送')
  await app.type('请输入6位验证码', '123456')
}

async function fillInLogin(app: App, phone: string) {
  await enterCode(app, '/pages/login/login', '请输入手机号', phone)
  await app.tap('我已阅读并同意')
}

async function signIn(app: App, phone: string) {
  await fillInLogin(app, phone)
  await app.tap('登录 / 注册')
  await app.see('登录成功')
}

/** The server no longer accepts the tokens, and the app signs the person out at its next request. */
async function expireSignIn(app: App) {
  await app.store('_sec_token', 'expired')
  await app.store('_sec_refreshToken', 'expired')
  await app.restart('/pages/index/index')
  await vi.waitFor(async () => expect(await app.stored('_sec_token')).toBeFalsy())
  await app.pass(100)
}

async function typeName(app: App, name: string) {
  await app.restart(formPage)
  await app.type(nameField, name)
}

async function shownName(app: App) {
  await app.restart(formPage)
  return (await app.field(nameField)).value
}

it('hides each person’s values from the other, and restores them when their owner returns', async () => {
  const app = await startAsZhouMin()
  await app.store('test_result_sleep', { score: 3 })
  await app.store('search_history_size', 'not personal')
  await typeName(app, '周敏敏')

  await signIn(app, chenHaosPhone)
  expect(await shownHistory(app)).toEqual([])
  expect(await shownName(app)).toBe('陈浩')
  expect(await app.stored('test_result_sleep')).toBeUndefined()
  expect(await app.stored('search_history_size')).toBe('not personal')
  await search(app, '痛风')
  await app.store('test_result_mood', { score: 9 })

  await signIn(app, zhouMinsPhone)
  expect(await shownHistory(app)).toEqual(['耳鸣'])
  expect(await shownName(app)).toBe('周敏敏')
  expect(await app.stored('test_result_sleep')).toEqual({ score: 3 })
  expect(await app.stored('test_result_mood')).toBeUndefined()

  await signIn(app, chenHaosPhone)
  expect(await shownHistory(app)).toEqual(['痛风'])
})

it('sets no credential aside', async () => {
  const app = await startAsZhouMin()
  const tokens = [await app.stored('_sec_token'), await app.stored('_sec_refreshToken')]
  await signIn(app, chenHaosPhone)
  const setAside = JSON.stringify(await app.stored(`personal_values_${app.person.openid}`))
  expect(setAside).toContain('耳鸣')
  for (const token of tokens) expect(setAside).not.toContain(token)
})

it('does not let a visitor see or change the history of a person whose sign-in has expired', async () => {
  const app = await startAsZhouMin()
  await expireSignIn(app)
  expect(await shownHistory(app)).toEqual([])
  await search(app, '脱发')
  await signIn(app, zhouMinsPhone)
  expect(await shownHistory(app)).toEqual(['耳鸣'])
})

it('does not show a person’s data at later starts once their sign-in has expired', async () => {
  const app = await startAsZhouMin()
  await expireSignIn(app)
  for (let start = 0; start < 2; start++) {
    await app.restart('/pages/index/index')
    await app.see('核心功能')
    await app.pass(1000)
  }
  expect(await app.stored('_sec_openid')).toBeFalsy()
  await app.gone('周敏')
})

it('lets the first person on a device keep what they searched as a guest', async () => {
  const app = await startApp()
  await search(app, '脱发')
  await signIn(app, '13900001111')
  expect(await shownHistory(app)).toEqual(['脱发'])
})

it('keeps the values of both accounts when they are merged', async () => {
  const app = await startAsZhouMin()
  await search(app, '头晕')
  await app.store('test_result_all', { sleep: 3, mood: 1 })
  await app.store('test_result_ids', '[1]')
  await signIn(app, chenHaosPhone)
  await search(app, '头晕')
  await search(app, '痛风')
  await app.store('test_result_all', { mood: 9 })
  await app.store('test_result_ids', '[2]')
  await typeName(app, '陈浩浩')

  await enterCode(app, '/pages/bind-phone/bind-phone', '请输入11位手机号', zhouMinsPhone)
  await app.tap('确定绑定')
  await app.see('绑定成功，账号已合并')
  expect(await app.stored('_sec_openid')).toBe(app.person.openid)
  expect(await shownHistory(app)).toEqual(['痛风', '头晕', '耳鸣'])
  expect(await app.stored('test_result_all')).toEqual({ sleep: 3, mood: 9 })
  expect(await app.stored('test_result_ids')).toBe('[2,1]')
  expect(await shownName(app)).toBe('陈浩浩')
})

describe('when the device does not store the switch', () => {
  /** Aborts only the transaction with 陈浩's openid, so a switch in several transactions would be stored in part. */
  async function failToSignInChenHao(app: App) {
    await fillInLogin(app, chenHaosPhone)
    const { put } = IDBObjectStore.prototype
    const spy = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, ...row) {
      if (row[1] === '_sec_last_openid') queueMicrotask(() => this.transaction.abort())
      return put.apply(this, row)
    })
    const commit = vi.spyOn(IDBTransaction.prototype, 'commit').mockImplementation(() => {})
    await app.tap('登录 / 注册')
    await app.see('存储空间不足，保存失败')
    spy.mockRestore()
    commit.mockRestore()
  }

  it('the running app continues as the first person', async () => {
    const app = await startAsZhouMin()
    await typeName(app, '周敏敏')
    const { id, openid } = app.person
    await failToSignInChenHao(app)
    const { useUserStore } = await import('@/stores/user')
    const { useFamilyStore } = await import('@/stores/family')
    const { navigateTo } = await import('@/kit/navigator')
    expect(useUserStore()).toMatchObject({ openid, userInfo: { id } })
    expect(useFamilyStore().ownerMember).toMatchObject({ name: '周敏' })
    void navigateTo(formPage)
    expect((await app.field(nameField)).value).toBe('周敏敏')
  })

  it('the next start finds the first person with all their values', async () => {
    const app = await startAsZhouMin()
    await failToSignInChenHao(app)
    expect(await shownHistory(app)).toEqual(['耳鸣'])
    expect(await app.stored('_sec_openid')).toBe(app.person.openid)
  })
})
