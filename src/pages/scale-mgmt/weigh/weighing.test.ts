/*
 * Tests the weighing flow without its page, with the app's scanner running on simulated Bluetooth.
 * The function show builds a flow and starts it, reach advances the clock until a phase is met,
 * and the tests then compare the state, the spies and what Bluetooth still has in use. Time is
 * faked and moves only when a test advances it, so limits of 15 and 30 seconds cost no waiting.
 * Later groups cover a scale that repeats an answered measurement, and leaving in each phase.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createScaleScanner } from '@/platform/bluetooth'
import type { FoundDevice } from '@/platform/bluetooth/contract'
import { parseScaleAdvertisement } from '@/platform/bluetooth/scaleProtocol'
import {
  createSimulatedBluetooth,
  secondScale,
  simulatedScale,
  type Scenario,
} from '@/platform/bluetooth/simulatedScale'
import { signalBars } from './nearbyDevices'
import type { Outcome } from './recordWeighing'
import { Weighing, type Phase, type WeighingServices } from './weighing'
import { errorTexts } from './weighing.content'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * The async variant also lets promises settle between timers, which the flow needs because it
 * awaits the scanner and the recording.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const bound = { boundScale: simulatedScale }
const unused = { open: false, discovering: false, listeners: 0 }

/**
 * Adapts setTimeout or setInterval to the form the services expect: the delay comes first, and the
 * result cancels. clearTimeout ends intervals too, so one cancel function serves both.
 */
const timer = (start: (work: () => void, ms: number) => NodeJS.Timeout) => (ms: number, work: () => void) => {
  const id = start(work, ms)
  return () => clearTimeout(id)
}

/** A weighing that has just been shown. Recording takes two seconds. */
function show(scenario: Partial<Scenario> = {}, changes: Partial<WeighingServices> = {}) {
  const bluetooth = createSimulatedBluetooth(scenario)
  // Read when show runs, after beforeEach has installed the fake timers.
  const later = timer(globalThis.setTimeout)
  // The delay of record belongs to no step, so weighing.stop doesn't cancel it, just as a
  // confirmed weighing is recorded to the end.
  const calls = {
    vibrate: vi.fn(),
    toast: vi.fn(),
    bind: vi.fn(),
    explain: vi.fn(),
    record: vi.fn(() => new Promise<Outcome>(resolve => later(2000, () => resolve({ isSaved: true })))),
  }
  const weighing = new Weighing({
    later,
    every: timer(globalThis.setInterval),
    createScanner: () => createScaleScanner(bluetooth),
    isLocationRefused: async () => false,
    ...calls,
    ...changes,
  })
  weighing.show()

  // Looks every 50 ms, so a phase shorter than that can be missed. The 40 seconds exceed the
  // longest limit of the flow, and a phase already reached returns at once.
  async function reach(phase: Phase) {
    for (let ms = 0; ms < 40_000 && weighing.state.phase !== phase; ms += 50) await pass(50)
    expect(weighing.state.phase).toBe(phase)
  }
  // state is the live object, so it shows later changes too. A spy replaced through changes is not
  // the one returned here.
  return { weighing, state: weighing.state, bluetooth, reach, ...calls }
}

describe('with a bound scale', () => {
  it('shows its weight until it locks, and ignores other scales and broken frames', async () => {
    const { state, reach, bluetooth, vibrate } = show({ secondScale: true, brokenFrames: true }, bound)
    await reach('scanning')
    await reach('measuring')
    expect(state.weight).toBe('--.-')
    await pass(5500)
    expect(state).toMatchObject({ phase: 'measuring', weight: expect.stringMatching(/^62\.\d\d$/) })
    await reach('confirm')
    expect(state).toMatchObject({ weight: '62.35', isFirstBind: false })
    expect(vibrate).toHaveBeenCalledOnce()
    // Entering the confirm phase ended the step, and with it the scanner.
    expect(bluetooth.inUse()).toEqual(unused)
  })

  it('gives up after 30 seconds without a reading', async () => {
    const { state, reach, bluetooth } = show({ awake: false, secondScale: true }, bound)
    await reach('measuring')
    // reach can notice the phase up to 50 ms late, so at most 29,950 ms have passed here, and at
    // least 30,000 after the next 100.
    await pass(29_900)
    expect(state.phase).toBe('measuring')
    await pass(100)
    expect(state).toMatchObject({ phase: 'error', errorMsg: errorTexts.noWeight })
    expect(bluetooth.inUse()).toEqual(unused)
  })

  it('waits without limit once readings arrive, and can switch to another scale', async () => {
    const { weighing, state } = show({ lockAfter: null, secondScale: true }, bound)
    // Twice the limit: it raises an error only while no weight has been shown.
    await pass(60_000)
    expect(state.phase).toBe('measuring')
    weighing.rescan()
    await pass(20_000)
    // The count starts once the scanner runs, so 20 seconds give 19 ticks. The search limit of 15
    // seconds has passed without an error because scales were found.
    expect(state).toMatchObject({ phase: 'searching', searchSeconds: 19, boundScale: simulatedScale })
    weighing.selectDevice(secondScale)
    await pass(6000)
    // With zero digits the weight may differ by less than 0.5 kg, since the reading still varies
    // before the lock.
    expect(Number(state.weight)).toBeCloseTo(secondScale.weight, 0)
  })
})

describe('the search', () => {
  it('binds the scale that locks with the confirmation, and records once on a double tap', async () => {
    const { weighing, state, reach, bind, record, explain } = show()
    await reach('confirm')
    expect(state.isFirstBind).toBe(true)
    expect(bind).not.toHaveBeenCalled()
    void weighing.confirmWeight()
    // The first call has already taken the locked reading, so this one returns without recording.
    void weighing.confirmWeight()
    // Holds without advancing the clock, because confirmWeight runs synchronously up to the
    // recording.
    expect(state.phase).toBe('analyzing')
    await reach('done')
    expect(bind).toHaveBeenCalledExactlyOnceWith(simulatedScale)
    expect(record).toHaveBeenCalledOnce()
    expect(explain).toHaveBeenCalledOnce()
  })

  it('binds once on a double tap, and a lock just after the tap is not overwritten by the delayed scan', async () => {
    const { weighing, state, reach, bind, toast, vibrate } = show()
    await pass(6500)
    weighing.selectDevice(simulatedScale)
    // The first call has left the searching phase, so this one is ignored.
    weighing.selectDevice(simulatedScale)
    expect(bind).toHaveBeenCalledOnce()
    expect(toast).toHaveBeenCalledExactlyOnceWith('已选择 模拟体脂秤')
    await reach('confirm')
    // A timer left over from the selection would start another scan in this time and reset the
    // weight.
    await pass(60_000)
    expect(state).toMatchObject({ phase: 'confirm', weight: '62.35', isFirstBind: false })
    expect(vibrate).toHaveBeenCalledOnce()
  })

  it('lists a scale once, and the latest twenty other devices without reordering them', async () => {
    const otherDevices = ['未知设备', ...Array.from({ length: 21 }, (_, index) => `耳机${index}`)]
    const { state } = show({ awake: false, otherDevices })
    await pass(5000)
    // There are 22 names, and without the first two, 耳机1 to 耳机20 remain in the order they were
    // found.
    expect(state.nearby.otherDevices.map(({ name }) => name)).toEqual(otherDevices.slice(2))

    const withScale = show({ weakSignal: true })
    await pass(5000)
    expect(withScale.state.nearby.foundDevices).toEqual([{ ...simulatedScale, rssi: -85 }])
    expect(withScale.state.nearby.otherDevices).toMatchObject([{ name: '模拟耳机' }])
  })

  it('lights a bar for each 10 dBm, and none for an unknown signal', () => {
    // The limits themselves count as weaker: -49 gives four bars, but -50 gives three. 0 stands
    // for an unknown signal.
    expect([-49, -50, -55, -79, -85, 0].map(signalBars)).toEqual([4, 3, 3, 1, 0, 0])
  })
})

describe('errors', () => {
  // Each row holds a scenario, its text and whether the button to open Bluetooth is offered. The
  // row with both auth and adapter shows that the adapter text wins.
  it.each<[Partial<Scenario>, string, boolean]>([
    [{ awake: false }, errorTexts.noScale, false],
    [{ awake: false, otherDevices: [] }, errorTexts.noDevice, false],
    [{ adapter: 'off' }, '请先开启手机蓝牙', true],
    [{ adapter: 'refused' }, '请授权蓝牙权限', true],
    [{ discoveryFailure: 'auth adapter' }, '请先开启手机蓝牙', false],
    [{ discoveryFailure: 'busy' }, '蓝牙扫描失败，请确保手机蓝牙已开启', false],
  ])('explains %j', async (scenario, errorMsg, needOpenBluetooth) => {
    const { state } = show(scenario)
    // Covers the start delay of 300 ms and the search limit of 15,000, with 300 left for the
    // scanner to start.
    await pass(15_600)
    expect(state).toMatchObject({ phase: 'error', errorMsg, needOpenBluetooth })
  })

  it('does not search without the location permission', async () => {
    const { state, reach, bluetooth } = show({}, { isLocationRefused: async () => true })
    await reach('error')
    expect(state).toMatchObject({ errorMsg: errorTexts.locationRefused, needOpenBluetooth: true })
    // The refusal ends the search before a scanner is created.
    expect(bluetooth.inUse()).toEqual(unused)
  })

  it('goes on by itself when Bluetooth is switched on', async () => {
    const { reach, bluetooth } = show({ adapter: 'off' }, bound)
    await reach('error')
    // The failed step was never ended, so its scanner starts now. The phase stays at error until
    // the lock.
    bluetooth.switchAdapter(true)
    await reach('confirm')
  })

  it('keeps the reading for another try when the device could not save it', async () => {
    const record = vi.fn().mockResolvedValueOnce({ isSaved: false }).mockResolvedValue({ isSaved: true })
    const { weighing, state, reach } = show({}, { record })
    await reach('confirm')
    // This record resolves without a timer, so the call can be awaited directly.
    await weighing.confirmWeight()
    expect(state).toMatchObject({ phase: 'confirm', weight: '62.35' })
    await weighing.confirmWeight()
    expect(state.phase).toBe('done')
  })
})

describe('a scale that still repeats its locked frame', () => {
  /** The simulation starts a new measurement with each discovery; here the person stays on the scale. */
  async function staysLocked(changes: Partial<WeighingServices>) {
    const bluetooth = createSimulatedBluetooth({ lockAfter: 1000 })
    let repeated: FoundDevice | undefined
    let isOnScale = true
    const onDeviceFound = (listener: (device: FoundDevice) => void) =>
      bluetooth.onDeviceFound(device => {
        // Remembers only the first locked frame, so the same measurement is repeated in later
        // scans.
        if (parseScaleAdvertisement(device)?.isLocked) repeated ??= device
        // While the person stays on the scale, the remembered frame replaces whatever is found;
        // before a lock there is none and devices pass unchanged.
        listener((isOnScale && repeated) || device)
      })
    // All scanners of this flow share one simulation, so the repeated frame outlives a new scan.
    // The bluetooth returned by show is not the one in use here.
    const shown = show({}, { ...changes, createScanner: () => createScaleScanner({ ...bluetooth, onDeviceFound }) })
    await shown.reach('confirm')
    return { ...shown, stepOnAgain: () => (isOnScale = false) }
  }

  it.each<[string, (weighing: Weighing) => unknown]>([
    ['refused', weighing => weighing.retryWeight()],
    ['recorded', weighing => weighing.confirmWeight().then(() => weighing.startFlow())],
  ])('is not offered again once that measurement was %s', async (_, answer) => {
    const { weighing, state, reach, stepOnAgain } = await staysLocked(bound)
    // Not awaited, because the recording finishes only when reach advances the clock.
    answer(weighing)
    await reach('measuring')
    await pass(500)
    // The repeated frame still arrives, but sets mustStepOff instead of a weight.
    expect(state).toMatchObject({ phase: 'measuring', weight: '--.-', mustStepOff: true })
    // From now on the simulation's own frames come through, and their new measurement isn't
    // answered yet.
    stepOnAgain()
    await reach('confirm')
  })

  it('is listed, but not asked about, after the binding was skipped', async () => {
    const { weighing, state, bind } = await staysLocked({})
    weighing.skipBind()
    await pass(20_000)
    // The list takes readings without asking whether they were answered; only the lock is
    // suppressed.
    expect(state).toMatchObject({ phase: 'searching', nearby: { foundDevices: [simulatedScale] } })
    expect(bind).not.toHaveBeenCalled()
  })

  it('is offered again when the page was hidden before an answer', async () => {
    const { weighing, reach } = await staysLocked(bound)
    // Stopping drops the locked reading without marking it as answered, so the same frame counts
    // as a new lock.
    weighing.stop()
    weighing.show()
    await reach('confirm')
  })
})

describe('leaving', () => {
  type Shown = ReturnType<typeof show>
  // confirmWeight isn't awaited, since its recording needs the clock that reach advances.
  const confirm = async ({ weighing, reach }: Shown, then: Phase) => {
    await reach('confirm')
    void weighing.confirmWeight()
    await reach(then)
  }

  // Each row names a moment, its scenario, the way there and how often record must have been
  // called, which is once only after a confirmation.
  it.each<[string, Partial<Scenario>, (shown: Shown) => Promise<unknown>, number]>([
    ['idle', {}, () => pass(100), 0],
    ['searching, while the adapter opens', {}, () => pass(400), 0],
    ['searching', {}, () => pass(3000), 0],
    ['just after selecting', {}, ({ weighing }) => pass(3000).then(() => weighing.selectDevice(simulatedScale)), 0],
    ['scanning', {}, ({ weighing, reach }) => reach('confirm').then(() => weighing.retryWeight()), 0],
    ['measuring', {}, shown => shown.reach('confirm').then(() => (shown.weighing.retryWeight(), pass(3000))), 0],
    ['confirm', {}, ({ reach }) => reach('confirm'), 0],
    ['analyzing', {}, shown => confirm(shown, 'analyzing'), 1],
    ['done', {}, shown => confirm(shown, 'done'), 1],
    ['error, waiting for Bluetooth', { adapter: 'off' }, ({ reach }) => reach('error'), 0],
    ['error, after the time-out', { awake: false }, ({ reach }) => reach('error'), 0],
  ])('in %s leaves no scan and no timer', async (_, scenario, getThere, records) => {
    const shown = show(scenario)
    const { weighing, state, bluetooth, record } = shown
    await getThere(shown)
    // Copied before stop, because state is live and the phase is compared again at the end.
    const { phase } = state
    weighing.stop()
    // A scanner that still waited for the adapter would start here.
    bluetooth.switchAdapter(true)
    // A stopped analysis still runs its two-second recording, which must finish before the timers
    // are counted.
    await pass(phase === 'analyzing' ? 2000 : 0)

    expect(bluetooth.inUse()).toEqual(unused)
    expect(vi.getTimerCount()).toBe(0)
    expect(state.phase).toBe(phase)
    expect(record).toHaveBeenCalledTimes(records)
  })

  it('while the location permission is asked starts no search', async () => {
    let answer: (isRefused: boolean) => void = () => {}
    const { weighing, bluetooth } = show({}, { isLocationRefused: () => new Promise(resolve => (answer = resolve)) })
    // Past the start delay, so the permission question is pending when the flow stops.
    await pass(1000)
    weighing.stop()
    answer(false)
    await pass(1000)
    expect(bluetooth.inUse()).toEqual(unused)
  })

  it('and returning during the analysis keeps the late result off the new flow', async () => {
    const shown = show()
    await confirm(shown, 'analyzing')
    shown.weighing.stop()
    shown.weighing.show()
    // The recording ends after two of these three seconds, while the new flow is already scanning
    // the scale bound by the confirmation. Its outcome belongs to an ended step and is dropped.
    await pass(3000)
    expect(shown.state.phase).toBe('measuring')
    expect(shown.explain).not.toHaveBeenCalled()
  })
})
