import { expect, it } from 'vitest'
import { newcomer } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'
import { successAddress } from './query'

it.each([
  [{}, '--/-- | mmHg | 正常 | 收缩压 | -- mmHg | 舒张压 | -- mmHg | 测量时间 | 2026-03-12 08:00:00 | 测量备注 | 无'],
  [
    { value: '150', points: 'x', date: '昨天' },
    '150 mmHg | 舒张压 | -- mmHg | 测量时间 | 昨天 | 测量备注 | 无 | 太棒了！恭喜您获得 | 🪙 +0积分',
  ],
  [{ type: 'constructor', value: '7', unit: 'kg' }, '数值 | 7 kg | 测量时间'],
])('makes do with the query %j', async (query, shown) => {
  const app = await startApp(successAddress(query), { person: newcomer, clock: '2026-03-12 08:00' })
  await app.see('查看健康数据')
  expect(readScreen()).toContain(shown)
})

it('recommends a health manager after a dangerous reading, until that is declined for the kind', async () => {
  const app = await startApp(successAddress({ levelType: 'warning' }), { person: newcomer })
  await app.see('查看健康数据')
  await app.gone('专业健康管理师推荐')

  await app.restart(successAddress({ levelType: 'danger' }))
  await app.see('您的血压偏高明显')
  await app.tap('暂不需要')
  await app.gone('专业健康管理师推荐')
  await app.restart(successAddress({ levelType: 'danger' }))
  await app.see('查看健康数据')
  await app.gone('专业健康管理师推荐')

  await app.restart(successAddress({ type: 'blood-sugar', levelType: 'danger', status: '低血糖' }))
  await app.see('您本次为低血糖')
})
