/*
 * Drives the weighing page inside the started app with a simulated scale, then compares what was
 * stored and sent. A test calls open, acts through the visible texts, and in most cases ends with
 * traces, which gathers the local lists, the hand-over value and the requests. The constants
 * complete and weightOnly are the two expected results of a recorded weighing. Faults and spies
 * are set before the tap that meets them, since the flow runs on by itself afterwards.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { scenarioKey, simulatedScale, type Scenario } from '@/platform/bluetooth/simulatedScale'
import { newcomer, zhouMin } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

type App = Awaited<ReturnType<typeof startApp>>

const { mac } = simulatedScale
const date = '2026-03-12'

/** Opens the page from the home tab. */
async function open(scenario: Partial<Scenario> = {}, person = zhouMin) {
  // The fixed clock makes the day of the stored entries equal to the date constant.
  const app = await startApp('/pages/index/index', { person, clock: `${date} 21:00` })
  // The scenario is written before the weighing page is opened. It is spread last, so a test can
  // override the two seconds until the lock.
  sessionStorage.setItem(scenarioKey, JSON.stringify({ lockAfter: 2000, ...scenario }))
  await app.tap('全部功能')
  await app.tap('智能称重')
  return app
}

/** Wherever the weighing is stored. */
async function traces(app: App) {
  const { readCheckins } = await import('@/services/checkins')
  // Leaves out check-ins entered by hand, so the lists hold only what the scale produced.
  const isWeighing = ({ source }: { source?: string }) => source === 'scale'
  return {
    list: readCheckins('weight').filter(isWeighing),
    history: readCheckins('weight', { preferHistory: true }).filter(isWeighing),
    handOver: await app.stored(`last_scale_weight_${app.person.openid}`),
    checkins: app.sentTo('/checkin/weight/add'),
    scaleRecords: app.sentTo('/scale/record'),
  }
}

const withBodyData = { weight: 62.35, bodyData: { fatRate: expect.any(Number) } }
/**
 * Compared with toMatchObject, which ignores extra fields but not extra array items, so one item
 * also means recorded once. The BMI is 62.35 / 1.6² = 24.36, stored as 24.4.
 */
const complete = {
  list: [{ ...withBodyData, height: 160, bmi: '24.4', date }],
  history: [{ ...withBodyData, mac }],
  handOver: { weight: 62.35, height: 160, bmi: '24.4', date },
  checkins: [{ weight: 62.35 }],
  scaleRecords: [{ ...withBodyData, mac, resistance: 520, height: 160, memberId: null }],
}
/**
 * The result when no analysis is available: the weight is stored and sent, but nothing is handed
 * over and bodyData is null.
 */
const weightOnly = {
  list: [{ weight: 62.35, date }],
  history: [{ weight: 62.35, mac }],
  handOver: undefined,
  checkins: [{ weight: 62.35 }],
  scaleRecords: [{ weight: 62.35, bodyData: null }],
}

it('finds and binds a scale, records the weighing once, and goes straight to that scale the next time', async () => {
  const app = await open()
  await app.tap('连接')
  await app.see('已选择 模拟体脂秤')
  await app.see('请光脚站上秤面')
  await app.see('体重已锁定')
  const { recordCheckin } = await import('@/services/checkins')
  // A check-in by hand lands between the lock and the confirmation. It gives the +1kg shown later
  // (62.35 - 61.35), and its waist must survive in the merged entry of that day.
  await recordCheckin('weight', { weight: 61.35, waist: 82 })
  await app.tap('确认')
  await app.see('肌肉控制量')
  await app.see('较上次 +1kg')
  await app.see('当前为模拟体脂秤')

  expect(app.sentTo('/scale/bind')).toEqual([{ mac, deviceName: '模拟体脂秤' }])
  expect(app.sentTo('/scale/body-data')).toEqual([
    { hexString: expect.stringMatching(/^C0\w{28}$/), age: 54, height: 160, sex: 0, scaleType: 1 },
  ])
  // Both check-ins are sent, the manual one first, although the list keeps a single entry for the
  // day.
  const checkins = [{ weight: 61.35 }, { weight: 62.35 }]
  expect(await traces(app)).toMatchObject({ ...complete, checkins, list: [{ ...withBodyData, waist: 82 }] })

  await app.tap('完成')
  // The scale is bound by now, so the second visit connects to it without a search.
  await app.tap('智能称重')
  await app.see('正在连接模拟体脂秤...')
})

it('records only the weight of somebody in socks', async () => {
  // Without impedance the reading can't be analysed, so no body-data request may go out.
  const app = await open({ impedance: 0 })
  await app.tap('确定绑定')
  await app.see('体重已记录')
  await app.pass(100)
  expect(await traces(app)).toMatchObject(weightOnly)
  expect(app.sentTo('/scale/body-data')).toEqual([])
})

// Each kind of failure must end in the same weight-only record as a weighing without impedance.
it.each(['error', 'shape', 'away'] as const)('keeps the weight when the analysis fails: %s', async fault => {
  const app = await open()
  app.fail('/scale/body-data', fault)
  await app.tap('确定绑定')
  await app.see('体脂分析失败，已保存体重')
  await app.see('体重已记录')
  await app.pass(100)
  expect(await traces(app)).toMatchObject(weightOnly)
})

it('asks for the missing profile instead of guessing a body', async () => {
  const app = await open({}, newcomer)
  await app.tap('确定绑定')
  await app.see('体重已保存。补全年龄、身高、性别后')
  await app.tap('去补全')
  await app.until(() => location.hash.includes('basic-info'), 'The profile did not open')
  // The weight is kept, but no analysis is requested while age, height and sex are missing.
  expect(await traces(app)).toMatchObject({ ...weightOnly, scaleRecords: [{ bmi: '', bodyData: null }] })
  expect(app.sentTo('/scale/body-data')).toEqual([])
})

it('stores nothing and stops the scan when left before the confirmation', async () => {
  const app = await open()
  await app.see('连接')
  await app.tap('返回')
  // Longer than the two seconds until the lock, so a scan that was still running would have shown
  // itself.
  await app.pass(5000)
  const { latestSimulation } = await import('@/platform/bluetooth/simulatedScale')
  expect(latestSimulation()?.inUse()).toEqual({ open: false, discovering: false, listeners: 0 })
  // toEqual skips undefined properties, so a missing handOver passes, while a single entry or
  // request fails.
  expect(await traces(app)).toEqual({ list: [], history: [], checkins: [], scaleRecords: [] })
})

it('drops the locked reading when the app is hidden', async () => {
  const app = await open()
  await app.see('确定绑定')
  for (const visibility of ['hidden', 'visible'] as const) {
    // visibilityState is a read-only getter, so it is replaced just for the time of each event.
    const spy = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visibility)
    document.dispatchEvent(new Event('visibilitychange'))
    spy.mockRestore()
  }
  // Nothing was confirmed, so no scale is bound and the page searches again instead of connecting.
  await app.see('正在搜索')
  expect((await traces(app)).list).toEqual([])
})

/**
 * Confirms and returns while the analysis is still unanswered. The response is held back before
 * the tap, or it could arrive first; calling the returned function lets it through.
 */
async function confirmWithSlowAnalysis(app: App) {
  const release = app.holdBack('/scale/body-data')
  await app.tap('确定绑定')
  await app.until(() => app.sentTo('/scale/body-data').length, 'No analysis was asked for')
  await app.see('正在分析身体成分')
  return release
}

it.each([
  ['arrives', undefined, complete],
  ['fails', 'error', weightOnly],
] as const)('finishes quietly when the analysis %s after the page was left', async (_, fault, stored) => {
  const app = await open()
  app.fail('/scale/body-data', fault)
  const release = await confirmWithSlowAnalysis(app)
  // Leaving comes before the release, so the result reaches a page that is gone. The record must
  // still be completed, but without a message.
  await app.tap('返回')
  release()
  await app.until(() => app.sentTo('/scale/record').length, 'No scale record was sent')
  await app.pass(100)
  expect(await traces(app)).toMatchObject(stored)
  expect(readScreen()).not.toContain('体脂分析失败')
})

it('has the weight already when the app is killed during the analysis', async () => {
  const app = await open()
  await confirmWithSlowAnalysis(app)
  // The analysis is never released here, so the weight must have been stored before its answer.
  await app.restart('/pages/index/index')
  expect(await traces(app)).toMatchObject({ list: weightOnly.list, history: weightOnly.history })
})

it('does not bring back a weight that was deleted during the analysis', async () => {
  const app = await open()
  const release = await confirmWithSlowAnalysis(app)
  await app.tap('返回')
  const { removeCheckin } = await import('@/services/checkins')
  // The default is evaluated only if the list is empty, and then fails the test at once.
  const [entry = expect.fail('Nothing was recorded')] = (await traces(app)).list
  await removeCheckin('weight', entry)
  release()
  await app.pass(100)
  expect(await traces(app)).toMatchObject({ list: [], handOver: undefined, scaleRecords: [] })
})

it('says so when the device is full, and saves once on the next try', async () => {
  const app = await open({ impedance: 0 })
  // The lock is awaited before storage breaks, so the failure hits the confirmation.
  await app.see('确定绑定')
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  // Restores storage even if an assertion fails before the restore further down.
  onTestFinished(() => put.mockRestore())
  await app.tap('确定绑定')
  await app.see('存储空间不足，保存失败')
  await app.see('体重已锁定')
  expect(await traces(app)).toEqual({ list: [], history: [], checkins: [], scaleRecords: [] })

  put.mockRestore()
  // The button no longer offers a binding, because the failed try had already bound the scale.
  await app.tap('确认')
  await app.see('体重已记录')
  await app.pass(100)
  expect(await traces(app)).toMatchObject(weightOnly)
})

it.each([
  ['iPhone', '请从屏幕右上角下拉控制中心'],
  ['Android', '安卓搜索蓝牙设备需要定位权限'],
])('tells the way to the Bluetooth switch on an %s that cannot open its settings', async (phone, way) => {
  // The agent is replaced before the app starts, so the page sees the chosen phone from the
  // beginning.
  const agent = vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(phone)
  onTestFinished(() => agent.mockRestore())
  const app = await open({ adapter: 'off' })
  await app.tap('去开启蓝牙')
  await app.see(way)
})

it("opens the app's settings on an iPhone that has refused the permission", async () => {
  const agent = vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('iPhone')
  onTestFinished(() => agent.mockRestore())
  const app = await open({ adapter: 'refused' })
  await app.see('请授权蓝牙权限')
  const { latestSimulation } = await import('@/platform/bluetooth/simulatedScale')
  const openAppSettings = vi.fn(async () => {})
  // Added to the running simulation, so this has to wait until the page has created it.
  Object.assign(latestSimulation() ?? {}, { openAppSettings })
  await app.tap('去开启蓝牙')
  await app.until(() => openAppSettings.mock.calls.length, 'The settings did not open')
})
