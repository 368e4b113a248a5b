/*
 * Runs the medical-history page in the whole app, from opening it on the hub to the request that
 * reaches the server. The central rule is that the page must know the server's history before it
 * answers "无" by itself or uploads anything. The tests therefore delay or break the load, and then
 * look at the ticks, the requests sent and the history the server holds.
 */
import { expect, it } from 'vitest'
import { chenHao, newcomer, zhouMin } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { findText } from '../../../../tests/screen'

const hub = '/pages/health-record/health-record'
const page = '/pages/health-record/medical-history/medical-history'
const path = '/health-record/medical-history'
const savePath = `${path}/save`
const allergyField = '请输入具体过敏原（如：青霉素、海鲜等）'

type App = Awaited<ReturnType<typeof startApp>>

const textsOf = (selector: string) => [...document.querySelectorAll(selector)].map(found => found.textContent.trim())
/**
 * Reads the ticked diseases in page order, while chosen below reads pressed buttons such as the 有
 * and 无 answers.
 */
const ticked = () => textsOf('[aria-checked="true"] > span')
const chosen = () => textsOf('[aria-pressed="true"]')

/**
 * Finds the buttons by the label of their group, since 有 and 无 occur under several questions. It
 * relies on 有 being the first button.
 */
async function answer(app: App, question: string, choice: '有' | '无') {
  const buttons = document.querySelectorAll<HTMLElement>(`[role="group"][aria-label="${question}"] button`)
  buttons[choice === '有' ? 0 : 1]?.click()
  await app.pass(0)
}

async function open(app: App) {
  await app.tap('既往病史')
  await app.see('家族病史')
}

it('saves once on the device and on the server, goes back, and opens again without asking the server', async () => {
  const app = await startApp(hub, { person: newcomer })
  await open(app)
  await app.gone('加载中...')
  // Once the load has shown an empty history, the open questions are answered with "无".
  expect([ticked(), chosen()]).toEqual([['无'], ['无', '无', '无']])
  await app.tap('痛风')
  await app.tap('别嘌醇')
  // The second tap unticks the disease, so the medicine chosen for it must be missing from the
  // request.
  await app.tap('痛风')
  await app.tap('肿瘤')
  await app.type('请输入肿瘤名称', '甲状腺瘤')
  await app.tap('高血压')
  await app.tap('控制不佳')
  await app.type('最近血压', '150/95')
  await answer(app, '手术史', '有')
  await app.type('手术名称', '写错了')
  await app.tap('添加手术记录')
  await app.type('手术名称', '胆囊切除')
  // These are the two clicks of a double-click, numbered by detail. Just one record may go: if the
  // second click also deleted, it would take 胆囊切除 with it.
  for (const detail of [1, 2]) {
    document.querySelector('[aria-label="手术 1"] button')?.dispatchEvent(new MouseEvent('click', { detail }))
    await app.pass(0)
  }
  await answer(app, '家族病史', '有')
  await app.type('家族病史', '写错了')
  // Switching back to 无 has to discard the detail, which is sent as an empty text.
  await answer(app, '家族病史', '无')
  await app.tap('保存')
  await app.see('保存成功')
  await app.tap('保存')
  await app.see('记录您的完整健康信息')

  expect(app.sentTo(savePath)).toEqual([
    {
      diseases: ['高血压', '肿瘤'],
      disease_status: { 高血压: { control: 'poor', latestValue: '150/95', medication: '' } },
      allergy_history: null,
      surgery_history: '{"has":true,"records":[{"name":"胆囊切除","time":""}]}',
      trauma_history: '{"has":false,"records":[]}',
      family_history: '{"has":false,"detail":""}',
    },
  ])
  await app.restart(page)
  expect((await app.field('请输入肿瘤名称')).value).toBe('甲状腺瘤')
  // One load in total: after the restart the page is filled from the device.
  expect(app.sentTo(path)).toHaveLength(1)
})

it('waits for a slow load before saving, and adds what was entered meanwhile to the server’s history', async () => {
  const app = await startApp(hub, { person: zhouMin })
  const release = app.holdBack(path)
  await open(app)
  // While the load is pending nothing is ticked, not even "无", as that would claim an answer
  // nobody has given.
  expect([ticked(), chosen()]).toEqual([[], []])
  await app.tap('糖尿病')
  await answer(app, '手术史', '有')
  await app.type('手术名称', '白内障手术')
  await app.tap('保存')
  await app.see('保存中...')
  // The save waits for the history instead of overwriting it with the little that was entered.
  expect(app.sentTo(savePath)).toEqual([])
  release()
  await app.see('保存成功')
  // The new disease joins the server's three, and the typed operation stands before the loaded
  // one.
  expect(app.person.medicalHistory).toMatchObject({
    diseases: ['高血压', '高血脂', '过敏史', '糖尿病'],
    allergy_history: '青霉素',
    surgery_history: expect.stringMatching(/白内障手术.*阑尾切除术/),
  })
})

// Covers a failed request as well as a reply of the wrong shape; neither may pass for an empty
// history.
it.each(['error', 'shape'] as const)('says that the load failed (%s) in place of answering "无"', async fault => {
  const app = await startApp(hub, { person: zhouMin })
  app.fail(path, fault)
  await open(app)
  await app.see('网络异常，请稍后再试')
  expect([ticked(), chosen()]).toEqual([[], []])
  app.fail(path)
  await app.tap('重新加载')
  expect((await app.field(allergyField)).value).toBe('青霉素')
})

it('sends nothing over a history that it could not load, and joins the two at the next visit', async () => {
  const app = await startApp(hub, { person: zhouMin })
  app.fail(path, 'error')
  await open(app)
  await app.tap('痛风')
  await app.tap('保存')
  await app.see('已保存到本地')
  expect(app.sentTo(savePath)).toEqual([])

  app.fail(path)
  await app.restart(page)
  expect((await app.field('手术名称')).value).toBe('阑尾切除术')
  expect(ticked()).toEqual(['高血压', '高血脂', '过敏史', '痛风'])
  // Opened once more before saving, to show that the merge is not repeated: the operation must
  // occur a single time in what is sent.
  await app.restart(page)
  await app.tap('保存')
  await app.see('保存成功')
  expect(app.person.medicalHistory.diseases).toContain('痛风')
  expect(app.person.medicalHistory.surgery_history?.match(/阑尾/g)).toHaveLength(1)
})

it('does not say "保存成功" for a history that the server did not take', async () => {
  const app = await startApp(page, { person: chenHao })
  await app.see('外伤 1')
  app.fail(savePath, 'error')
  await app.tap('青光眼')
  await app.tap('保存')
  await app.see('已保存到本地')
  expect(findText('保存成功')).toBeUndefined()
  await app.restart(page)
  await app.see('外伤 1')
  // The new tick survives the restart although the upload failed, so it came from the device.
  expect(ticked()).toEqual(['高体重', '青光眼'])
})

// Clearing the session storage and restarting stands for the app being killed. Leaving with 返回
// discards the draft, so the saved value shows again.
it('keeps unsaved answers when the app is killed, but not when the page is left', async () => {
  const app = await startApp(page, { person: zhouMin })
  await app.type(allergyField, '青霉素、海鲜')
  sessionStorage.clear()
  await app.restart(hub)
  await open(app)
  expect((await app.field(allergyField)).value).toBe('青霉素、海鲜')
  await app.tap('返回')
  await open(app)
  expect((await app.field(allergyField)).value).toBe('青霉素')
})

// The member id in the address does not switch the record: the user's own history appears, with a
// line saying so.
it('says whose history it shows when a relative’s page opens it', async () => {
  const app = await startApp(`${page}?memberId=999999`, { person: zhouMin })
  await app.see('以下是您本人的记录')
  await app.see('高血压当前状态')
})

it('keeps the history of a selected member apart from the user’s own on the server', async () => {
  const app = await startApp(hub, { person: zhouMin })
  const { useFamilyStore } = await import('@/stores/family')
  useFamilyStore().selectMember({ id: 999_999, openid: 'father' })
  await open(app)
  await app.tap('脑卒中')
  await app.tap('保存')
  await app.see('已保存到本地')
  // The user's own 高血压 is not among the ticks, so the member's answers start from an empty form.
  expect(ticked()).toEqual(['脑卒中'])
  expect(app.sentTo(savePath)).toEqual([])
})
