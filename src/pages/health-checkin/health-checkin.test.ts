/*
 * Tests the check-in hub with a simulated server: deleting readings, merging those of other
 * devices, failures of the network, the month and the choice of tabs. Readings get in by two ways.
 * recordPressure records them on the device, which uploads them, while writing to person.vitals
 * puts them on the server alone, as another device would. Tests that need an uploaded reading wait
 * for its row before they go on, as the upload runs in the background.
 */
import { expect, it, vi } from 'vitest'
import { chenHao, newcomer, zhouMin } from '../../../server/people'
import { startApp } from '../../../tests/app'

const page = '/pages/health-checkin/health-checkin'
const clock = '2026-03-12 08:00'

type App = Awaited<ReturnType<typeof startApp>>

/** Records a check-in on the device the way an entry page does. */
async function recordPressure(systolic: number, createTime: string) {
  // Imported at the call, so that this file doesn't load the module before the app has started.
  const { recordCheckin } = await import('@/services/checkins')
  await recordCheckin('blood-pressure', { systolic, diastolic: 80, createTime })
}

/**
 * The server's own array once there are rows, so changes to it reach the server. Before that it is
 * a new empty array, and adding to it would have no effect.
 */
const rowsOf = ({ person }: App) => person.vitals.bloodPressure ?? []

/**
 * Several readings can have a 删除 button, so the first is found by its place in the list. The last
 * tap confirms the dialog.
 */
async function deleteFirst(app: App) {
  await app.see('删除')
  document.querySelector<HTMLElement>('.m-reading .m-del')?.click()
  await app.see('确定要删除这条记录吗？删除后无法恢复。')
  await app.tap('删除')
}

it('deletes one of two readings of a day permanently, locally and on the server', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await recordPressure(142, '2026-03-12 07:20:00')
  await recordPressure(131, '2026-03-12 07:50:00')
  await vi.waitFor(() => expect(rowsOf(app)).toHaveLength(2))
  await app.restart(page)
  await app.see('131/80')

  // The later reading, 131/80, is at the top, so this deletes it and leaves 142/80.
  await deleteFirst(app)
  await app.see('删除成功')
  await app.gone('131/80')
  expect(rowsOf(app).map(({ systolic }) => systolic)).toEqual([142])

  await app.restart(page)
  await app.see('142/80')
  // Time for a sync after the restart, which must not bring the deleted reading back.
  await app.pass(2000)
  await app.gone('131/80')
})

it('deletes nothing while the server is unreachable, except readings that were never uploaded', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await recordPressure(142, '2026-03-12 07:20:00')
  await vi.waitFor(() => expect(rowsOf(app)).toHaveLength(1))
  // From here on 142/80 is on the server and 131/80 can't get there. The first can be deleted only
  // with the server's consent, the second on the device alone.
  app.fail('/checkin', 'away')
  await recordPressure(131, '2026-03-12 07:50:00')
  await app.restart(page)

  await app.see('131/80')
  await deleteFirst(app)
  await app.see('删除成功')
  await app.gone('131/80')

  await deleteFirst(app)
  await app.see('网络异常，删除未生效')
  await app.see('142/80')
})

// The readings differ only in their time, so a deletion by value would remove both.
it('asks once when 删除 is tapped twice, and deletes one of two equal readings', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await recordPressure(142, '2026-03-12 07:20:00')
  await recordPressure(142, '2026-03-12 07:50:00')
  await vi.waitFor(() => expect(rowsOf(app)).toHaveLength(2))
  await app.restart(page)
  await app.see('142/80')
  // The first of two taps; deleteFirst follows with the second. A dialog left over at the end
  // would mean that each tap had opened one.
  document.querySelector<HTMLElement>('.m-reading .m-del')?.click()
  await deleteFirst(app)
  await app.see('删除成功')
  await app.pass(1000)
  expect(document.querySelector('.m-dialog')).toBeNull()
  expect(document.querySelectorAll('.m-reading')).toHaveLength(1)
  expect(rowsOf(app)).toHaveLength(1)
})

it('shows another device’s readings once the archive has loaded', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  const walk = { id: 1, exercise_type: '快走', exercise_date: '2026-03-12', created_at: '2026-03-12 07:30:00' }
  // Added after the first start, so the device can know of the walk only through the answers held
  // back below.
  app.person.vitals.exercise = [{ ...walk, duration: 30, calories: 180 }]
  const release = app.holdBack('/')
  await app.restart(`${page}?tab=sport`)
  await app.see('运动记录')
  expect(document.querySelector('.m-reading')).toBeNull()
  release()
  await app.see('历史记录')
})

it('shows another device’s later reading of the same day as the latest, before and after the sync', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.pass(1000)
  await recordPressure(115, '2026-03-12 07:20:00')
  await vi.waitFor(() => expect(rowsOf(app)).toHaveLength(1))
  // The time of measuring is midnight, which on its own would put this row before the reading of
  // 07:20. It is the latest only by its time of creation.
  const time = { measure_time: '2026-03-12 00:00:00', created_at: '2026-03-12 09:00:00' }
  rowsOf(app).unshift({ id: 99, systolic: 210, diastolic: 125, ...time })
  const isLatest = () => document.querySelector('.m-figure .m-num')?.textContent === '210/125'
  // Leaving the tab and coming back must be enough to show the new row, without a restart.
  await app.tap('睡眠')
  await app.tap('血压')
  await app.until(isLatest, 'It is not the latest before the sync')
  await app.restart(page)
  await app.pass(1000)
  await app.until(isLatest, 'It is not the latest after the sync')
})

it('keeps showing a reading that only the server has when the network is gone', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.see('暂无血压记录')
  await app.pass(1000)
  app.person.vitals.bloodPressure = [{ id: 9, systolic: 185, diastolic: 115, measure_time: '2026-03-12 00:00:00' }]
  await app.tap('睡眠')
  await app.tap('血压')
  await app.see('185/115')
  // The reading was never recorded on this device. After this it can come only from what the hub
  // kept when it last reached the server.
  app.fail('/', 'error')
  await app.tap('添加数值')
  await app.see('保存并分析')
  await app.tap('返回')
  await app.pass(1000)
  await app.see('185/115')
})

it('marks the days of the chosen tab in the month', async () => {
  const app = await startApp(`${page}?tab=blood-lipid`, { person: zhouMin, clock })
  await app.see('最新血脂')
  await app.tap('展开')
  const marked = () => document.querySelectorAll('.m-day[data-done]').length
  // Counted before the tab changes, since marked() reads the page as it is at the call.
  const lipidDays = marked()
  await app.tap('睡眠')
  await app.see('最新睡眠')
  expect(marked()).toBeGreaterThan(lipidDays)

  // Three months back from March 2026 is December 2025, so this also crosses the turn of the year.
  await app.tap('上个月')
  await app.tap('上个月')
  await app.tap('上个月')
  await app.see('2025年12月')
  await app.tap('回到今天')
  await app.see('2026年3月')
})

it('offers the period tab to women only, and shows no tab for an unknown name', async () => {
  const app = await startApp(`${page}?tab=period`, { person: zhouMin, clock })
  await app.see('🩸经期')
  // The period tab is offered, but its name in the address selects nothing, not even a default
  // tab.
  expect(document.querySelector('[role=tab][aria-selected=true]')).toBeNull()

  const his = await startApp(page, { person: chenHao, clock })
  // Waits for the page first; on an empty page the missing tab would prove nothing.
  await his.see('查看健康报告')
  await his.gone('🩸经期')
})

it('a new device that can’t reach the server doesn’t say that there are no readings', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.see('暂无血压记录')
  // Without the stored archive the device is like a new one: it can't know whether there are
  // readings.
  await app.store('health_archive_full_v1', null)
  app.fail('/health-record/full', 'error')
  await app.restart(page)
  await app.see('网络异常，请稍后再试')
  await app.gone('暂无血压记录')
  // Without a kind of failure, the call lets the requests through again.
  app.fail('/health-record/full')
  await app.tap('重新加载')
  await app.see('暂无血压记录')
})
