/*
 * Checks the list of weights and its deletions, both on the screen and in the server's store.
 * `start` sets up one weighing, which has a check-in of its own, and one older typed weight, then
 * waits until the list counts two. Each test begins from that state.
 */
import { expect, it } from 'vitest'
import { createPerson } from '../../../../server/accounts'
import { addCheckin } from '../../../../server/subjects/checkins'
import { bodyDataOf } from '../../../../server/subjects/scale/bodyData'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

const page = '/pages/health-checkin/weight/list'
/**
 * The fat and muscle figures are set by hand, so the expected row text doesn't depend on how
 * `bodyDataOf` computes them.
 */
const bodyData = { ...bodyDataOf({ weight: 68.5, height: 170, age: 40, sex: 1 }), fatRate: 21.4, muscleKg: 50.25 }

/** A weighing of yesterday, and a weight of January that was typed a day later. */
async function start() {
  const app = await startApp(page, {
    clock: '2026-03-12 08:00',
    person(store) {
      const person = createPerson(store, '13900000001')
      // Measured on one day and uploaded on the next, so the row has to show both times.
      addCheckin(store, person, 'weight', { weight: 70, measure_date: '2026-01-10' }, new Date('2026-01-11 09:30'))
      addCheckin(store, person, 'weight', { weight: 68.5 }, new Date('2026-03-11 07:00'))
      const mac = 'C8:B2:1E:5A:07:3D'
      // Repeats the weight and time of the check-in above; the two must appear as one row, which
      // is why the list counts 2 and not 3.
      person.weighings = [{ id: store.newId(), weight: 68.5, mac, bodyData, measureTime: '2026-03-11 07:00:00' }]
      return person
    },
  })
  await app.see('共2条')
  return app
}

const rows = () => [...document.querySelectorAll('li')].map(row => readScreen(row).replaceAll(' | ', ''))
/**
 * Finds the first button with that name in document order. If there is none, nothing is clicked,
 * and the next `see` has to notice.
 */
const tapInFirstRow = (name: string) =>
  [...document.querySelectorAll<HTMLElement>('li button')].find(button => button.textContent.includes(name))?.click()

it('lists a weighing once, with its body composition, and opens its report', async () => {
  const app = await start()
  expect(rows()).toEqual([
    expect.stringContaining('序号：1智能秤体重：68.50kg体脂：21.4%肌肉：50.25kgBMI：23.7测量时间：2026-03-11 07:00'),
    expect.stringContaining('序号：2用户上传体重：70.00kgBMI：--测量时间：2026-01-10上传时间：2026-01-11 09:30'),
  ])
  tapInFirstRow('查看详情')
  await app.see('身体得分')
  await app.see('21.4')
})

it('deletes a weighing with its check-in, but keeps it while the server fails', async () => {
  const app = await start()
  app.fail('/scale/record', 'error')
  tapInFirstRow('删除')
  await app.see('确定删除这条体重记录吗？')
  await app.tap('删除')
  await app.see('删除未生效')
  // The row may go only after the server has confirmed.
  expect(rows()).toHaveLength(2)

  // Without a second argument, the failure is lifted and the same steps can succeed.
  app.fail('/scale/record')
  tapInFirstRow('删除')
  await app.see('确定删除这条体重记录吗？')
  await app.tap('删除')
  await app.see('已删除')
  await app.see('共1条')
  // One tap has to remove both the weighing and its check-in; otherwise the check-in would remain
  // as a typed weight.
  expect(app.person.weighings).toEqual([])
  expect(app.person.vitals.weight).toMatchObject([{ weight: 70 }])
})

it('deletes all weights', async () => {
  const app = await start()
  await app.tap('管理')
  await app.tap('删除所有记录')
  await app.tap('全部删除')
  await app.see('暂无体重记录')
  expect([app.person.weighings, app.person.vitals.weight]).toEqual([[], []])
})
