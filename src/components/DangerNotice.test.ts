/*
 * Drives the app to check the notice about a dangerous blood pressure. Readings are entered
 * through the check-in form, then the app restarts on the page in question and the screen's text
 * is compared. The notice has to follow the latest reading.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../server/people'
import { startApp } from '../../tests/app'
import { readScreen } from '../../tests/screen'

const home = '/pages/index/index'
const clock = '2026-03-12 08:00'
const notice = '血压 182/112 mmHg | 3级高血压 | 测量时间：2026-03-12'

async function recordPressure(app: Awaited<ReturnType<typeof startApp>>, systolic: string, diastolic: string) {
  await app.restart('/pages/health-checkin/blood-pressure/add')
  await app.type('收缩压', systolic)
  await app.type('舒张压', diastolic)
  await app.tap('服药前')
  // Counts the uploads before saving and waits for one more. Waiting for just any upload would end
  // at once on the second reading of a test.
  const uploads = app.sentTo('/checkin/blood-pressure/add').length
  await app.tap('保存并分析')
  await app.until(() => app.sentTo('/checkin/blood-pressure/add').length > uploads, 'The reading was not uploaded')
}

it('replaces the all-clear on the home tab until a later reading is not dangerous', async () => {
  const app = await startApp(home, { person: newcomer, clock })
  await app.see('核心功能')
  // 60 kg at 1.70 m is an index of 20.8, so the weight gives no cause for concern and only the
  // pressure decides whether the all-clear appears.
  await app.store(`health_record_${app.person.openid}`, {
    basicInfo: { gender: '男', age: 30, height: 170, weight: 60 },
  })
  await recordPressure(app, '182', '112')
  await app.restart(home)
  await app.see('健康解读')
  expect(readScreen()).toContain(`${notice} | 你的体重在健康范围内`)
  expect(readScreen()).not.toContain('继续保持当前的健康生活方式')

  await recordPressure(app, '118', '76')
  await app.restart(home)
  await app.see('你的各项指标都在健康范围内')
  await app.see('继续保持当前的健康生活方式！')
  expect(readScreen()).not.toContain('3级高血压')
})

it('shows a reading from another device on the home tab without a weight, and in the health profile', async () => {
  const first = await startApp(home, { person: newcomer, clock })
  await recordPressure(first, '182', '112')

  // Takes over the person and the back end of the first app, which is why the reading had to be
  // uploaded before.
  const app = await startApp(home, { person: () => first.person, clock, backEnd: first.backEnd })
  await app.see('健康解读')
  expect(readScreen()).toContain(`${notice} | 填写身高体重后`)
  await app.restart('/pages/health-checkin/health-checkin')
  await app.tap('我的健康画像')
  await app.see('健康评分')
  expect(readScreen()).toContain(`${notice} | 健康评分 | 100`)
})
