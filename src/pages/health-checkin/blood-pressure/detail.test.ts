/*
 * Follows the blood pressure detail page, its measuring plan and the page of abnormal readings in
 * a started app. `start` saves readings on the server for a new person and opens the detail page
 * at a fixed clock, so periods and the time picker give fixed results. The plan is checked in the
 * device's store as well as on screen, since a message alone doesn't show what was kept.
 */
import { describe, expect, it, onTestFinished, vi } from 'vitest'
import { newcomer } from '../../../../server/people'
import type { Store } from '../../../../server/store'
import { addCheckin } from '../../../../server/subjects/checkins'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

const folder = '/pages/health-checkin/blood-pressure'
const clock = '2026-03-12 16:00'

/** The detail page of somebody whose readings, such as "03-12 128/82", are on the server. */
function start(readings: string[] = []) {
  const person = (store: Store) => {
    const owner = newcomer(store)
    for (const reading of readings) {
      // "03-12 80/62" splits at the space and the slash into the day, 80 and 62.
      const [day, systolic, diastolic] = reading.split(/[ /]/)
      const values = { systolic: Number(systolic), diastolic: Number(diastolic) }
      addCheckin(store, owner, 'blood-pressure', { ...values, measure_time: `2026-${day} 07:30:00` })
    }
    return owner
  }
  return startApp(`${folder}/detail`, { person, clock })
}

describe('the detail page', () => {
  // 80/62 is labelled 偏低 yet not counted as 低血压; the month tab's one low reading is 85/55 of
  // 03-02. The changes on the day tab are 80 - 150 and 62 - 95.
  it('calls 80/62 low, counts by period and lists the three newest readings', async () => {
    const app = await start(['03-12 80/62', '03-11 150/95', '03-10 125/82', '03-02 85/55'])
    await app.see('测量时间：2026-03-10 07:30')
    await app.see('2026-03-12 80/62 偏低')
    expect(readScreen()).toContain('80/62 | mmHg | 2026-03-12 07:30 | 偏低')
    expect(readScreen()).toContain('正常 | 2 | 次 | 高血压 | 1 | 次 | 低血压 | 0 | 次')
    expect(readScreen()).toContain('125/82 | mmHg | 正常值')
    expect(readScreen()).not.toMatch(/删除|测量时间：2026-03-02/)

    await app.tap('日')
    expect(readScreen()).toContain('对比变化 | -70 | mmHg | -33 | mmHg')
    await app.tap('月')
    expect(readScreen()).toContain('低血压 | 1 | 次')
  })

  it('does not say that there are no readings when they could not be loaded', async () => {
    const app = await startApp('', { clock })
    // The failure has to be in place before the page opens, so that the readings can't load the
    // first time.
    app.fail('/', 'away')
    await app.signIn(newcomer(app.backEnd.store))
    await app.restart(`${folder}/detail`)
    await app.see('重新加载')
    expect(readScreen()).not.toMatch(/暂无|血压情况/)

    app.fail('/')
    await app.tap('重新加载')
    await app.see('暂无记录')
    await app.see('暂无数据')
  })
})

describe('the measuring plan', () => {
  type App = Awaited<ReturnType<typeof start>>
  const storedPlan = (app: App) => app.stored(`bp_measure_plan_${app.person.openid}`)

  /** The picker opens at the time of the clock. */
  async function pickTime(app: App) {
    await app.tap('血压测量时间')
    await app.tap('确定')
    await app.gone('确定')
  }

  // Removing the only time makes the second save fail as well, so nothing is stored. The stored
  // days keep the order of tapping, while the page lists them by weekday.
  it('needs a day and a time, and is then shown on the detail page', async () => {
    const app = await start()
    await app.tap('测量计划')
    await app.tap('保存')
    await app.see('请选择测量日期')
    await app.tap('周三')
    await app.tap('周一')
    await pickTime(app)
    await app.tap('删除16:00')
    await app.tap('保存')
    expect(await storedPlan(app)).toBeUndefined()

    await pickTime(app)
    await app.tap('开启提醒')
    await app.tap('保存')
    await app.see('已设置')
    expect(readScreen()).toMatch(/周一 \| 已设置 \| 周二 \| 未设置 \| 周三 \| 已设置.*测量时间 \| 16:00/)
    expect(await storedPlan(app)).toMatchObject({
      selectedDays: ['周三', '周一'],
      timeList: ['16:00'],
      remindEnabled: true,
    })
  })

  it('keeps the choices when the device is full', async () => {
    const app = await start()
    await app.store(`bp_measure_plan_${app.person.openid}`, { selectedDays: ['周日'], timeList: ['20:00'] })
    await app.tap('测量计划')
    await pickTime(app)
    // Registered before the spies, so they are undone even if an expectation fails.
    onTestFinished(() => void vi.restoreAllMocks())
    vi.spyOn(console, 'warn').mockReturnValue()
    // Only `put` fails, so the earlier plan can still be read back and must be unchanged.
    const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError')
    })
    await app.tap('保存')
    await app.see('保存失败')
    await app.pass(2000)
    expect(await storedPlan(app)).toMatchObject({ timeList: ['20:00'] })

    // The second save gets no new input: the picked 16:00 must have stayed on the form.
    put.mockRestore()
    await app.tap('保存')
    await app.see('保存成功')
    expect(await storedPlan(app)).toMatchObject({ selectedDays: ['周日'], timeList: ['16:00', '20:00'] })
  })
})

// Six high readings run from 151 to 156, so the list and chart stop at 152 while the heading says
// 6. Without a type the page shows the low side.
it('lists and draws the five newest abnormal readings of one side, and counts them all', async () => {
  const high = [1, 2, 3, 4, 5, 6].map(day => `03-0${day} 15${day}/80`)
  const app = await start([...high, '03-07 88/65', '03-08 85/55'])
  await app.pass(1000)
  await app.restart(`${folder}/abnormal-detail?type=high`)
  await app.see('高血压（共6次）')
  expect(readScreen()).toMatch(/1 \| 156\/80.*5 \| 152\/80 \| 2026-03-02 07:30 \| 异常统计图/)
  expect(readScreen()).toContain('3-2 | 3-3 | 3-4 | 3-5 | 3-6 | 152')

  await app.restart(`${folder}/abnormal-detail`)
  await app.see('低血压（共1次）')
})
