/*
 * Runs the scanner against the simulated Bluetooth under fake timers, so seconds of weighing pass
 * without waiting. `setUp` builds both for one scenario and collects the "data" and "locked"
 * readings in arrays, which the tests compare after moving the clock. The tests go from whole
 * weighings through repeated and failing starts to stops at awkward moments, where `inUse` and the
 * timer count show what is still held.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { ScaleReading } from './scaleProtocol'
import { createScaleScanner } from './scaleScanner'
import { createSimulatedBluetooth, secondScale, simulatedScale, type Scenario } from './simulatedScale'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * The async variant also runs promise callbacks, without which the warm-up timer would not exist
 * yet: it is set after `isAvailable` and `open` have answered.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
/**
 * By default the scale locks at 6000 ms and sleeps from 1.7 times that, 10200 ms; the 300 ms
 * warm-up makes it 10500.
 */
const wholeWeighing = 12_000

function setUp(scenario: Partial<Scenario> = {}) {
  const bluetooth = createSimulatedBluetooth(scenario)
  const scanner = createScaleScanner(bluetooth)
  const data: ScaleReading[] = []
  const locked: ScaleReading[] = []
  scanner.on('data', reading => data.push(reading))
  scanner.on('locked', reading => locked.push(reading))
  // The clock must move while `startScan` is pending, since its promise waits for the warm-up
  // timer; awaiting it first would hang.
  const scanFor = (ms: number) => Promise.all([scanner.startScan(), pass(ms)])
  return { bluetooth, scanner, data, locked, scanFor }
}

describe('a weighing', () => {
  it('reports each weight once, and one lock', async () => {
    const { scanner, data, locked, scanFor } = setUp({ framesPerSecond: 100 })
    await scanFor(wholeWeighing)
    // The last reading is the locked one. Stepping off shows 0 kg, below the plausible 5, so
    // nothing follows it.
    const settling = data.slice(0, -1).map(({ weight }) => weight)
    expect(settling.length).toBeGreaterThan(50)
    expect(new Set(settling).size).toBe(settling.length)
    expect(locked).toMatchObject([{ weight: 62.35, hasImpedance: true, deviceName: simulatedScale.name }])
    expect(scanner.getFoundDevices()).toEqual(locked)
  })

  // `toMatchObject` also compares array lengths, so an extra lock fails. The second scale runs
  // 1.25 times as fast and locks at 4800 ms, hence its place before the other.
  it.each<[string, Partial<Scenario>, Partial<ScaleReading>[]]>([
    ['broken frames', { brokenFrames: true }, [{ weight: 62.35 }]],
    ['a weak signal', { weakSignal: true }, [{ weight: 62.35, RSSI: -85 }]],
    ['no impedance', { impedance: 0, weight: 80 }, [{ weight: 80, hasImpedance: false }]],
    ['a second scale', { secondScale: true }, [{ mac: secondScale.mac, weight: 78.2 }, { mac: simulatedScale.mac }]],
    ['a scale that never locks', { lockAfter: null }, []],
  ])('with %s', async (_, scenario, expected) => {
    const { data, locked, scanFor } = setUp(scenario)
    await scanFor(wholeWeighing)
    // Proves that readings arrived, so an empty `locked` isn't mere silence.
    expect(data).not.toEqual([])
    expect(locked).toMatchObject(expected)
  })

  it('reports other devices without a reading, and names the nameless', async () => {
    const { scanner, data, scanFor } = setUp({ awake: false, otherDevices: ['耳机', ''] })
    const names = new Set<string>()
    scanner.on('rawdevice', ({ name }) => names.add(name))
    await scanFor(wholeWeighing)
    expect([...names]).toEqual(['耳机', '未知设备'])
    expect(data).toEqual([])
  })

  it('goes on when a listener throws', async () => {
    const { scanner, locked, scanFor } = setUp()
    scanner.on('data', () => expect.fail('broken listener'))
    await scanFor(wholeWeighing)
    expect(locked).toHaveLength(1)
  })

  it('can follow a stop at once, and is forgotten on closing', async () => {
    const { scanner, locked, scanFor } = setUp()
    await scanFor(wholeWeighing)
    scanner.stopScan()
    await scanFor(wholeWeighing)
    // The simulation raises `seq` at each discovery. With the same number the second lock would be
    // dropped, because stopping keeps the seen keys.
    expect(locked.map(({ seq }) => seq)).toEqual([1, 2])
    scanner.close()
    expect(scanner.getFoundDevices()).toEqual([])
  })
})

describe('starting', () => {
  it('makes one discovery, however often it is asked', async () => {
    const { bluetooth, scanner, scanFor } = setUp()
    const startDiscovery = vi.spyOn(bluetooth, 'startDiscovery')
    await Promise.all([scanner.startScan(), scanFor(300)])
    expect(await scanner.startScan()).toBe(true)
    expect(startDiscovery).toHaveBeenCalledOnce()
  })

  it('fails while Bluetooth is off, and follows by itself when it is switched on', async () => {
    const { bluetooth, scanner, locked } = setUp({ adapter: 'off' })
    const failure = { needOpenBluetooth: true, friendlyMsg: '请先开启手机蓝牙，开启后将自动连接体脂秤' }
    await expect(scanner.startScan()).rejects.toMatchObject(failure)
    await expect(scanner.startScan()).rejects.toMatchObject(failure)
    bluetooth.switchAdapter(true)
    await pass(wholeWeighing)
    expect(locked).toMatchObject([{ seq: 1 }])
    // This is the device listener. The second attempt removed the adapter listener of the first,
    // and its own went when Bluetooth came on.
    expect(bluetooth.inUse().listeners).toBe(1)
  })

  // The first text matches both patterns, and location is tested first. The capital in "Location"
  // matches neither, which gives the general advice.
  it.each([
    ['auth: location is off', '安卓手机需要开启定位权限才能搜索蓝牙设备，请在系统设置中开启定位'],
    ['system deny', '请授权蓝牙权限后重试'],
    ['Location', '蓝牙扫描失败，请确保手机蓝牙已开启'],
  ])('explains the failure "%s"', async (errMsg, friendlyMsg) => {
    const { scanner, scanFor } = setUp({ discoveryFailure: errMsg })
    await expect(scanFor(300)).rejects.toMatchObject({ errMsg, friendlyMsg, needOpenBluetooth: false })
    expect(scanner.isScanning()).toBe(false)
  })
})

describe.each(['stopScan', 'close'] as const)('%s leaves nothing behind', stop => {
  async function expectNothingLeft({ bluetooth, scanner }: ReturnType<typeof setUp>) {
    await pass(0)
    expect(vi.getTimerCount()).toBe(0)
    // `stopScan` leaves the adapter open, so `open` is checked for `close` alone.
    expect(bluetooth.inUse()).toMatchObject({
      discovering: false,
      listeners: 0,
      ...(stop === 'close' && { open: false }),
    })
    expect(scanner.isScanning()).toBe(false)
  }

  it.each(['isAvailable', 'open', 'startDiscovery'] as const)('while %s has not answered', async call => {
    const test = setUp()
    const work = test.bluetooth[call]
    let answer = () => {}
    // The call takes effect at once; only its answer is held back until after the stop.
    Object.assign(test.bluetooth, {
      [call]: () => work().then(result => new Promise(resolve => (answer = () => resolve(result)))),
    })
    const starting = test.scanner.startScan()
    await pass(1000)
    test.scanner[stop]()
    expect(await starting).toBe(false)
    answer()
    await expectNothingLeft(test)
  })

  it.each([100, 3000])('%i ms after the start', async ms => {
    const test = setUp()
    const starting = test.scanner.startScan()
    await pass(ms)
    test.scanner[stop]()
    // 100 ms falls within the warm-up; by 3000 ms the start has already answered true.
    expect(await starting).toBe(ms > 300)
    await expectNothingLeft(test)
  })

  it.each([false, true])('while waiting for Bluetooth (just switched on: %s)', async switchedOn => {
    const test = setUp({ adapter: 'off' })
    await expect(test.scanner.startScan()).rejects.toThrow('adapter')
    // Switched off, the adapter listener is still waiting; switched on, it has given way to the
    // warm-up timer. The stop has to clear either.
    test.bluetooth.switchAdapter(switchedOn)
    test.scanner[stop]()
    await expectNothingLeft(test)
  })
})
