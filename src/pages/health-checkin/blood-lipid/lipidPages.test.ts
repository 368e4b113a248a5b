/*
 * Drives the lipid detail and comparison pages in a started app and reads the results from the
 * screen. `openDetail` saves its tests through the server code, while `openCompare` puts them into
 * the device's store, so the pages are reached with data from two sources. `card` limits a check
 * to one titled card, as the same words can appear in several. The fixed clock keeps the dates
 * stable.
 */
import { describe, expect, it } from 'vitest'
import { newcomer } from '../../../../server/people'
import type { Store } from '../../../../server/store'
import { addCheckin } from '../../../../server/subjects/checkins'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

type App = Awaited<ReturnType<typeof startApp>>
type Test = [date: string, totalCholesterol?: number, triglyceride?: number, hdl?: number, ldl?: number]

const clock = '2024-06-01 16:00'
const detailPage = '/pages/health-checkin/blood-lipid/detail'

async function openDetail(tests: Test[]) {
  const person = (store: Store) => {
    const owner = newcomer(store)
    for (const [measure_date, total_cholesterol, triglyceride, hdl, ldl] of tests)
      addCheckin(store, owner, 'blood-lipid', { measure_date, total_cholesterol, triglyceride, hdl, ldl })
    return owner
  }
  const app = await startApp(detailPage, { person, clock })
  await app.see('血脂分级')
  await app.pass(1000)
  return app
}

/**
 * The key contains the person's id, which is read from the started app, so the entries go in
 * afterwards and a restart opens the page with them.
 */
async function openCompare(tests: Test[]) {
  const app = await startApp('', { person: newcomer, clock })
  const entries = tests.map(([date, totalCholesterol], id) => ({ id, date, totalCholesterol }))
  await app.store(`health_checkin_${app.person.openid}_blood-lipid`, entries)
  await app.restart('/pages/health-checkin/blood-lipid/compare')
  await app.see('结论分析')
  return app
}

/**
 * The title must match in full, or 总胆固醇 could also find 总胆固醇统计.
 */
function card(title: string): string {
  const heading = [...document.querySelectorAll('h2')].find(({ textContent }) => textContent.trim() === title)
  return readScreen(heading?.closest('.m-card') ?? expect.fail(`No card "${title}"`))
}

/** By its button, since the legend further down has the same words. */
async function openField(app: App, title: string) {
  ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes(title))?.click()
  await app.pass(0)
}

const fields = (select: string, compare: string) => `选择日期 | ${select} | VS | 对比日期 | ${compare}`
/**
 * Days run from 05-10 and cholesterol from 4, so 05-14 has 8. More than 22 would run past the end
 * of May.
 */
const daysOfMay = (count: number) =>
  Array.from({ length: count }, (_, index): Test => [`2024-05-${10 + index}`, 4 + index])

describe('the detail page', () => {
  // A 0 stands for not measured: the total cholesterol average is (4.4 + 4.8) / 2 = 4.60. The test
  // of 05-04, with HDL alone, is expected in neither the latest time, the count of 3 nor the HDL
  // chart.
  it('neither judges, charts nor counts in a value that was not measured', async () => {
    await openDetail([
      ['2024-05-01', 4.4, 1.2, 1.3, 2.5],
      ['2024-05-02', 4.8, 1.2, 1.3, 2.5],
      ['2024-05-03', 0, 1.4, 0, 2.5],
      ['2024-05-04', 0, 0, 1.1, 0],
    ])
    expect(readScreen()).toContain('测量时间：2024-05-03 |')
    expect(card('高密度脂蛋白')).toMatch(/^高密度脂蛋白 \| -- \| mmol\/L \| 05-01 \| 05-02 \| 1.3 \| 1.3$/)
    expect(card('总胆固醇统计')).toMatch(/平均值 \| 4.60.*最低值 \| 4.40.*测量次数 \| 3/)
    expect(card('个性化建议')).not.toContain('异常指标')
    expect(card('数据详情')).toContain('| -- | 1.4 | -- | 2.5')
    expect(card('结论分析')).toContain('暂时无法判断整体血脂水平')
  })

  // The two tests of 03-31 average 5.20, so 01-05 with 7 gives a fall of 1.80. The month tab goes
  // back to February, not to the picked January. The year averages 23.4 / 4 = 5.85 and has no
  // earlier year to compare with.
  it('compares with the test before, and on another tab with the period before', async () => {
    const app = await openDetail([
      ['2024-01-05', 7],
      ['2024-02-10', 6],
      ['2024-03-31', 5],
      ['2024-03-31', 5.4],
    ])
    expect(card('数据对比')).toContain(fields('2024-03-31', '2024-02-10'))
    await openField(app, '对比日期')
    expect(readScreen()).toContain('2024年 | 03-31 | 02-10 | 01-05')
    document.querySelector<HTMLElement>('[role=dialog] .m-choice > :last-child')?.click()
    await app.see('↓ 1.80')

    await app.tap('月')
    expect(card('数据对比')).toContain(fields('2024年3月', '2024年2月'))
    expect(card('数据对比')).toContain('5.20 | 偏高 | ↓ 0.80 | 6.00 | 偏高')
    await app.tap('年')
    expect(card('对比结论')).toContain('总胆固醇 | 5.85 | --')
    expect(card('结论分析')).toContain('选择的时间段没有数据')
  })

  // With a single test both sides fall on the same day, hence the caution at the end.
  it('starts empty, and shows a test that is added from it', async () => {
    const app = await openDetail([])
    expect(card('结论分析')).toContain('暂无数据，无法进行对比分析')
    await app.tap('添加数据')
    for (const [name, value] of Object.entries({
      总胆固醇: '6.5',
      甘油三酯: '1',
      高密度脂蛋白: '1.2',
      低密度脂蛋白: '3',
    }))
      await app.type(`请输入${name}`, value)
    await app.tap('确定')
    await app.tap('查看健康数据')
    await app.see('血脂明显升高，建议就医检查')
    expect(card('总胆固醇')).toContain('6.5 | mmol/L | 升高')
    await app.see('两个日期属于同一时间段')
  })

  it('tells the time of a test from another device, and the years of tests that are years apart', async () => {
    await openDetail([
      ['2023-09-20', 5],
      ['2024-06-01', 6],
    ])
    expect(readScreen()).toContain('测量时间：2024-06-01 16:00')
    expect(card('总胆固醇')).toMatch(/09-20\D*2023.*06-01\D*2024/)
  })

  // Of 05-10 to 05-20 the chart starts at 05-14, the seventh newest, and the list drops only
  // 05-10.
  it('charts seven tests, lists ten, and keeps all of them in a sheet', async () => {
    const app = await openDetail(daysOfMay(11))
    await app.see('总胆固醇趋势；05-14 8；')
    expect(card('数据详情')).not.toContain('05-10')
    await app.tap('查看全部 11 条')
    expect(document.querySelector('[role=dialog] table')).not.toBeNull()
  })
})

describe('the comparison page', () => {
  // Unlike on the detail page, the picked 04-20 outlives the change of tab: it turns into April
  // and comes back as a day.
  it('keeps the picked days on another tab, and lists ten tests of the selected period', async () => {
    const app = await openCompare([['2024-04-20', 5], ...daysOfMay(12)])
    expect(readScreen()).toContain(fields('2024-05-21', '2024-05-20'))
    await openField(app, '对比日期')
    await app.tap('04-20')
    await app.tap('月')
    expect(readScreen()).toContain(fields('2024年5月', '2024年4月'))
    expect(card('数据详情').match(/05-\d\d/g)).toHaveLength(10)
    await app.tap('日')
    expect(readScreen()).toContain(fields('2024-05-21', '2024-04-20'))
  })

  // The compared day defaults to 05-11, the one before the latest test, and stays there when the
  // selected day moves back to 05-10.
  it('says so when the compared day is the later one', async () => {
    const app = await openCompare(daysOfMay(3))
    await openField(app, '选择日期')
    await app.tap('05-10')
    for (const text of [readScreen().split('数据详情')[0], card('结论分析')])
      expect(text).toContain('对比日期晚于选择日期')
  })

  it('has no days to offer without tests', async () => {
    const app = await openCompare([])
    await openField(app, '选择日期')
    expect(document.querySelector('.m-toast')?.textContent).toContain('暂无数据')
    expect(document.querySelector('[role=dialog]')).toBeNull()
  })
})
