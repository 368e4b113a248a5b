/*
 * Runs the real Bluetooth module, mostly through a scanner, against spies on the plugin's client.
 * `phone` installs the spies and returns the callbacks that the module registered, so a test can
 * send advertisements or switch changes and see what is still running. The module's state and call
 * queue outlive each test, so cleanup has to pass through that queue.
 */
import { Capacitor } from '@capacitor/core'
import { BleClient, numbersToDataView, type ScanResult } from '@capacitor-community/bluetooth-le'
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { realBluetooth } from './realBluetooth'
import { createScaleScanner } from './scaleScanner'

beforeEach(async () => {
  // Waits for the calls of the test before.
  await realBluetooth.isAvailable()
  // Only now, because a `close` still queued from the last test has to meet that test's spies.
  vi.restoreAllMocks()
})

function newScanner() {
  const scanner = createScaleScanner(realBluetooth)
  onTestFinished(scanner.close)
  return scanner
}

/** A phone whose Bluetooth takes a moment to stop a scan. */
function phone({ enabled = true } = {}) {
  const radio: { report?: (result: ScanResult) => void; announce?: (enabled: boolean) => void } = {}
  vi.spyOn(BleClient, 'initialize').mockResolvedValue()
  vi.spyOn(BleClient, 'isEnabled').mockResolvedValue(enabled)
  vi.spyOn(BleClient, 'startEnabledNotifications').mockImplementation(
    async announce => void (radio.announce = announce),
  )
  vi.spyOn(BleClient, 'stopEnabledNotifications').mockImplementation(async () => void delete radio.announce)
  vi.spyOn(BleClient, 'requestLEScan').mockImplementation(async (_, report) => void (radio.report = report))
  vi.spyOn(BleClient, 'stopLEScan').mockImplementation(async () => {
    // The delay exposes a start that doesn't wait: the late `delete` would take away the new
    // scan's callback.
    await new Promise(resolve => setTimeout(resolve, 5))
    delete radio.report
  })
  return radio
}

describe('on a phone', () => {
  it('puts the company number back in front of the frame, low byte first', async () => {
    const radio = phone()
    const scanner = newScanner()
    await scanner.startScan()
    // Key 0x07C0 becomes the bytes C0 07, which complete the 15-byte frame. Its weight 0x0276 is
    // 630, read as 63.0 kg. Entry 76 becomes 4C 00 01 02, which is no frame, and is passed over.
    const rest = numbersToDataView([0x02, 0x76, 0x01, 0xf4, 0, 1, 0x21, 0xaa, 0xbb, 0xcc, 0xdd, 0xee, 0xff])
    const result: ScanResult = {
      device: { deviceId: 'id' },
      localName: '秤',
      rssi: -60,
      manufacturerData: { 76: numbersToDataView([1, 2]), [0x07c0]: rest },
    }
    radio.report?.({ device: { deviceId: 'no data' } })
    radio.report?.(result)
    expect(scanner.getFoundDevices()).toMatchObject([
      { hexString: 'C007027601F4000121AABBCCDDEEFF', seq: 7, weight: 63, deviceName: '秤', RSSI: -60 },
    ])
  })

  it('keeps the discovery of a new scanner when the old one is closed', async () => {
    const radio = phone()
    const old = newScanner()
    await old.startScan()
    old.close()
    await newScanner().startScan()
    old.close()
    // This call queues behind whatever the second `close` queued, so the check below sees the
    // final state.
    expect(await realBluetooth.isAvailable()).toBe(true)
    expect(radio.report).toBeDefined()
  })

  it('scans once Bluetooth is switched on, and lets go of it on closing', async () => {
    const radio = phone({ enabled: false })
    const scanner = newScanner()
    await expect(scanner.startScan()).rejects.toThrow('adapter')
    // `open` registers for switch changes before it rejects, so the callback is already there.
    radio.announce?.(true)
    await vi.waitUntil(scanner.isScanning, 5000)
    scanner.close()
    expect(await realBluetooth.isAvailable()).toBe(false)
    expect(radio).toEqual({})
  })

  it('asks for the permissions once a start, and tells a refusal', async () => {
    phone()
    const initialize = vi.spyOn(BleClient, 'initialize').mockRejectedValueOnce(new Error('Permission denied.'))
    const scanner = newScanner()
    await expect(realBluetooth.askLocationPermission?.()).rejects.toThrow('auth')
    await expect(scanner.startScan()).rejects.toThrow('auth')
    // Opening reuses the refused promise of the permission request and then forgets it, so the
    // next start asks again and succeeds.
    expect(initialize).toHaveBeenCalledOnce()
    expect(await scanner.startScan()).toBe(true)
  })

  it('tells when the location service of Android is off', async () => {
    phone()
    vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('android')
    vi.spyOn(BleClient, 'isLocationEnabled').mockResolvedValue(false)
    await expect(newScanner().startScan()).rejects.toMatchObject({ friendlyMsg: expect.stringContaining('定位') })
  })
})

// No spies are installed here, so the plugin's own web version answers.
it('fails to start in a browser without Bluetooth', async () => {
  await expect(newScanner().startScan()).rejects.toMatchObject({ needOpenBluetooth: true })
})
