/*
 * Drives the whole app against an in-process back end to check how answers on the
 * basic-information page travel from the form to the device record and on to the server. The tests
 * type, tap and wait for texts on the screen, then compare the requests that were sent, the stored
 * record or the person on the server. Faults and held-back replies are set by request path, which
 * lets a test choose the moment at which a save, a load or a change of account overlaps.
 */
import { expect, it } from 'vitest'
import { signIn } from '../../../../server/accounts'
import { newcomer, zhouMin } from '../../../../server/people'
import { addCheckin } from '../../../../server/subjects/checkins'
import { startApp } from '../../../../tests/app'

const page = '/pages/health-record/basic-info/basic-info'
const home = '/pages/index/index'
const clock = '2026-03-12 08:00'
const profilePath = '/user/update-profile'
const savePath = '/health-record/basic-info/save'

// Covers the conversions on the way out: a height of 1.62 is read as metres and sent as 162. The
// weight 65.456kg arrives as 65.45, so the third decimal is cut, not rounded.
it('saves the answers on the device and on the server, and the home tab shows them at once', async () => {
  const app = await startApp(home, { person: newcomer, clock })
  await app.tap('📝今日小事')
  await app.type('请输入姓名', '李秀英')
  await app.tap('女')
  await app.tap('出生日期')
  await app.tap('确定')
  await app.see('1988年08月18日')
  await app.type('身高', '1.62')
  await app.type('体重', '65.456kg')
  await app.tap('血型')
  await app.tap('O型')
  await app.tap('每日')
  await app.tap('保存')
  // A second tap follows at once. The lists expected below have one request per path, and
  // toMatchObject compares the length of arrays too, so a double tap must not save twice.
  await app.tap('保存')
  await app.see('保存成功')
  await app.pass(1500)

  await app.see('BMI 25.0')
  await app.see('李秀英')
  expect(app.sentTo(profilePath)).toMatchObject([
    { name: '李秀英', gender: '女', birthday: '1988-08-18', height: '162', weight: '65.45', phone: '13800000003' },
  ])
  // The unanswered drinking question goes out as null, while the birthday type, which was not
  // touched either, carries the default of the empty form.
  expect(app.sentTo(savePath)).toMatchObject([
    { blood_type: 'O型', smoking: '每日', drinking: null, birthday_type: '公历' },
  ])
})

// Each row changes one answer of a complete form, so the message can be traced to that answer. A
// weight of "0" is not empty and therefore reaches the range rule; an emptied height stops at the
// earlier rule for missing values.
it.each([
  [{ 请输入姓名: '' }, '请输入姓名'],
  [{ 身高: '' }, '请输入身高'],
  [{ 身高: '260' }, '身高请输入50-250cm'],
  [{ 体重: '0' }, '体重请输入20-300kg'],
  [{ 请输入11位手机号: '12800000001' }, '请输入正确的手机号'],
])('refuses %j and keeps what was typed', async (answers, reason) => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.see('每周3-5次')
  for (const [label, text] of Object.entries(answers)) await app.type(label, text)
  await app.tap('保存')
  await app.see(reason)
  // The refused text has to stay exactly as typed, so the person can correct it.
  for (const [label, text] of Object.entries(answers)) expect((await app.field(label)).value).toBe(text)
  expect(app.sentTo(profilePath)).toEqual([])
})

// A typed 125 is halved when the person agrees to convert it, and goes out with two decimals as
// 62.50.
it('asks whether a weight was meant in jin', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.type('体重', '125')
  await app.tap('保存')
  await app.tap('换算')
  await app.see('保存成功')
  expect(app.sentTo(profilePath)).toMatchObject([{ weight: '62.50' }])
})

it('keeps what the person is typing when the server’s responses arrive', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.type('职业', '退休')
  await app.type('请输入姓名', '周')
  await app.pass(5000)
  await app.see('每周3-5次')
  expect((await app.field('职业')).value).toBe('退休')
  // The server's answers do enter the device record, but the typed name and occupation are not in
  // it yet: a draft reaches the record when it is saved.
  expect(await app.stored(`health_record_${app.person.openid}`)).toMatchObject({
    basicInfo: { name: '周敏', occupation: '教师' },
  })
})

// The draft must therefore be kept somewhere that outlasts the session storage.
it('still has a half-filled form after the app was closed, on the same day', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.type('职业', '退休')
  // Closing the app clears the session storage.
  sessionStorage.clear()
  await app.restart(page)
  expect((await app.field('职业')).value).toBe('退休')
})

it('reports a failed upload, keeps the changes pending, and sends them at the next start', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.see('每周3-5次')
  // The upload has two parts with separate paths. At first the basic information fails; at the
  // next start the profile fails too.
  app.fail(savePath, 'error')
  await app.type('体重', '58')
  await app.type('职业', '退休')
  await app.tap('保存')
  await app.see('已保存（云端同步中）')

  app.fail(profilePath, 'error')
  await app.restart(home)
  await app.see('58kg')
  await app.pass(30_000)
  // Even after half a minute the older weight on the server must not replace the pending one on
  // the device.
  await app.see('58kg')

  // Without a second argument, fail ends the fault for that path.
  app.fail(profilePath)
  app.fail(savePath)
  await app.restart(home)
  await app.pass(5000)
  await app.see('58kg')
  expect(app.person).toMatchObject({ profile: { weight: '58.00' }, basicInfo: { occupation: '退休' } })
})

it('sends nothing of one person to the record of another who signs in meanwhile', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.see('每周3-5次')
  const other = newcomer(app.backEnd.store)
  // The profile request hangs while the account changes, so whatever the save does after it runs
  // under the other person's sign-in.
  const release = app.holdBack(profilePath)
  await app.tap('保存')
  await app.pass(1000)
  const { storeSignIn } = await import('@/platform/auth')
  storeSignIn(signIn(app.backEnd.store, other), other.phone)
  release()
  await app.pass(1000)
  expect(other.basicInfo).toEqual({})
})

it('keeps what was saved while the sign-in still asked for the older profile', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.pass(5000)
  const release = app.holdBack(`/user/${app.person.openid}`)
  const { pullRecord } = await import('@/platform/auth')
  // Not awaited here, because its reply is held back until release is called and waiting would
  // never end.
  const pulled = pullRecord(app.person.openid)
  app.fail(profilePath, 'away')
  await app.type('请输入姓名', '周小敏')
  await app.tap('已戒烟')
  await app.tap('保存')
  await app.see('已保存（云端同步中）')
  release()
  await pulled
  // A second pull, now without delay, must not bring the old name back either, since the saved one
  // has not been uploaded.
  await pullRecord(app.person.openid)
  expect(await app.stored(`health_record_${app.person.openid}`)).toMatchObject({
    basicInfo: { name: '周小敏', smoking: '已戒烟' },
  })
})

it('stays open when the person keeps typing while the server is slow', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.see('每周3-5次')
  const release = app.holdBack(profilePath)
  await app.type('体重', '58')
  await app.tap('保存')
  // Typed after the save has taken its values, so it belongs to a new draft, and the success
  // message must not close the page over it.
  await app.type('职业', '退休')
  release()
  await app.see('保存成功')
  await app.pass(3000)
  // The saved weight is shown again from the record, in its two-decimal form, while the newer
  // answer is still as typed.
  expect((await app.field('体重')).value).toBe('58.00')
  expect((await app.field('职业')).value).toBe('退休')
})

it('does not erase server values that this device has never loaded', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  app.fail('/health-record', 'error')
  await app.restart(page)
  await app.type('职业', '退休')
  await app.type('腰围', '')
  await app.tap('保存')
  await app.see('已保存（云端同步中）')
  app.fail('/health-record')
  await app.restart(home)
  await app.see('待上传')
  await app.until(() => app.person.basicInfo.occupation === '退休', 'The answer did not arrive')
  // None of these fields was typed here, so the retry must leave them alone, though the form
  // showed them empty.
  expect(app.person.basicInfo).toMatchObject({ blood_type: 'A型', smoking: '从不', diet_habit: '偏咸' })
})

it('sends back unchanged what another device has changed meanwhile', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.see('每周3-5次')
  app.fail(savePath, 'away')
  await app.type('所在城市', '杭州')
  await app.type('体重', '70')
  await app.tap('保存')
  await app.see('已保存（云端同步中）')
  // On the other device she has retired, has a new number, and has weighed herself.
  const { person, backEnd } = app
  Object.assign(person.profile, { phone: '13777777777', weight: 61 })
  person.basicInfo.occupation = null
  // One hour lies between the typed weight and the weighing, which makes the weighing the newer of
  // the two.
  await app.pass(3_600_000)
  addCheckin(backEnd.store, person, 'weight', { weight: 61, measure_date: '2026-03-12' })
  app.fail(savePath)
  await app.restart(home)
  // The failed first attempt counts as sent, so a second entry proves the retry.
  await app.until(() => app.sentTo(savePath).length > 1, 'It was not sent again')
  await app.see('61kg')
  // The weight was set as the number 61 and is now the text "61", so the profile was uploaded with
  // the weighed value and not with the typed 70.
  expect(person).toMatchObject({ profile: { phone: '13777777777', weight: '61' }, basicInfo: { occupation: null } })
})
