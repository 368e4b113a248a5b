import { shallowReactive } from 'vue'
import { unknownDeviceName, type RawDevice, type ScaleReading } from '@/platform/bluetooth'
import { defaultScaleName } from './weighing.content'

export interface FoundScale {
  mac: string
  name: string
  /** In dBm; 0 when it isn't known. */
  rssi: number
}

interface OtherDevice {
  deviceId: string
  name: string
  rssi: number
}

const mostOtherDevices = 20

/** What one search has found. A device changes the lists only when it is first seen, so that they hold still. */
export function createNearbyDevices() {
  const foundDevices = shallowReactive<FoundScale[]>([])
  const otherDevices = shallowReactive<OtherDevice[]>([])
  const seenIds = new Set<string>()

  function addDevice({ deviceId, name, RSSI = 0 }: RawDevice) {
    if (!deviceId || name === unknownDeviceName || seenIds.has(deviceId)) return
    seenIds.add(deviceId)
    otherDevices.push({ deviceId, name, rssi: RSSI })
    if (otherDevices.length > mostOtherDevices) otherDevices.shift()
  }

  function addScale({ mac, deviceId, deviceName, RSSI = 0 }: ScaleReading) {
    if (foundDevices.some(scale => scale.mac === mac)) return
    foundDevices.push({ mac, name: deviceName || defaultScaleName, rssi: RSSI })
    // The scanner reports a device before it knows that it is a scale.
    const index = otherDevices.findIndex(device => device.deviceId === deviceId)
    if (index >= 0) otherDevices.splice(index, 1)
  }

  return { foundDevices, otherDevices, addDevice, addScale }
}

export type NearbyDevices = ReturnType<typeof createNearbyDevices>

/** How many of the four bars are lit. */
export const signalBars = (rssi: number) => (rssi ? [-50, -60, -70, -80].filter(limit => rssi > limit).length : 0)
