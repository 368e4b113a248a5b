/*
 * Runs the detail and comparison pages in the started app, with readings stored on the test
 * server, and checks the text on the screen. `start` fills the server before the app opens and
 * fixes the clock, so that days, weeks and times are predictable. `compare` goes on from there to
 * the comparison page. The tests then tap and type as a user would.
 */
import { describe, expect, it, vi } from 'vitest'
import { newcomer } from '../../../../server/people'
import type { Store } from '../../../../server/store'
import { addCheckin } from '../../../../server/subjects/checkins'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

type Row = [time: string, value: number, period?: string]

/** The detail page, on a Tuesday, of somebody whose readings are on the server. */
async function start(rows: Row[]) {
  const person = (store: Store) => {
    const owner = newcomer(store)
    for (const [time, value, period = '空腹'] of rows)
      addCheckin(store, owner, 'blood-sugar', { value, period, measure_time: `2026-${time}:00` })
    // Rows give only month, day and time; the year is that of the fixed clock.
    return owner
  }
  const app = await startApp('/pages/health-checkin/blood-sugar/detail', { person, clock: '2026-03-10 15:00' })
  await app.see('最新血糖')
  await app.pass(1000)
  return app
}

const expectTexts = (...texts: string[]) => texts.forEach(text => expect(readScreen()).toContain(text))

describe('the detail page', () => {
  it('shows the newest reading and the statistics of today', async () => {
    // The row of 13:00 is not the last one added, so newest means measured last. Yesterday's 12
    // stays out of the statistics: (5 + 9 + 3.5) / 3 is 5.8, and 9 - 3.5 is 5.5.
    await start([
      ['03-09 07:00', 12],
      ['03-10 07:00', 5],
      ['03-10 13:00', 9, '餐后'],
      ['03-10 10:00', 3.5, '随机'],
    ])
    expectTexts(
      '最新血糖 | 2026-03-10 | 9 | mmol/L | 餐后 | 偏高',
      '最高值 | 9.0 | 最低值 | 3.5 | 平均值 | 5.8 | 波动幅度 | 5.5',
      '正常 | 1 | 33.33% | 低血糖 | 1 | 33.33% | 血糖偏高 | 1 | 33.33%',
    )
  })

  it('counts the statistics of the other periods back from now', async () => {
    const app = await start([
      ['03-04 07:00', 6.25],
      ['03-03 07:00', 5],
      ['02-08 07:00', 4],
    ])
    await app.tap('周')
    // The chart shows the calendar week from Monday 9 March and is empty, while the statistics
    // count back from now and still reach 4 March. The reading of 3 March at 07:00 is just too old
    // for them, and 6.25 is shown as 6.3.
    expectTexts('该时间段暂无数据', '最低值 | 6.3', '正常 | 0 | 0.00% | 低血糖 | 0 | -- | 血糖偏高 | 1 | 100.00%')
    await app.tap('月')
    expectTexts('最低值 | 5.0')
    await app.tap('年')
    expectTexts('最低值 | 4.0')
  })

  it('shows the point nearest to a tap, until it is tapped again or the period changes', async () => {
    const app = await start([
      ['03-10 06:00', 3],
      ['03-10 07:00', 9, '餐后'],
    ])
    const plot = document.querySelector('.m-chart > [aria-hidden]') ?? expect.fail('No chart')
    // With this box the first point lies at 100, 390 and the second at 110, 330, so the expected
    // distances can be worked out.
    vi.spyOn(plot, 'getBoundingClientRect').mockReturnValue(new DOMRect(40, 300, 240, 120))
    async function tipAfterTap(clientX: number, clientY: number) {
      plot.dispatchEvent(new MouseEvent('click', { clientX, clientY }))
      await app.pass(0)
      return readScreen(plot)
    }
    // Height counts as well: this tap is horizontally closer to 07:00, but about 22 away from the
    // point of 06:00 and 51 from the other.
    expect(await tipAfterTap(120, 380)).toBe('06:00 | 3.0 mmol/L · 低血糖')
    expect(await tipAfterTap(90, 340)).toBe('07:00 | 9.0 mmol/L · 偏高')
    expect(await tipAfterTap(110, 330)).toBe('')
    // Opens the tip again, so that the change of period has something to close.
    await tipAfterTap(110, 330)
    await app.tap('周')
    expect(readScreen(plot)).toBe('')
  })

  it('names every value above the chart, also those that stand at one place', async () => {
    await start([
      ['03-10 07:00', 13.5],
      ['03-10 07:01', 21],
      ['03-10 09:00', 12],
    ])
    // One minute apart, the first two points nearly coincide, yet both are named. 12 is not above
    // 12 and is left out.
    expectTexts('高于 12 mmol/L： | 07:00 | 13.5 | 07:01 | 21.0 | 2026-03-10')
  })

  it('starts empty, and has a reading that was just added', async () => {
    const app = await start([])
    expectTexts('最新血糖 | 暂无数据', '平均值 | --', '正常率 | -- | %')
    await app.tap('添加数值')
    await app.type('血糖值', '5.4')
    await app.tap('保存记录')
    await app.tap('查看健康数据')
    await app.see('15:00 5.4 mmol/L · 正常')
    expectTexts('平均值 | 5.4')
  })

  it('moves on to the new day when it is shown again after midnight', async () => {
    const app = await start([['03-10 07:00', 5]])
    await app.tap('数据对比')
    await app.see('结论分析')
    // Midnight passes while the comparison page is open, so the detail page has to work out today
    // again on return. The only reading is then yesterday's, and the average is empty.
    vi.setSystemTime('2026-03-11T07:00')
    await app.tap('返回')
    await app.see('血糖情况')
    expectTexts('血糖情况 | 2026-03-11', '平均值 | --')
  })
})

describe('the comparison page', () => {
  async function compare(rows: Row[]) {
    const app = await start(rows)
    await app.tap('数据对比')
    await app.see('结论分析')
    return app
  }

  it('sets today against yesterday, by its own limits', async () => {
    await compare([
      ['03-10 07:00', 6.1],
      ['03-10 13:00', 8.7, '餐后'],
      ['03-09 07:00', 5.5],
    ])
    // The mean of 6.1 and 8.7 is 7.40. One of today's two readings counts as normal, hence 50.00
    // against 100.00 for yesterday.
    expectTexts(
      '平均血糖 | 7.40 | 5.50 | ↑ 1.90',
      '正常次数 | 1 | 1 | 0',
      '达标率 | 50.00 | 100.00 | ↓ 50.00',
      '血糖控制需要注意',
      '如血糖持续偏高，建议及时就医咨询',
    )
  })

  it('does not compare with an empty period', async () => {
    await compare([['03-10 07:00', 5]])
    // Without readings there is no average to subtract, but a count of 0 can still be compared.
    expectTexts('平均血糖 | 5.00 | -- | --', '累计次数 | 1 | 0 | ↑ 1', '由于数据不足')
  })

  it('asks for another date while both lie in one period, and compares the one that is picked', async () => {
    const app = await compare([
      ['03-10 07:00', 5],
      ['03-02 07:00', 5.4],
    ])
    // Today is a Tuesday, so yesterday lies in the same week. Picking Sunday the 8th moves to the
    // week before, which holds the reading of the 2nd.
    await app.tap('周')
    expectTexts('结论分析 | 两个日期在同一时间段内')
    await app.tap('2026年第11周')
    await app.tap('08')
    await app.tap('确定')
    await app.see('控糖效果有所改善')
    expectTexts('平均血糖 | 5.00 | 5.40 | ↓ 0.40')
  })
})
