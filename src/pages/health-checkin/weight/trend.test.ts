/*
 * Checks the trend page in the running app: that one load serves every metric and time window, and
 * that a failed load isn't reported as missing data.
 */
import { expect, it } from 'vitest'
import { newcomer, zhouMin } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { findText, readScreen } from '../../../../tests/screen'
import { weightTrendMetrics } from './trend/metrics'

const page = '/pages/health-checkin/weight/trend'
const clock = '2026-03-12 08:00'

it('draws every metric of the scale, and switches without another request', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.see('体重趋势；03-11 07:00 62.60kg；03-12 07:00 62.50kg')
  await app.see('-0.10')
  await app.pass(5000)
  // Counted only after the page has settled, so late requests of the first load don't blur the
  // comparison below.
  const requests = app.sent.length

  await app.tap('年')
  for (const { name } of weightTrendMetrics) {
    await app.tap('全部类型')
    await app.tap(name)
    await app.see(`最高${name}`)
    expect(readScreen()).not.toMatch(/--|暂无数据|全部类型/)
  }
  expect(app.sent).toHaveLength(requests)
})

it('says "no data" only once that is known', async () => {
  const app = await startApp('', { person: newcomer, clock })
  // Fails every request before the page opens, so it never gets an answer to show.
  app.fail('/', 'error')
  await app.restart(page)
  await app.see('网络异常')
  expect(findText('暂无数据')).toBeUndefined()

  app.fail('/')
  await app.tap('重新加载')
  await app.see('暂无数据')
})
