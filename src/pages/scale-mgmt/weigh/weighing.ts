import { shallowReactive } from 'vue'
import type { CompositionReport } from '@/health/body/composition/report'
import type { ScaleReading, ScaleScanner } from '@/platform/bluetooth'
import { createNearbyDevices, type FoundScale, type NearbyDevices } from './nearbyDevices'
import type { Outcome } from './recordWeighing'
import { defaultScaleName, errorTexts, startError } from './weighing.content'

export type Phase = 'idle' | 'searching' | 'scanning' | 'measuring' | 'confirm' | 'analyzing' | 'done' | 'error'

export type Scale = Pick<FoundScale, 'mac' | 'name'>

export interface WeighingState {
  phase: Phase
  boundScale?: Scale
  nearby: NearbyDevices
  searchSeconds: number
  /** Kilograms with two decimals. */
  weight: string
  /** The scale still shows a measurement that the person has confirmed or refused. */
  mustStepOff: boolean
  isFirstBind: boolean
  report?: CompositionReport
  errorMsg: string
  needOpenBluetooth: boolean
}

type Timer = (ms: number, work: () => void) => () => void

/** All that the weighing needs from the device and the app. */
export interface WeighingServices {
  later: Timer
  every: Timer
  createScanner: () => ScaleScanner
  isLocationRefused: () => Promise<boolean>
  vibrate: () => void
  toast: (text: string) => void
  boundScale?: Scale
  bind: (scale: Scale) => void
  record: (reading: ScaleReading) => Promise<Outcome>
  /** Called only while the person is still waiting for this weighing. */
  explain: (outcome: Outcome) => void
}

const startDelay = 300
const selectDelay = 500
const searchLimit = 15_000
const measureLimit = 30_000

const noWeight = '--.-'

const initialView = () => ({ weight: noWeight, mustStepOff: false, nearby: createNearbyDevices(), searchSeconds: 0 })

const measurementOf = ({ mac, seq }: ScaleReading) => `${mac}_${seq}`

const scaleOf = ({ mac, deviceName }: ScaleReading) => ({ mac, name: deviceName || defaultScaleName })

/**
 * The flow of a weighing. It moves in steps: each has its own scanner and timers, which end with it, and whatever
 * arrives for an earlier step is dropped.
 */
export class Weighing {
  readonly state: WeighingState
  private step = new AbortController()
  /** The locked reading that waits for the person's answer. */
  private locked?: ScaleReading
  /** A scale repeats its locked frame for a while, and a new scanner would report it as a new lock. */
  private answeredMeasurement = ''

  constructor(private readonly services: WeighingServices) {
    this.state = shallowReactive({
      ...initialView(),
      phase: 'idle',
      boundScale: services.boundScale,
      isFirstBind: false,
      errorMsg: '',
      needOpenBluetooth: false,
    })
  }

  show() {
    this.enter('idle', initialView())
    this.later(startDelay, () => this.startFlow())
  }

  /** Ends the scan and all timers. A confirmed weighing is still recorded. */
  stop() {
    this.step.abort()
    this.locked = undefined
  }

  startFlow() {
    void (this.state.boundScale ? this.startScan() : this.startSearching())
  }

  /** The bound scale stays bound until another one is selected. */
  rescan() {
    void this.startSearching()
  }

  selectDevice({ mac, name }: Scale) {
    if (this.state.phase !== 'searching') return
    this.bind({ mac, name })
    this.enter('scanning')
    this.services.toast(`已选择 ${name}`)
    this.later(selectDelay, () => void this.startScan())
  }

  retryWeight() {
    if (this.takeLocked()) void this.startScan()
  }

  skipBind() {
    if (this.takeLocked()) void this.startSearching()
  }

  async confirmWeight() {
    const reading = this.takeLocked()
    if (!reading) return
    if (!this.state.boundScale) this.bind(scaleOf(reading))
    const step = this.enter(reading.hasImpedance ? 'analyzing' : 'confirm')
    const outcome = await this.services.record(reading)
    if (step.aborted) return
    if (!outcome.isSaved) return this.askToConfirm(reading)
    this.enter('done', { report: outcome.report })
    this.services.explain(outcome)
  }

  private async startSearching() {
    const step = this.enter('searching', initialView())
    const isRefused = await this.services.isLocationRefused()
    if (step.aborted) return
    if (isRefused) return void this.enter('error', { errorMsg: errorTexts.locationRefused, needOpenBluetooth: true })
    if (!(await this.listen('[weigh] 搜索启动失败:'))) return
    this.onStepEnd(this.services.every(1000, () => this.state.searchSeconds++))
    this.later(searchLimit, () => {
      const { foundDevices, otherDevices } = this.state.nearby
      if (foundDevices.length) return
      this.enter('error', { errorMsg: otherDevices.length ? errorTexts.noScale : errorTexts.noDevice })
    })
  }

  private async startScan() {
    this.enter('scanning', initialView())
    if (!(await this.listen('[weigh] 扫描启动失败:'))) return
    this.state.phase = 'measuring'
    this.later(measureLimit, () => {
      if (this.state.weight === noWeight) this.enter('error', { errorMsg: errorTexts.noWeight })
    })
  }

  /** Starts a scanner for this step. False if it fails, or if the step ends before it runs. */
  private async listen(logText: string): Promise<boolean> {
    const scanner = this.services.createScanner()
    this.onStepEnd(() => scanner.close())
    scanner.on('rawdevice', device => this.state.nearby.addDevice(device))
    scanner.on('data', reading => this.onReading(reading))
    scanner.on('locked', reading => this.onLock(reading))
    try {
      return await scanner.startScan()
    } catch (failure) {
      console.warn(logText, failure)
      // The step goes on: its scanner starts by itself once Bluetooth is switched on.
      Object.assign(this.state, { phase: 'error', ...startError(failure) })
      return false
    }
  }

  private onReading(reading: ScaleReading) {
    if (this.state.phase === 'searching') return this.state.nearby.addScale(reading)
    if (!this.isOwnScale(reading)) return
    this.state.mustStepOff = this.isAnswered(reading)
    if (!this.state.mustStepOff) this.state.weight = reading.weight.toFixed(2)
  }

  private onLock(reading: ScaleReading) {
    if (!this.isOwnScale(reading) || this.isAnswered(reading)) return
    this.services.vibrate()
    this.askToConfirm(reading)
  }

  private askToConfirm(reading: ScaleReading) {
    this.enter('confirm', { weight: reading.weight.toFixed(2), isFirstBind: !this.state.boundScale })
    this.locked = reading
  }

  /** A locked reading is answered once, so a second tap finds none. */
  private takeLocked(): ScaleReading | undefined {
    const reading = this.locked
    this.locked = undefined
    if (reading) this.answeredMeasurement = measurementOf(reading)
    return reading
  }

  private isAnswered(reading: ScaleReading) {
    return measurementOf(reading) === this.answeredMeasurement
  }

  private isOwnScale({ mac }: ScaleReading) {
    return !this.state.boundScale || this.state.boundScale.mac === mac
  }

  private bind(scale: Scale) {
    this.services.bind(scale)
    this.state.boundScale = scale
  }

  /** Ends the current step and begins the next. */
  private enter(phase: Phase, changes: Partial<WeighingState> = {}): AbortSignal {
    this.stop()
    this.step = new AbortController()
    Object.assign(this.state, changes, { phase })
    return this.step.signal
  }

  private later(ms: number, work: () => void) {
    this.onStepEnd(this.services.later(ms, work))
  }

  private onStepEnd(cleanUp: () => void) {
    this.step.signal.addEventListener('abort', cleanUp)
  }
}
