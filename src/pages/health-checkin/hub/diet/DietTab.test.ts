/*
 * Tests the diet tab of the hub in the running app: the sums of the day, and meal photos from the
 * picker to the display after a restart. A browser's file picker can't be operated from a test, so
 * answerPicker replaces the click on file inputs and must be called before the photo button is
 * tapped.
 */
import { expect, it, vi } from 'vitest'
import { newcomer } from '../../../../../server/people'
import { startApp } from '../../../../../tests/app'

const clock = '2026-03-12 12:30'
const hub = '/pages/health-checkin/health-checkin?tab=diet'

/** Picks a photo in the picker, or cancels it. */
function answerPicker(answer: 'photo' | 'cancel') {
  const files = [new File(['noodles'], 'noodles.jpg', { type: 'image/jpeg' })]
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    // An own property hides the input's files, which a script can't fill with a plain array.
    if (answer === 'photo') Object.defineProperty(this, 'files', { value: files })
    this.dispatchEvent(new Event(answer === 'photo' ? 'change' : 'cancel'))
  })
}

// Today has 300 + 90 = 390 kilocalories, the 90 being a text. Only breakfast counts as a record:
// the first entry names no meal, and lunch is empty.
it('counts today’s meals from every source', async () => {
  const app = await startApp(hub, { person: newcomer, clock })
  await app.store(`health_checkin_${await app.stored('_sec_openid')}_diet`, [
    { date: '2026-03-12', time: '2026-03-12T04:00:00.000Z', totalCalorie: 300 },
    {
      id: 'diet_2026-03-12',
      date: '2026-03-12',
      meals: { breakfast: [{ name: '豆浆', totalCalorie: '90' }], lunch: [] },
    },
    { id: 'diet_2026-03-11', date: '2026-03-11', meals: {}, totalCalorie: 1500 },
  ])
  await app.tap('血压')
  await app.tap('饮食')
  await app.see('390')
  await app.see('已记录1次')
  await app.see('1500')
  await app.see('豆浆')
})

it('keeps the photo of a meal, once, and shows it again after a restart', async () => {
  const app = await startApp(hub, { person: newcomer, clock })
  answerPicker('photo')
  await app.tap('📷 拍照记饮食')
  await app.tap('☀️ 午餐')
  await app.type('备注', '牛肉面😋')
  const save = (await app.see('保存')) as HTMLElement
  // Two clicks with no wait between them, so the second comes before the first save can finish.
  // Only one request may result.
  save.click()
  save.click()
  await app.see('记录成功')
  await app.see('牛肉面😋')
  await app.see('已记录')
  expect(app.sentTo('/checkin/diet/add')).toMatchObject([{ meal_type: 'lunch', total_calorie: 0, meal_count: 1 }])
  await app.restart(hub)
  const photo = await app.see('查看照片')
  await app.until(() => photo.querySelector('img')?.src.startsWith('blob:'), 'The photo did not appear')
})

it('says when no photo was chosen', async () => {
  const app = await startApp(hub, { person: newcomer, clock })
  answerPicker('cancel')
  await app.tap('📷 拍照记饮食')
  await app.see('取消选择')
})
