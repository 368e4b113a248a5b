/*
 * Opens the success page by its address alone and compares the texts on the screen, which
 * `readScreen` joins with " | ". That makes the order of the texts part of what is checked, as
 * well as their wording.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'
import { successAddress } from './query'

// "150" has no slash, so the diastolic value is missing, and points of "x" count as 0. The type
// "constructor" must fall to the general kind, which the lookup in a Map ensures.
it.each([
  [{}, '--/-- | mmHg | 正常 | 收缩压 | -- mmHg | 舒张压 | -- mmHg | 测量时间 | 2026-03-12 08:00:00 | 测量备注 | 无'],
  [
    { value: '150', points: 'x', date: '昨天' },
    '150 mmHg | 舒张压 | -- mmHg | 测量时间 | 昨天 | 测量备注 | 无 | 太棒了！恭喜您获得 | 🪙 +0积分',
  ],
  [{ type: 'constructor', value: '7', unit: 'kg' }, '数值 | 7 kg | 测量时间'],
])('fills in defaults for the query %j', async (query, shown) => {
  const app = await startApp(successAddress(query), { person: newcomer, clock: '2026-03-12 08:00' })
  await app.see('查看健康数据')
  expect(readScreen()).toContain(shown)
})

it('recommends a health manager after a dangerous reading, until that is declined for the kind', async () => {
  const app = await startApp(successAddress({ levelType: 'warning' }), { person: newcomer })
  await app.see('查看健康数据')
  await app.gone('专业健康管理师推荐')

  // Without a type the reading counts as blood pressure. The refusal below has to outlast the next
  // restart.
  await app.restart(successAddress({ levelType: 'danger' }))
  await app.see('您的血压偏高明显')
  await app.tap('暂不需要')
  await app.gone('专业健康管理师推荐')
  await app.restart(successAddress({ levelType: 'danger' }))
  await app.see('查看健康数据')
  await app.gone('专业健康管理师推荐')

  // Declining for blood pressure doesn't silence blood sugar. The 低 in the status selects the
  // advice for low sugar.
  await app.restart(successAddress({ type: 'blood-sugar', levelType: 'danger', status: '低血糖' }))
  await app.see('您本次为低血糖')
})

it.each([
  ['2.8', '⚠️ 低血糖，请立即补充糖分！'],
  ['12', '⚠️ 餐后血糖偏高，建议就医检查'],
  ['16.7', '⚠️ 血糖过高，请立即就医'],
])('begins with the warning for a sugar of %s, and does not praise', async (value, warning) => {
  const address = successAddress({ type: 'blood-sugar', value, period: '餐后', levelType: 'danger', points: '2' })
  const app = await startApp(address, { person: newcomer })
  await app.see('+2积分')
  // The warning must stand directly before the figure.
  expect(readScreen()).toContain(`${warning} | ${value}`)
  expect(readScreen()).not.toContain('太棒了')
})

it('names the main lipid figure and marks the values outside their range', async () => {
  const values = { tc: '4.5', tg: '5.6', hdl: '0.9', ldl: '3', unit: 'mmol/L' }
  const app = await startApp(successAddress({ type: 'blood-lipid', ...values, status: '血脂升高' }), {
    person: newcomer,
  })
  await app.see('查看健康数据')
  // 4.5 and 3 are within range and get no label, so the next name follows at once.
  expect(readScreen()).toContain(
    '总胆固醇 | 4.5 | mmol/L | 血脂升高 | 总胆固醇 | 4.5 mmol/L | 甘油三酯 | 5.6 mmol/L | 升高 | ' +
      '高密度脂蛋白 | 0.9 mmol/L | 偏低 | 低密度脂蛋白 | 3 mmol/L | 测量时间',
  )
})
