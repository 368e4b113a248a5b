/** The phone's Bluetooth, through Capacitor's plugin. Most browsers can't scan; there, opening or the discovery fails. */
import { Capacitor } from '@capacitor/core'
import { BleClient, ScanMode, type ScanResult } from '@capacitor-community/bluetooth-le'
import { DeviceError } from '@/kit/error'
import { listen, type Bluetooth, type FoundDevice } from './contract'
import { findScaleFrame } from './scaleProtocol'

const adapterListeners = new Set<(available: boolean) => void>()
const deviceListeners = new Set<(device: FoundDevice) => void>()
let isOpen = false
let initializing: Promise<void> | undefined
let lastCall: Promise<unknown> = Promise.resolve()

/** Each call waits for the one before, so that closing one scanner can't end the discovery of the next. */
function inOrder<Result>(name: string, work: () => Promise<Result>): () => Promise<Result> {
  return () => {
    const call = lastCall.then(work).catch((error: unknown) => {
      const reason = error instanceof Error ? error.message : String(error)
      throw new DeviceError(`${name}:fail ${/denied/i.test(reason) ? 'auth deny' : reason}`)
    })
    lastCall = call.catch(() => {})
    return call
  }
}

/** This asks for all permissions, Android's location among them. Opening reuses the answer instead of asking again. */
const initialize = () => (initializing ??= BleClient.initialize())

async function open(): Promise<void> {
  await initialize().finally(() => (initializing = undefined))
  isOpen = true
  await BleClient.startEnabledNotifications(available => adapterListeners.forEach(listener => listener(available)))
  if (!(await BleClient.isEnabled())) throw new Error('adapter is off')
}

async function close(): Promise<void> {
  if (!isOpen) return
  isOpen = false
  await Promise.all([BleClient.stopLEScan(), BleClient.stopEnabledNotifications()])
}

async function startDiscovery(): Promise<void> {
  // Without the location service, Android starts a scan that finds nothing.
  if (Capacitor.getPlatform() === 'android' && !(await BleClient.isLocationEnabled()))
    throw new Error('location is off')
  await BleClient.requestLEScan({ allowDuplicates: true, scanMode: ScanMode.SCAN_MODE_LOW_LATENCY }, result => {
    const device = foundDevice(result)
    deviceListeners.forEach(listener => listener(device))
  })
}

export const realBluetooth: Bluetooth = {
  isAvailable: inOrder('isAvailable', async () => isOpen && BleClient.isEnabled()),
  open: inOrder('open', open),
  close: inOrder('close', close),
  onAdapterChange: listener => listen(adapterListeners, listener),
  startDiscovery: inOrder('startDiscovery', startDiscovery),
  stopDiscovery: inOrder('stopDiscovery', () => BleClient.stopLEScan()),
  onDeviceFound: listener => listen(deviceListeners, listener),
  askLocationPermission: inOrder('askPermission', initialize),
  openAppSettings: inOrder('openSettings', () => BleClient.openAppSettings()),
}

function foundDevice({ device, localName, rssi, manufacturerData = {} }: ScanResult): FoundDevice {
  const data = Object.entries(manufacturerData).map(withCompanyNumber).find(findScaleFrame)
  return { deviceId: device.deviceId, name: device.name, localName, RSSI: rssi, data }
}

/** The plugin splits off the first two bytes as a company number, low byte first. The scale's frame begins with them. */
function withCompanyNumber([company, rest]: [string, DataView]): Uint8Array {
  const number = Number(company)
  return Uint8Array.of(number & 0xff, number >> 8, ...new Uint8Array(rest.buffer, rest.byteOffset, rest.byteLength))
}
