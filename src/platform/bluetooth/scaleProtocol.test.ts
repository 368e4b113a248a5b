/*
 * Checks the scale protocol from hex text: finding a frame within advertising data, decoding its
 * weight and impedance, and turning a whole advertisement into a reading. The cases build on one
 * 15-byte frame and change a field or the bytes around it.
 */
import { describe, expect, it } from 'vitest'
import { decodeScaleFrame, findScaleFrame, parseScaleAdvertisement } from './scaleProtocol'

const bytes = (hex: string) => Uint8Array.from(Buffer.from(hex.replaceAll(' ', ''), 'hex'))
/**
 * Marker C0, sequence 01, weight, impedance, product 0102, flags, then six address bytes.
 */
const frameText = ({ weight = '0276', impedance = '01F4', flags = '21' } = {}) =>
  `C001${weight}${impedance}0102${flags}AABBCCDDEEFF`
const frame = frameText()

describe('findScaleFrame', () => {
  // A structure's length byte counts the type byte too: 0x10 is FF plus 15 frame bytes, and 0x11
  // leaves room for the extra 99.
  it.each([
    ['alone', frame],
    ['in a structure', `10FF ${frame}`],
    ['after other structures, with more bytes behind it', `020106 11FF ${frame} 99`],
    ['after a structure that is too short for a frame', `0FFF ${frame.slice(0, 28)} 10FF ${frame}`],
  ])('finds a frame %s', (_, data) => expect(findScaleFrame(bytes(data))).toEqual(bytes(frame)))

  it.each([
    ['14 bytes', frame.slice(0, 28)],
    ['a structure behind a length of 0', `00 10FF ${frame}`],
    ['a structure that runs past the end', `11FF ${frame}`],
    ['a structure of another type', `1016 ${frame}`],
    ['data with another marker', `10FF C1${frame.slice(2)}`],
  ])('finds none in %s', (_, data) => expect(findScaleFrame(bytes(data))).toBeNull())
})

describe('decodeScaleFrame', () => {
  // Flag bits 0x02 and 0x04 choose the decimals, 0x08 and 0x10 the unit. 0x056D is 1389, so 138.9
  // pounds or 63 kg. For stones the two bytes are separate: 0x0A is 10 stones and 0x5A is 9.0
  // pounds, together 149 pounds or 67.59 kg. The limits, 5 and 250 kg, are themselves accepted.
  it.each([
    ['kg', '0276', '00', 63],
    ['kg without decimals', '003F', '02', 63],
    ['kg with two decimals', '0276', '04', 6.3],
    ['kg with both decimal bits', '0276', '06', 63],
    ['jin', '0276', '08', 31.5],
    ['pounds', '056D', '10', 63],
    ['stones and pounds', '0A5A', '18', 67.59],
    ['4.99 kg', '01F3', '04', undefined],
    ['5 kg', '01F4', '04', 5],
    ['250 kg', '61A8', '04', 250],
    ['250.01 kg', '61A9', '04', undefined],
  ])('reads %s', (_, weight, flags, kilos) => {
    expect(decodeScaleFrame(bytes(frameText({ weight, flags })))?.weight).toBe(kilos)
  })

  it.each([
    ['0000', false],
    ['0001', true],
    ['FFFE', true],
    ['FFFF', false],
  ])('tells whether %s is an impedance', (impedance, measured) => {
    expect(decodeScaleFrame(bytes(frameText({ impedance })))?.hasImpedance).toBe(measured)
  })
})

describe('parseScaleAdvertisement', () => {
  const data = bytes(`020106 10FF ${frame}`)

  it('reads every field', () => {
    expect(parseScaleAdvertisement({ deviceId: 'id', RSSI: -55, data })).toMatchObject({
      seq: 1,
      weightRaw: 630,
      weightDisplay: '63.0',
      resistance: 500,
      productId: 258,
      isBodyFatScale: true,
      isLocked: true,
      unit: 'kg',
      mac: 'AA:BB:CC:DD:EE:FF',
      hexString: frame,
      deviceName: '体脂秤-EE:FF',
      RSSI: -55,
    })
  })

  it('prefers the local name, and names only a device with an id', () => {
    const names = { name: '秤', localName: '我的秤' }
    expect(parseScaleAdvertisement({ deviceId: 'id', ...names, data })?.deviceName).toBe('我的秤')
    // Without an id the key itself has to be missing; a key holding undefined would fail here.
    expect(parseScaleAdvertisement({ ...names, data })).not.toHaveProperty('deviceName')
  })
})
