/** One advertisement of a device nearby. */
export interface FoundDevice {
  deviceId?: string
  name?: string
  localName?: string
  /** Signal strength in dBm. */
  RSSI?: number
  /** The whole advertising payload, or the manufacturer data alone. */
  data?: Uint8Array
}

export type RemoveListener = () => void

/**
 * What the app needs of the device's Bluetooth. Calls take effect in the order they were made, also when nobody waits
 * for them. They reject with a `DeviceError`, whose text has "adapter" when Bluetooth is off, "auth" when the
 * permission was refused, and "location" when the search needs the location service.
 */
export interface Bluetooth {
  /** The adapter is open and Bluetooth is switched on. */
  isAvailable(): Promise<boolean>
  open(): Promise<void>
  /** Also ends the discovery. */
  close(): Promise<void>
  onAdapterChange(listener: (available: boolean) => void): RemoveListener

  /** Reports every advertisement at once, repeats included, at the highest power. */
  startDiscovery(): Promise<void>
  stopDiscovery(): Promise<void>
  onDeviceFound(listener: (device: FoundDevice) => void): RemoveListener

  /** Android needs this permission for a discovery. Its state is `permission('location')` of `kit/device`. */
  askLocationPermission?(): Promise<void>
  /** Opens this app's permissions in the system's settings. */
  openAppSettings?(): Promise<void>
}

export function listen<Listener>(listeners: Set<Listener>, listener: Listener): RemoveListener {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
