/*
 * Checks the record lists of blood pressure and blood sugar against the three places that hold a
 * reading: the device's list, the history in its health record, and the server. Rows are put into
 * the server's store before the app starts, or recorded through the form. Failures are switched on
 * for chosen paths to see what is shown, kept or deleted without an answer. Most checks wait for
 * the list, because it may change again when the server responds.
 */
import { describe, expect, it, vi } from 'vitest'
import type { HealthRecord } from '@/utils/healthRecord'
import { newcomer } from '../../../../server/people'
import type { Store } from '../../../../server/store'
import { addCheckin } from '../../../../server/subjects/checkins'
import { startApp } from '../../../../tests/app'

type App = Awaited<ReturnType<typeof startApp>>
type List = 'blood-pressure' | 'blood-sugar'

const clock = '2026-03-12 16:00'
const listPage = (list: List) => `/pages/health-checkin/${list}/record-list`

/** The list of somebody whose rows are on the server, once the archive has come. */
async function start(list: List, rows: Record<string, unknown>[] = []) {
  // The rows have to be in the store before the app starts, so that its first archive already
  // contains them.
  const person = (store: Store) => {
    const owner = newcomer(store)
    for (const row of rows) addCheckin(store, owner, list, row)
    return owner
  }
  const app = await startApp(listPage(list), { person, clock })
  await app.pass(1000)
  return app
}

/**
 * The lower value is the same throughout, so the upper one tells the rows apart.
 */
const pressure = (systolic: number, measure_time: string) => ({ systolic, diastolic: 70, measure_time })
const sugar = (value: number, day: string) => ({ value, period: '空腹', measure_time: `${day} 00:00:00` })

const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map(({ textContent }) => textContent.trim())
const figures = () => textsOf('.m-reading .m-num').join(' ')
/**
 * Polls until the figures match in content and order.
 */
const shows = (app: App, wanted: string) => app.until(() => figures() === wanted, `The list is not "${wanted}"`)

async function record(app: App, systolic: string) {
  await app.tap('添加数值')
  await app.type('收缩压', systolic)
  await app.type('舒张压', '70')
  await app.tap('保存并分析')
  // Leads from the success page to the list, where the tests go on.
  await app.tap('查看健康数据')
  await app.pass(1000)
}

async function deleteRow(app: App, index: number) {
  // The index counts the rows as they are displayed, so it depends on the sorting. If there is no
  // such row, the next line fails for want of a dialog.
  document.querySelectorAll<HTMLElement>('.m-del')[index]?.click()
  await app.see('确认删除')
  await app.tap('删除')
}

/** What the device's list and the health record hold. */
async function onDevice(app: App, list: List) {
  const { openid } = app.person
  const { checkinHistory } = (await app.stored(`health_record_${openid}`)) as HealthRecord
  const history = checkinHistory?.[list === 'blood-sugar' ? 'bloodSugar' : 'bloodPressure']
  // Both copies are returned, because a deletion that missed one of them could bring the reading
  // back.
  return [await app.stored(`health_checkin_${openid}_${list}`), history]
}
/**
 * The same expected entries for the list and for the history.
 */
const twice = (entries: object[]) => [entries, entries]

describe('the blood pressure list', () => {
  it('shows the usable rows of the server once each, by time or by value', async () => {
    // The two 118s are 30 seconds apart and fall into one time step, so they show as one. The 0 is
    // not usable. The two 130s have a day but no time, so both stay, and six rows become four.
    const app = await start('blood-pressure', [
      pressure(150, '2026-03-10 07:00:00'),
      pressure(118, '2026-03-11 07:00:10'),
      pressure(118, '2026-03-11 07:00:40'),
      pressure(0, '2026-03-11 09:00:00'),
      pressure(130, '2026-03-12 00:00:00'),
      pressure(130, '2026-03-12 00:00:00'),
    ])
    await shows(app, '130/70 130/70 118/70 150/70')
    await app.tap('测量日期')
    await shows(app, '150/70 130/70 130/70 118/70')

    // This row is the 118 with its hidden double. Both must go, or the double would appear in its
    // place.
    await deleteRow(app, 3)
    await app.see('已删除')
    await shows(app, '150/70 130/70 130/70')
  })

  it('deletes the one of two equal readings that was tapped, on the server and on the device', async () => {
    const app = await start('blood-pressure')
    await record(app, '115')
    // An hour later the same values are a separate reading, not a double.
    await app.pass(3_600_000)
    await record(app, '115')
    expect(textsOf('.m-reading-foot').join()).toMatch(/17:00.*16:00/)

    // Row 0 is the one of 17:00, so the one of 16:00 has to be left in all three places.
    await deleteRow(app, 0)
    await shows(app, '115/70')
    await app.see('2026-03-12 16:00')
    expect(await onDevice(app, 'blood-pressure')).toMatchObject(twice([{ systolic: 115 }]))
    expect(app.person.vitals.bloodPressure).toMatchObject([{ created_at: expect.stringContaining('16:00') }])
  })

  it('shows a reading that the server hasn’t accepted yet beside the server’s', async () => {
    const app = await start('blood-pressure', [pressure(110, '2026-03-11 07:00:00')])
    app.fail('/checkin/blood-pressure/add', 'error')
    await record(app, '115')
    // The row is added behind the app's back and the archive fails, so 105 can come only from the
    // list call.
    addCheckin(app.backEnd.store, app.person, 'blood-pressure', pressure(105, '2026-03-10 07:00:00'))
    app.fail('/health-record/full', 'error')
    await app.restart(listPage('blood-pressure'))
    await shows(app, '115/70 110/70 105/70')
  })

  it('shows the device’s readings without the server, and deletes only those that it never had', async () => {
    const app = await start('blood-pressure', [pressure(110, '2026-03-11 07:00:00')])
    app.fail('/checkin', 'error')
    await record(app, '115')
    await shows(app, '115/70 110/70')
    // Row 1 is the 110 that the server has, so it can't be deleted without the server.
    await deleteRow(app, 1)
    await app.see('网络异常，删除未生效')
    // The 115 was never accepted by the server, so removing it from the device is enough.
    await deleteRow(app, 0)
    await shows(app, '110/70')

    // Without a second argument the failure ends. The deleted 115 must not be sent now that the
    // server responds again.
    app.fail('/checkin')
    await app.restart(listPage('blood-pressure'))
    await app.pass(1000)
    expect(app.person.vitals.bloodPressure).toMatchObject([{ systolic: 110 }])
  })

  it('doesn’t say that there are none on a device that has never reached the server', async () => {
    const app = await start('blood-pressure')
    await app.see('暂无血压记录')
    // Without the stored archive the device looks as if it had never reached the server, so an
    // empty list proves nothing.
    await app.store('health_archive_full_v1', null)
    app.fail('/', 'error')
    await app.restart(listPage('blood-pressure'))
    await app.see('网络异常，请稍后再试')
    app.fail('/')
    await app.tap('重新加载')
    await app.see('暂无血压记录')
  })
})

describe('a reading that another device has deleted', () => {
  // The start page learns of the deletion from the archive. For the list page the archive fails,
  // so the list call alone has to show it.
  it.each(['/pages/index/index', listPage('blood-pressure')])('is gone here too on %s', async page => {
    const app = await start('blood-pressure', [pressure(110, '2026-03-11 07:00:00')])
    // Sent, but no archive has brought the id of its row.
    await record(app, '115')
    // Emptying the server's rows has the effect of a deletion on another device.
    app.person.vitals.bloodPressure = []
    if (page.endsWith('list')) app.fail('/health-record/full', 'error')
    await app.restart(page)
    await app.pass(1000)
    await vi.waitFor(async () => expect(await onDevice(app, 'blood-pressure')).toEqual([[], []]))
  })

  it.each(['error', 'shape', undefined] as const)('is not guessed from a short archive (list: %s)', async fault => {
    const app = await start('blood-pressure', [pressure(110, '2026-03-11 07:00:00')])
    const server = app.backEnd.app
    const fetch = server.fetch.bind(server)
    // An archive without recent rows may merely be short, so the device must ask for the list
    // before it removes anything.
    const short = () => Response.json({ code: 0, data: { vitals: { bloodPressure: { recent: [] } } } })
    // The real `fetch` was bound beforehand, because calling it through the server here would
    // reach this mock again.
    vi.spyOn(server, 'fetch').mockImplementation(request => (request.url.endsWith('/full') ? short() : fetch(request)))
    app.fail('/checkin/blood-pressure/list', fault)
    await app.restart('/pages/index/index')
    // Without this wait the test could pass before the device had the chance to delete something.
    await app.until(() => app.sent.some(({ path }) => path.endsWith('pageSize=500')), 'The list was not asked')
    await app.pass(1000)
    expect(await onDevice(app, 'blood-pressure')).toMatchObject(twice([{ systolic: 110 }]))
  })
})

describe('the blood sugar list', () => {
  // The days lie on both sides of the limits. Counted from 12 March, the 6th is within the last
  // seven days and the 5th is not; 10 February is 30 days back and 11 February is 29.
  const rows = [sugar(5.4, '2026-03-06'), sugar(5.3, '2026-03-05'), sugar(5.2, '2026-02-11'), sugar(5.1, '2026-02-10')]

  async function manage(app: App, item: string, confirm = '删除') {
    await app.tap('管理')
    await app.tap(item)
    await app.see('确认删除')
    await app.tap(confirm)
  }

  it('is grouped by month in either order', async () => {
    const app = await start('blood-sugar', rows)
    await shows(app, '5.4 5.3 5.2 5.1')
    await app.tap('测量日期↓')
    await shows(app, '5.1 5.2 5.3 5.4')
    expect(textsOf('.m-card > .m-h')).toEqual(['2026年02月', '2026年03月'])
    await app.tap('上传日期↑')
    await app.see('上传日期↓')
    // All rows were uploaded at the test's clock, so sorting by upload leaves a single month.
    expect(textsOf('.m-card > .m-h')).toEqual(['2026年03月'])
  })

  it.each([
    ['删除最近7天', '删除', '已删除最近7天记录', [5.3, 5.2, 5.1]],
    ['删除30天前的记录', '删除', '已清理旧记录', [5.4, 5.3, 5.2]],
    ['删除所有记录', '全部删除', '已删除所有记录', []],
  ])('"%s" takes the same readings from server, list and record', async (item, confirm, message, left) => {
    const app = await start('blood-sugar', rows)
    await manage(app, item, confirm)
    await app.see(message)
    // What is left on the screen must also be what is left on the server, in the list and in the
    // history.
    await shows(app, left.join(' '))
    const values = left.map(value => ({ value }))
    expect(app.person.vitals.bloodSugar).toMatchObject(values)
    expect(await onDevice(app, 'blood-sugar')).toMatchObject(twice(values))
  })

  it('finds the old readings behind the server’s first page', async () => {
    // The 500 newer rows fill the first page, so the old one is found only by reading on.
    const app = await start('blood-sugar', [...Array(500).fill(sugar(6, '2026-03-01')), sugar(5, '2025-01-01')])
    await manage(app, '删除30天前的记录')
    await app.see('已清理旧记录')
    expect(app.person.vitals.bloodSugar).toHaveLength(500)
  })

  // If the list can't be read or the deletion fails, the device must not delete its own copies
  // either.
  it.each(['list', 'delete'])('keeps everything when the call "%s" fails', async call => {
    const app = await start('blood-sugar', rows)
    app.fail(`/checkin/blood-sugar/${call}`, 'nothing')
    await manage(app, '删除所有记录', '全部删除')
    await app.see('云端删除失败')
    expect(await onDevice(app, 'blood-sugar')).toMatchObject(twice(rows.map(({ value }) => ({ value }))))
  })

  // The server's message is shown where there is one; a reply of null has none and gives the
  // fallback text.
  it.each([
    [{ code: 500, msg: '系统维护中' }, '系统维护中'],
    [null, '删除失败，请重试'],
  ])('keeps a reading when the server responds with %j', async (reply, message) => {
    const app = await start('blood-sugar', rows)
    // The reply is used once, for the next request, so the deletion has to be the first call after
    // this line.
    vi.spyOn(app.backEnd.app, 'fetch').mockResolvedValueOnce(Response.json(reply))
    await deleteRow(app, 0)
    await app.see(message)
    await shows(app, '5.4 5.3 5.2 5.1')
  })
})
