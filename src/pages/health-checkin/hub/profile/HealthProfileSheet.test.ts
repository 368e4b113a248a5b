/*
 * Tests the health picture at two levels. The first cases turn records into profiles and compare
 * score and words directly; the others open the sheet in the running app to check unknown values,
 * goals and the back key.
 */
import { expect, it } from 'vitest'
import { profileOf } from '@/health/profile/profile'
import type { HealthRecord } from '@/utils/healthRecord'
import { newcomer, zhouMin } from '../../../../../server/people'
import { startApp } from '../../../../../tests/app'
import { describeHealth } from './healthPicture'

const hub = '/pages/health-checkin/health-checkin?tab=sport'
const stool = (shapeId: number) => ({ poop: { id: 1, date: '2026-03-12', createTime: 1, shapeId } })

/**
 * At 160 cm, 45, 65 and 80 kg give a BMI of about 17.6, 25.4 and 31.3. Being underweight and
 * having diarrhoea are named but cost no points, so the second case still scores 100. An empty
 * record scores 100 and names nothing.
 */
const scores: [HealthRecord, score: number, levels: string][] = [
  [{}, 100, ''],
  [{ basicInfo: { height: 160, weight: 45 }, checkinData: stool(7) }, 100, '体重偏瘦 腹泻'],
  [{ basicInfo: { height: 160, weight: 65 }, checkinData: stool(1) }, 87, '体重超重 便秘'],
  [
    { basicInfo: { height: 160, weight: 80 }, hasHypertension: true, hasDiabetes: true, hasHyperlipidemia: true },
    45,
    '体重肥胖 高血压 糖尿病 高血脂',
  ],
]

it.each(scores)('scores %j with %d', (record, score, levels) => {
  const { healthScore, levels: shown } = describeHealth(profileOf(record))
  expect([healthScore, shown.map(({ text }) => text).join(' ')]).toEqual([score, levels])
})

// 1.6 is taken as metres and shown as 160 cm, and 60 / 1.6² gives 23.4. The exercise level appears
// without an age because it is the low one.
it('shows the known values without an age, also for a height in metres', () => {
  const { tags, habits } = describeHealth(profileOf({ basicInfo: { height: 1.6, weight: 60 }, hasHypertension: true }))
  expect(tags).toEqual(['160 cm', '60 kg', 'BMI 23.4'])
  expect(habits.map(({ value }) => value)).toEqual(['较低', '低盐'])
})

// Waits for the score first; before the sheet is open, the unknown values would be absent anyway.
it('leaves out what it does not know', async () => {
  const app = await startApp(hub, { person: newcomer })
  await app.tap('我的健康画像')
  await app.see('健康评分')
  for (const unknown of ['健康年龄', '--', '待评估', 'BMI', '适宜运动强度']) await app.gone(unknown)
})

/**
 * Accepted texts are cut to a whole number, so 7.5 is kept as 7. Zero, a negative number and a
 * text without digits are refused, and the goal stays at 5.
 */
const goals: [choice: string, field: string, typed: string, message: string, kept: object][] = [
  ['设置饮水目标', '请输入目标ml数', '2500ml', '目标设置成功', { dailyWater: 2500 }],
  ['设置步数目标', '请输入目标步数', '10,000', '目标设置成功', { dailySteps: 10000 }],
  ['设置睡眠目标', '请输入目标小时数', '7.5', '目标设置成功', { dailySleep: 7 }],
  ['设置运动目标', '请输入目标天数', '0', '请输入正确的数值', { weeklyExercise: 5 }],
  ['设置运动目标', '请输入目标天数', '-5', '请输入正确的数值', { weeklyExercise: 5 }],
  ['设置运动目标', '请输入目标天数', '每天', '请输入正确的数值', { weeklyExercise: 5 }],
]

it.each(goals)('%s (%s): %s', async (choice, field, typed, message, kept) => {
  const app = await startApp(hub, { person: newcomer })
  await app.tap('我的健康画像')
  await app.tap('设置目标')
  await app.tap(choice)
  await app.type(field, typed)
  await app.tap('保存')
  await app.see(message)
  const { getHealthGoals } = await import('@/utils/healthRecord')
  expect(getHealthGoals()).toMatchObject(kept)
  // The sheet must show the goal that was kept, after a refusal too.
  await app.see(String(Object.values(kept)[0]))
})

// The first step back closes only the question, the second the sheet, and the hub stays open.
// Agreeing to the question opens the assistant and must also take the sheet away.
it('leads to a health manager, and the back key closes one layer at a time', async () => {
  const app = await startApp(hub, { person: zhouMin })
  await app.tap('我的健康画像')
  await app.tap('联系健康管理师')
  await app.see('是否需要联系专业健康管理师为您提供一对一健康咨询服务？')
  history.back()
  await app.gone('是否需要联系专业健康管理师')
  await app.see('健康评分')
  history.back()
  await app.gone('健康评分')
  await app.see('运动记录')
  await app.tap('我的健康画像')
  await app.tap('联系健康管理师')
  await app.tap('立即咨询')
  await app.until(
    () => location.hash.startsWith('#/pages/more/hemiao/hemiao?from=checkin'),
    'The assistant did not open',
  )
  await app.gone('健康评分')
})
