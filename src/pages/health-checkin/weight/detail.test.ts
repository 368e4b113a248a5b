/*
 * Drives the weight detail page in the running app, with a server store that each test fills and a
 * fixed clock. Most tests go through `start`, which opens the index page first and then restarts
 * on the detail page, so the profile is already on the device. The photo test opens the page
 * directly and replaces the camera by a mocked file input.
 */
import { expect, it, vi } from 'vitest'
import { createPerson } from '../../../../server/accounts'
import { newcomer } from '../../../../server/people'
import type { Person, Store } from '../../../../server/store'
import { addCheckin } from '../../../../server/subjects/checkins'
import { bodyDataOf } from '../../../../server/subjects/scale/bodyData'
import { startApp } from '../../../../tests/app'
import { findControl, readScreen } from '../../../../tests/screen'

const page = '/pages/health-checkin/weight/detail'
const clock = '2026-03-12 20:00'
const bodyData = bodyDataOf({ weight: 80.5, height: 170, age: 40, sex: 1 })

/** He stepped on the scale in the morning, and typed another weight in the evening. */
function addWeights(store: Store, person: Person) {
  addCheckin(store, person, 'weight', { weight: 80.5 }, new Date('2026-03-12 07:00'))
  addCheckin(store, person, 'weight', { weight: 80 }, new Date('2026-03-12 19:00'))
  const mac = 'C8:B2:1E:5A:07:3D'
  // Has the weight and time of the 07:00 check-in, so that one counts as the weighing and the 80
  // kg stays a typed weight.
  person.weighings = [{ id: store.newId(), weight: 80.5, mac, bodyData, measureTime: '2026-03-12 07:00:00' }]
}

/** Opens the page once the basic information has reached the device. */
async function start(profile: Person['profile'], fill = addWeights) {
  const app = await startApp('/pages/index/index', {
    clock,
    person(store) {
      const person = createPerson(store, '13900000001', profile)
      fill(store, person)
      return person
    },
  })
  await app.pass(3000)
  await app.restart(page)
  return app
}

/**
 * Without the separators, one expected string can span neighbouring elements.
 */
const screen = () => readScreen().replaceAll(' | ', ' ')

it('judges the newest weight by the height and age of the basic information', async () => {
  const app = await start({ height: 170, gender: '男', birthday: '1986-01-01' })
  await app.see('约22周')
  // The change is 80 - 80.5. The three weights that follow belong to BMI 18.5, 24 and 28 at 1.70
  // m, for example 18.5 × 2.89 = 53.5.
  expect(screen()).toContain('80.00 kg 03-12 19:00 手动上传 较上次 ↓0.5kg 53.5kg 69.4kg 80.9kg')
  // 80 / 1.7² = 27.68, shown with one decimal.
  expect(screen()).toContain('BMI: 27.7 超重 体重略高于正常范围')
  expect(screen()).toContain('体脂率估算 26.2 % 过高')
})

it('gives no verdict without a height', async () => {
  const app = await start({})
  await app.see('查看报告')
  expect(screen()).toContain('按170cm计算 健康建议 BMI: -- -- 体重趋势变化')
  expect(screen()).not.toContain('深度分析')
})

it('shows the body composition only with the weight that was measured with it', async () => {
  const app = await start({ height: 170 })
  await app.see('智能秤')
  expect(screen()).toContain(`80.50 kg 查看报告 › 体脂率 ${Number(bodyData.fatRate).toFixed(1)} %`)
  expect(screen()).toContain('80.00 kg 查看报告 › 体脂率 -- %')
  await app.tap('80.50')
  await app.see('身体得分')
  await app.tap('完成')
  await app.tap('测量时间：2026-03-12 19:00')
  await app.see('连接智能秤，查看完整身体成分')
})

it('falls back on the weight of the basic information', async () => {
  // Nothing is checked in here, so the page has a single record, made from the profile, and
  // compares it with itself.
  const app = await start({ height: 160, weight: 60 }, () => undefined)
  await app.see('查看报告')
  expect(screen()).toContain('60.00 kg 03-12 手动上传 较上次 → 0kg')
})

function answerCamera(answer: 'photo' | 'cancel') {
  const files = [new File(['me'], 'me.jpg', { type: 'image/jpeg' })]
  // Picking an image ends in a click on a file input, which opens no chooser in a test. The mock
  // answers at once with the event a browser would send.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    // `files` is an accessor of the prototype, so the list is defined on the input itself.
    if (answer === 'photo') Object.defineProperty(this, 'files', { value: files })
    this.dispatchEvent(new Event(answer === 'photo' ? 'change' : 'cancel'))
  })
}

it('keeps the latest photo of a side over a restart, and frees the one before', async () => {
  const app = await startApp(page, { person: newcomer })
  const takeSidePhoto = async () => (await app.see('侧面照')).closest('button')?.click()
  answerCamera('photo')
  for (let photo = 0; photo < 2; photo++) {
    await takeSidePhoto()
    await app.see('拍照成功')
    // Without this wait, the second round could take the first round's message for its own.
    await app.gone('拍照成功')
  }
  answerCamera('cancel')
  await takeSidePhoto()
  await app.see('未获得相机权限')

  await app.restart(page)
  await app.until(() => findControl('侧面照')?.querySelector('img'), 'The photo did not appear')
  const files = await (await import('@/kit/files')).savedFiles()
  // Two photos were taken, so a single file left shows that the first one was removed.
  expect(files).toHaveLength(1)
  expect(await app.stored(`body_photos_${app.person.openid}`)).toEqual({ front: '', side: files[0]?.address })
})
