/*
 * Enters readings on the blood pressure form and follows them to the success page, the hub and the
 * request sent. `enter` opens the form and types the two values without saving, so a test can
 * change them or add circumstances first. The advice expected depends on the values, on symptoms
 * and on what the person says about the measuring.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

async function enter(systolic: string, diastolic: string) {
  const app = await startApp('/pages/health-checkin/blood-pressure/add', { person: newcomer })
  await app.type('收缩压', systolic)
  await app.type('舒张压', diastolic)
  return app
}

/**
 * Undefined when no row is marked, as with a low pressure.
 */
const markedRow = () => document.querySelector('dl [aria-current]')?.textContent

// A half-typed 6 must not warn yet. Saving 100/55 leads straight to the points, with no dialog in
// between.
it('warns of a low pressure on the form, the success page and the hub, without asking for a circumstance', async () => {
  const tip = '血压偏低，请休息后复测；如有头晕、乏力请及时就医'
  const app = await enter('100', '6')
  expect(readScreen()).not.toContain(tip)
  await app.type('舒张压', '60')
  expect(markedRow()).toContain('正常：')
  await app.type('舒张压', '55')
  await app.see(tip)
  expect(markedRow()).toBeUndefined()

  await app.tap('保存并分析')
  await app.see('+1积分')
  expect(readScreen()).toContain(`${tip} | 100/55 | mmHg | 偏低`)
  expect(readScreen()).not.toContain('偏高')

  await app.restart('/pages/health-checkin/health-checkin')
  await app.see('最新血压')
  expect(readScreen()).toContain('100/55 | mmHg | 偏低')
})

// The symptom is added after smoking and must take over the advice, before and after saving.
it('does not blame smoking for a raised pressure with a symptom', async () => {
  const line = '您有胸闷气短症状，建议立即休息，如症状不缓解请及时就医'
  const app = await enter('158', '98')
  await app.tap('吸烟')
  await app.gone('建议就医确认是否需要服药')
  await app.tap('胸闷气短')
  await app.see(line)
  expect(markedRow()).toContain('高血压：')
  await app.tap('保存并分析')
  await app.see('+1积分')
  expect(readScreen()).toContain(`${line} | 158/98 | mmHg | 1级高血压（轻度）`)
})

// Exercise as a circumstance must not soften the advice at 210/125. The hash holds the success
// page's address, so the restart reloads that very page.
it('leads the dialog and the success page with emergency advice, also after a reload', async () => {
  const advice = '🚨 血压严重升高，请立即就医！ | 如果出现头痛、胸闷、视物模糊，立即拨打120'
  const app = await enter('210', '125')
  await app.tap('保存并分析')
  await app.see('血压异常，请选择')
  await app.tap('运动')
  await app.tap('保存并分析')
  await app.see('我知道了')
  expect(readScreen()).toContain(`⚠️ 血压偏高提醒 | ${advice}`)
  expect(readScreen()).not.toContain('血压异常，请选择')
  await app.tap('我知道了')
  await app.see('+1积分')

  await app.restart(location.hash.slice(1))
  await app.see('+1积分')
  expect(readScreen()).toContain(`${advice} | 210/125`)
  expect(readScreen()).not.toContain('太棒了')
})

it('refuses swapped values and an impossible pulse', async () => {
  const app = await enter('75', '115')
  await app.tap('保存并分析')
  await app.see('收缩压应大于舒张压，请确认')
  await app.type('收缩压', '115')
  await app.type('舒张压', '75')
  for (const pulse of ['720', '0', 'abc']) {
    await app.type('脉搏', pulse)
    await app.tap('保存并分析')
    await app.see('请输入有效的脉搏')
    // Waiting for the message to vanish makes sure the next pulse raises its own.
    await app.gone('请输入有效的脉搏')
  }
  await app.type('脉搏', '72')
  await app.tap('保存并分析')
  await app.see('+1积分')
  // The array must match in length too, so the refused attempts sent nothing.
  expect(app.sentTo('/checkin/blood-pressure/add')).toMatchObject([{ systolic: 115, heart_rate: 72 }])
})
