/** A `Bluetooth` without hardware, for tests and for trying the app out. Somebody steps on its scale at every discovery. */
import { DeviceError } from '@/kit/error'
import { parseJSONSafe } from '@/lib/json'
import { listen, type Bluetooth, type FoundDevice } from './contract'
import { scaleFrameMarker } from './scaleProtocol'

export interface Scenario {
  /** "refused": the permission was not given. */
  adapter: 'on' | 'off' | 'refused'
  /** If not empty, starting a discovery fails with this text. */
  discoveryFailure: string
  /** False: nobody steps on the scale, so it stays silent. */
  awake: boolean
  /** Kilograms. */
  weight: number
  /** 0: measured in socks. */
  impedance: number
  /** Milliseconds from the start of the discovery; null: the weight never settles. */
  lockAfter: number | null
  /** -85 dBm, and two of three frames are lost. */
  weakSignal: boolean
  /** A neighbour's scale, which locks earlier. */
  secondScale: boolean
  /** Every frame is followed by one that is cut off, wrongly marked or implausible. */
  brokenFrames: boolean
  /** Names of devices nearby that are no scales. */
  otherDevices: string[]
  framesPerSecond: number
}

export const defaultScenario: Scenario = {
  adapter: 'on',
  discoveryFailure: '',
  awake: true,
  weight: 62.35,
  impedance: 520,
  lockAfter: 6000,
  weakSignal: false,
  secondScale: false,
  brokenFrames: false,
  otherDevices: ['模拟耳机'],
  framesPerSecond: 10,
}

/** The sample person of the local back end has bound this address. */
export const simulatedScale = { mac: 'C8:B2:1E:5A:07:3D', name: '模拟体脂秤' }
export const secondScale = { mac: 'C8:B2:1E:90:44:A1', name: '邻居的模拟体脂秤', weight: 78.2 }

/** Tests and scripts choose the app's scenario by storing a `Partial<Scenario>` as JSON under this `sessionStorage` key. */
export const scenarioKey = 'simulatedScale'

export interface SimulatedBluetooth extends Bluetooth {
  /** The person switches Bluetooth on or off. */
  switchAdapter(on: boolean): void
  /** All false and 0 when the app has cleaned up. */
  inUse(): { open: boolean; discovering: boolean; listeners: number }
}

let appSimulation: SimulatedBluetooth | undefined

/** The app's simulation, with the scenario that is chosen at this moment. */
export function createAppSimulation(): Bluetooth {
  appSimulation = createSimulatedBluetooth(parseJSONSafe(sessionStorage.getItem(scenarioKey), {}))
  return appSimulation
}

/** The one that the app made last, for tests of pages. */
export const latestSimulation = () => appSimulation

export function createSimulatedBluetooth(options: Partial<Scenario> = {}): SimulatedBluetooth {
  const scenario = { ...defaultScenario, ...options }
  const adapterListeners = new Set<(available: boolean) => void>()
  const deviceListeners = new Set<(device: FoundDevice) => void>()
  let adapter = scenario.adapter
  let open = false
  let seq = 0
  let timer: ReturnType<typeof setInterval> | undefined

  function requireAdapter(call: string): void {
    if (adapter !== 'on') throw new DeviceError(`${call}:fail ${adapter === 'off' ? 'adapter is off' : 'auth deny'}`)
  }

  function startBroadcast(): void {
    stopBroadcast()
    seq = (seq + 1) % 256
    let tick = 0
    timer = setInterval(() => {
      for (const device of advertisements(scenario, seq, ++tick)) deviceListeners.forEach(listener => listener(device))
    }, 1000 / scenario.framesPerSecond)
  }

  function stopBroadcast(): void {
    clearInterval(timer)
    timer = undefined
  }

  return {
    isAvailable: async () => open && adapter === 'on',
    async open() {
      open = true
      requireAdapter('open')
    },
    async close() {
      open = false
      stopBroadcast()
    },
    async startDiscovery() {
      requireAdapter('startDiscovery')
      if (!open) throw new DeviceError('startDiscovery:fail not open')
      if (scenario.discoveryFailure) throw new DeviceError(scenario.discoveryFailure)
      startBroadcast()
    },
    stopDiscovery: async () => stopBroadcast(),
    onAdapterChange: listener => listen(adapterListeners, listener),
    onDeviceFound: listener => listen(deviceListeners, listener),
    switchAdapter(on) {
      adapter = on ? 'on' : 'off'
      if (!on) stopBroadcast()
      adapterListeners.forEach(listener => listener(on))
    },
    inUse: () => ({ open, discovering: timer !== undefined, listeners: adapterListeners.size + deviceListeners.size }),
  }
}

/** What is received at one tick of a discovery. */
function advertisements(scenario: Scenario, seq: number, tick: number): FoundDevice[] {
  const ms = (tick * 1000) / scenario.framesPerSecond
  const found = scenario.otherDevices.map((name): FoundDevice => ({ deviceId: name, name, RSSI: -72 }))

  function receive({ mac, name }: typeof simulatedScale, RSSI: number, display: Display | null): void {
    if (!display) return
    const frames = [frameOf(mac, seq, display)]
    if (scenario.brokenFrames) frames.push(brokenFrame(mac, seq, tick))
    found.push(...frames.map(data => ({ deviceId: mac, localName: name, RSSI, data })))
  }

  const lost = scenario.weakSignal && tick % 3 !== 0
  if (scenario.awake && !lost) receive(simulatedScale, scenario.weakSignal ? -85 : -48, displayAt(ms, scenario))
  if (scenario.secondScale) receive(secondScale, -68, displayAt(ms * 1.25, { ...scenario, ...secondScale }))
  return found
}

interface Display {
  weight: number
  impedance: number
  locked: boolean
}

/** The steps of a weighing, as shares of the time until the lock. */
const steps = { stepOn: 0.15, standing: 0.3, impedance: 0.8, lock: 1, stepOff: 1.5, asleep: 1.7 }

/** What the scale shows `ms` after the discovery began; null while it sleeps. */
function displayAt(ms: number, { weight, impedance, lockAfter }: Scenario): Display | null {
  const progress = lockAfter === null ? Math.min(ms / 6000, 0.6) : ms / lockAfter
  if (progress < steps.stepOn || progress >= steps.asleep) return null
  if (progress >= steps.stepOff) return { weight: 0, impedance: 0, locked: false }
  if (progress >= steps.lock) return { weight, impedance, locked: true }
  const load = Math.min(1, progress / steps.standing)
  const sway = 1.5 * (steps.lock - progress) ** 2 * Math.sin(ms / 170)
  return { weight: weight * load + sway, impedance: progress < steps.impedance ? 0 : impedance, locked: false }
}

const productId = 1
/** A body-fat scale that shows kilograms with two decimals. */
const flags = 0x24

function frameOf(mac: string, seq: number, { weight, impedance, locked }: Display): Uint8Array {
  const numbers = [Math.round(weight * 100), impedance, productId].flatMap(number => [number >> 8, number & 0xff])
  const address = mac.split(':').map(byte => parseInt(byte, 16))
  return Uint8Array.of(scaleFrameMarker, seq, ...numbers, flags | Number(locked), ...address)
}

/** Each claims to be locked, so a test notices when one is accepted. */
function brokenFrame(mac: string, seq: number, tick: number): Uint8Array {
  const locked = (weight: number) => frameOf(mac, seq, { weight, impedance: 0, locked: true })
  if (tick % 3 === 0) return locked(99).subarray(0, -1)
  return tick % 3 === 1 ? locked(99).fill(0, 0, 1) : locked(600)
}
