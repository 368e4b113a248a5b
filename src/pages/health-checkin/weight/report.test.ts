/*
 * Opens the weight report with values in the page's query and checks the verdicts it shows. Every
 * test starts on the index page, because storage has to be filled before the report opens and
 * reads it.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

const page = '/pages/health-checkin/weight/report'
const start = () => startApp('/pages/index/index', { person: newcomer, clock: '2026-03-12 08:00' })

it('shows the body data that were handed over, and only once', async () => {
  const app = await start()
  // The fat rate is a text here, as `bodyData` may hold either form, and still has to appear as
  // 22.4%.
  await app.store('temp_scale_body_data', { fatRate: '22.40', visceralFat: 12, bodyScore: 76 })
  await app.restart(`${page}?weight=62.5&bmi=22.96`)
  await app.see('体重标准，继续保持；内脏脂肪偏高')
  expect(readScreen()).toContain('62.50 | KG | 身体得分 | 76 | 分 | 您的当前 | BMI | 23.0 | 标准')
  expect(readScreen()).not.toContain('去称重')
  const tab = [...document.querySelectorAll<HTMLElement>('[role=tab]')].find(tab => tab.textContent.includes('体脂率'))
  tab?.click()
  await app.see('22.4%')
  expect(readScreen()).toContain('体脂率 | 22.4% | 偏高')

  // The same address again: the first opening has used up the body data, so the hint to connect a
  // scale takes their place.
  await app.restart(`${page}?weight=62.5&bmi=22.96`)
  await app.see('体重标准，继续保持；连接智能秤可查看体脂率、肌肉率等完整身体成分指标')
  await app.see('去称重')
  expect(readScreen()).not.toContain('22.4')
})

it('gives no verdict without a height', async () => {
  const app = await start()
  await app.restart(`${page}?weight=62.5&bmi=`)
  await app.see('62.50')
  expect(readScreen()).toContain('您的当前 | BMI | -- | 18.5')
  expect(readScreen()).not.toMatch(/体重标准|体重偏轻|参考范围|\| 正常/)
})

// For 62 on 03-12, both weights of that day are skipped, then the equal 62 of 03-11, which leaves
// 63.4 and gives -1.40. Without a date, the clock's day counts. Nothing is older than 03-01, so
// the last case shows no change.
it.each([
  ['weight=62&date=2026-03-12', '较上次 -1.40kg'],
  ['weight=62', '较上次 -1.40kg'],
  ['weight=63.4&date=2026-03-10', '较上次 +0.40kg'],
  ['weight=63&date=2026-03-01', undefined],
])('compares %s with the last other weight of an earlier day', async (query, change) => {
  const app = await start()
  await app.store(`health_checkin_${app.person.openid}_weight`, [
    { id: 5, date: '2026-03-12', weight: 61 },
    { id: 4, date: '2026-03-12', weight: 62 },
    { id: 3, date: '2026-03-11', weight: 62 },
    { id: 2, date: '2026-03-10', weight: 63.4 },
    { id: 1, date: '2026-03-01', weight: 63 },
  ])
  await app.restart(`${page}?${query}`)
  await app.see('您的当前')
  expect(/较上次 \S+/.exec(readScreen())?.[0]).toBe(change)
})
