import { DeviceError } from '@/kit/error'
import { toast } from '@/kit/overlay'
import type { Bluetooth, FoundDevice } from './contract'
import { parseScaleAdvertisement, type ScaleReading } from './scaleProtocol'

/** Any device nearby, scale or not. */
export interface RawDevice {
  deviceId?: string
  name: string
  RSSI?: number
}

export interface ScannerEvents {
  rawdevice: RawDevice
  /** A reading that wasn't reported before. */
  data: ScaleReading
  /** Follows "data" when that reading is stable. */
  locked: ScaleReading
}

/** Why a scan didn't start: `errMsg` is the device's text, `friendlyMsg` the one to show. */
export class ScanFailure extends DeviceError {
  constructor(
    errMsg: string,
    readonly friendlyMsg: string,
    readonly needOpenBluetooth = false,
  ) {
    super(errMsg)
  }
}

export const unknownDeviceName = '未知设备'

/** An adapter that has just been opened or switched on needs a moment before it can search. */
const warmUpMs = 300

export type ScaleScanner = ReturnType<typeof createScaleScanner>

/** Turns the advertisements around the phone into readings of scales, each reported once. */
export function createScaleScanner(bluetooth: Bluetooth) {
  const readings = createReadings()
  let scan: Scan | undefined
  let usesAdapter = false

  /**
   * True once the discovery runs, false if it was stopped before that; rejects with a `ScanFailure`. After a failure
   * with `needOpenBluetooth`, the discovery starts by itself when Bluetooth is switched on.
   */
  function startScan(): Promise<boolean> {
    if (scan?.state === 'running') return Promise.resolve(true)
    if (scan?.state === 'starting') return scan.started
    stopScan()
    usesAdapter = true
    scan = new Scan(bluetooth, readings.receive)
    return scan.started
  }

  /** Also cancels a pending start. Readings that were reported stay known. */
  function stopScan(): void {
    scan?.stop()
    scan = undefined
  }

  function close(): void {
    stopScan()
    readings.forget()
    // By the time of a second `close`, the adapter may be in use by another scanner.
    if (usesAdapter) bluetooth.close().catch(() => toast('加载失败，请重试'))
    usesAdapter = false
  }

  return {
    on: readings.on,
    startScan,
    stopScan,
    close,
    getFoundDevices: readings.latest,
    isScanning: () => scan?.state === 'running',
  }
}

function createReadings() {
  const listeners: { [Event in keyof ScannerEvents]?: (payload: ScannerEvents[Event]) => void } = {}
  const latestByMac = new Map<string, ScaleReading>()
  const seen = new Set<string>()

  /** An event has one listener; a second replaces the first. */
  function on<Event extends keyof ScannerEvents>(event: Event, listener: NonNullable<(typeof listeners)[Event]>): void {
    listeners[event] = listener
  }

  function emit<Event extends keyof ScannerEvents>(event: Event, payload: ScannerEvents[Event]): void {
    try {
      listeners[event]?.(payload)
    } catch (error) {
      console.error('[scaleScanner] listener error:', error)
    }
  }

  function receive(device: FoundDevice): void {
    const { deviceId, localName, name, RSSI } = device
    emit('rawdevice', { deviceId, name: localName || name || unknownDeviceName, RSSI })
    const reading = parseScaleAdvertisement(device)
    if (!reading) return
    const key = `${reading.mac}_${reading.seq}_${reading.isLocked ? 'L' : reading.weightRaw}`
    if (seen.has(key)) return
    seen.add(key)
    latestByMac.set(reading.mac, reading)
    emit('data', reading)
    if (reading.isLocked) emit('locked', reading)
  }

  function forget(): void {
    latestByMac.clear()
    seen.clear()
  }

  return { on, receive, forget, latest: () => [...latestByMac.values()] }
}

/** One discovery, from opening the adapter until `stop`. After that it makes no more calls. */
class Scan {
  state: 'starting' | 'running' | 'failed' | 'stopped' = 'starting'
  readonly started: Promise<boolean>
  private readonly cleanUps: (() => void)[] = []

  constructor(
    private readonly bluetooth: Bluetooth,
    private readonly onDevice: (device: FoundDevice) => void,
  ) {
    const stopped = new Promise<boolean>(resolve => this.cleanUps.push(() => resolve(false)))
    this.started = Promise.race([stopped, this.start()])
  }

  stop(): void {
    this.state = 'stopped'
    for (const cleanUp of this.cleanUps) cleanUp()
  }

  private isStopped = () => this.state === 'stopped'

  private async start(): Promise<boolean> {
    const available = await this.bluetooth.isAvailable().catch(() => false)
    if (this.isStopped()) return false
    if (available) return this.discover()
    try {
      await this.bluetooth.open()
    } catch (error) {
      if (this.isStopped()) return false
      console.warn('[scaleScanner] 打开蓝牙适配器失败:', error)
      this.state = 'failed'
      this.discoverWhenAvailable()
      throw new ScanFailure(messageOf(error) || 'open:fail', '请先开启手机蓝牙，开启后将自动连接体脂秤', true)
    }
    return !this.isStopped() && this.discoverAfterWarmUp()
  }

  private discoverWhenAvailable(): void {
    const removeListener = this.bluetooth.onAdapterChange(available => {
      if (!available) return
      removeListener()
      // Nobody waits for this start, and `discover` logs its failure.
      this.discoverAfterWarmUp().catch(() => {})
    })
    this.cleanUps.push(removeListener)
  }

  private discoverAfterWarmUp(): Promise<boolean> {
    return new Promise(resolve => {
      const timer = setTimeout(() => resolve(this.discover()), warmUpMs)
      this.cleanUps.push(() => clearTimeout(timer))
    })
  }

  private async discover(): Promise<boolean> {
    this.cleanUps.push(() => {
      this.bluetooth.stopDiscovery().catch((error: unknown) => console.warn('[scaleScanner] 停止扫描失败:', error))
    })
    try {
      await this.bluetooth.startDiscovery()
    } catch (error) {
      if (this.isStopped()) return false
      console.warn('[scaleScanner] 开始扫描失败:', error)
      this.state = 'failed'
      throw new ScanFailure(messageOf(error), discoveryAdvice(messageOf(error)))
    }
    if (this.isStopped()) return false
    this.state = 'running'
    this.cleanUps.push(this.bluetooth.onDeviceFound(this.onDevice))
    return true
  }
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : '')

function discoveryAdvice(errMsg: string): string {
  if (/location|position/.test(errMsg)) return '安卓手机需要开启定位权限才能搜索蓝牙设备，请在系统设置中开启定位'
  return /auth|deny/.test(errMsg) ? '请授权蓝牙权限后重试' : '蓝牙扫描失败，请确保手机蓝牙已开启'
}
