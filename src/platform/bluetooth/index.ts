/*
 * Hands out a Bluetooth object at once while the implementation behind it is still being imported.
 * Every method chains on one shared promise, so calls made during loading reach the implementation
 * in the order they were made.
 */
import { DeviceError } from '@/kit/error'
import { isSimulated } from '@/settings'
import type { Bluetooth, RemoveListener } from './contract'

export type { Bluetooth } from './contract'
export type { ScaleReading } from './scaleProtocol'
export { createScaleScanner, ScanFailure, unknownDeviceName, type RawDevice, type ScaleScanner } from './scaleScanner'

async function loadVersion(): Promise<Bluetooth> {
  // A build leaves the simulation's file out only if it can rule the import out without looking into another module.
  if ((import.meta.env.DEV || import.meta.env.VITE_SIMULATE === 'on') && isSimulated) {
    return (await import('./simulatedScale')).createAppSimulation()
  }
  return (await import('./realBluetooth')).realBluetooth
}

/** The device's Bluetooth, or the simulation. It is loaded now; calls wait for that and keep their order. */
export function deviceBluetooth(): Bluetooth {
  const version = loadVersion()
  // This only logs. `version` itself stays rejected, so after a failed import each call that
  // returns a promise rejects too.
  version.catch((error: unknown) => console.warn('[bluetooth] not loaded', error))

  function listenOnceLoaded(add: (bluetooth: Bluetooth) => RemoveListener): RemoveListener {
    const added = version.then(add, () => undefined)
    // Removal waits for the adding, so a listener dropped during loading is still taken off. After
    // a failed import there is nothing to remove.
    return () => void added.then(remove => remove?.())
  }

  // Both methods exist here even when the implementation lacks them, as that isn't known before
  // loading. The lack shows as a rejection.
  const optional = (ability: 'askLocationPermission' | 'openAppSettings') => () =>
    version.then(bluetooth => bluetooth[ability]?.() ?? Promise.reject(new DeviceError(`${ability}:fail unsupported`)))

  return {
    isAvailable: () => version.then(bluetooth => bluetooth.isAvailable()),
    open: () => version.then(bluetooth => bluetooth.open()),
    close: () => version.then(bluetooth => bluetooth.close()),
    startDiscovery: () => version.then(bluetooth => bluetooth.startDiscovery()),
    stopDiscovery: () => version.then(bluetooth => bluetooth.stopDiscovery()),
    onAdapterChange: listener => listenOnceLoaded(bluetooth => bluetooth.onAdapterChange(listener)),
    onDeviceFound: listener => listenOnceLoaded(bluetooth => bluetooth.onDeviceFound(listener)),
    askLocationPermission: optional('askLocationPermission'),
    openAppSettings: optional('openAppSettings'),
  }
}
