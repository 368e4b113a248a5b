/**
 * The scale is never connected to. It broadcasts each reading as a frame of 15 bytes, numbers high byte first:
 *
 *   0 marker | 1 sequence | 2-3 weight | 4-5 impedance | 6-7 product | 8 flags | 9-14 MAC address
 *
 * Flags: bit 0 locked, bits 1-2 decimals, bits 3-4 unit, bit 5 body-fat scale.
 */
import type { FoundDevice } from './contract'

export const scaleFrameMarker = 0xc0

const frameLength = 15
const manufacturerDataType = 0xff
const noImpedance = [0, 0xffff]
const kilosInPound = 0.453592
const plausibleKilos = { min: 5, max: 250 }

const units = ['kg', 'jin', 'lb', 'st'] as const
const divisors = [10, 1, 100, 10] as const

type Unit = (typeof units)[number]

export interface ScaleReading {
  version: number
  /** Counts the weighings, 0 to 255. */
  seq: number
  weightRaw: number
  /** Kilograms, whatever unit the scale displays. */
  weight: number
  weightDisplay: string
  resistance: number
  hasImpedance: boolean
  productId: number
  isBodyFatScale: boolean
  /** The weight is stable. */
  isLocked: boolean
  unit: Unit
  decimalBits: number
  mac: string
  /** The whole frame, from which the server computes the body composition. */
  hexString: string
  timestamp: number
  deviceId?: string
  deviceName?: string
  RSSI?: number
}

/** Null unless the advertisement holds a plausible reading. */
export function parseScaleAdvertisement(device?: FoundDevice | null): ScaleReading | null {
  const frame = findScaleFrame(device?.data)
  const reading = frame && decodeScaleFrame(frame)
  if (!reading || !device?.deviceId) return reading
  const { deviceId, localName, name, RSSI } = device
  return { ...reading, deviceId, deviceName: localName || name || `体脂秤-${reading.mac.slice(-5)}`, RSSI }
}

/** The data is a series of structures (length, type, content), or the manufacturer data alone. */
export function findScaleFrame(data?: Uint8Array | null): Uint8Array | null {
  if (!data || data.length < frameLength) return null
  for (let at = 0; at < data.length - 2;) {
    const length = data[at] ?? 0
    const end = at + 1 + length
    if (!length || end > data.length) break
    if (data[at + 1] === manufacturerDataType && length > frameLength && data[at + 2] === scaleFrameMarker) {
      return data.subarray(at + 2, at + 2 + frameLength)
    }
    at = end
  }
  return data[0] === scaleFrameMarker ? data.subarray(0, frameLength) : null
}

export function decodeScaleFrame(frame: Uint8Array): ScaleReading | null {
  if (frame.length < frameLength || frame[0] !== scaleFrameMarker) return null
  const view = new DataView(frame.buffer, frame.byteOffset, frameLength)
  const flags = view.getUint8(8)
  const decimalBits = twoBits(flags, 1)
  const unit = units[twoBits(flags, 3)]
  const weightRaw = view.getUint16(2)
  const weight = Math.round(kilosOf(weightRaw, unit, divisors[decimalBits]) * 100) / 100
  if (weight < plausibleKilos.min || weight > plausibleKilos.max) return null

  const resistance = view.getUint16(4)
  const hex = Array.from(frame.subarray(0, frameLength), byte => byte.toString(16).padStart(2, '0').toUpperCase())
  return {
    version: scaleFrameMarker,
    seq: view.getUint8(1),
    weightRaw,
    weight,
    weightDisplay: weight.toFixed(1),
    resistance,
    hasImpedance: !noImpedance.includes(resistance),
    productId: view.getUint16(6),
    isBodyFatScale: Boolean(flags & 0x20),
    isLocked: Boolean(flags & 0x01),
    unit,
    decimalBits,
    mac: hex.slice(9).join(':'),
    hexString: hex.join(''),
    timestamp: Date.now(),
  }
}

const twoBits = (flags: number, from: number) => ((flags >> from) & 3) as 0 | 1 | 2 | 3

function kilosOf(raw: number, unit: Unit, divisor: number): number {
  switch (unit) {
    case 'kg':
      return raw / divisor
    case 'jin':
      return raw / divisor / 2
    case 'lb':
      return (raw / divisor) * kilosInPound
    case 'st':
      // The high byte holds the stones, the low byte the pounds.
      return (14 * (raw >> 8) + (raw & 0xff) / divisor) * kilosInPound
  }
}
