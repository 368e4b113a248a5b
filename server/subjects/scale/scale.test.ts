/*
 * Tests the scale's routes by request: body composition from frames, the weighings with their link
 * to the archive and the check-ins, and binding. Every test signs in to a back end of its own, so
 * no records carry over. The clock stands still unless a test moves it, which is why exact times
 * can be expected.
 */
import { describe, expect, it } from 'vitest'
import type { ServerArchive } from '@/services/healthArchive'
import type { ListData } from '@/services/http'
import type { BoundScale, ScaleBodyData, ScaleRow } from '@/services/scale'
import { startBackEnd } from '../../testClient'

const phone = '13912345678'

/**
 * `call` sends the token with each request, and `history` gives the rows of the first page.
 */
async function signedIn() {
  const backEnd = startBackEnd()
  const { token } = await backEnd.signIn(phone)
  const call = <T>(path: string, body?: unknown, method?: string) => backEnd.send<T>(path, { body, method, token })
  const history = async () => (await call<ListData<ScaleRow>>('/scale/history?page=1&pageSize=10')).data?.list
  return { ...backEnd, call, history }
}

/** 63.0 in a frame of the scale, or what its bytes say in another unit. */
const frame = (weight: string, flags: string) => `C001${weight}01F40001${flags}AABBCCDDEEFF`
/**
 * Her height makes the expected index easy to trace: 63 / 1.6² = 24.61.
 */
const woman = { age: 54, height: 160, sex: 0, scaleType: 1 }

describe('the body composition', () => {
  // Each frame says 63 kg in its own way. 0x0276 is 630, so 63.0 kg. 0x04EC is 1260, so 126.0 jin,
  // which is halved. 0x056D is 1389, so 138.9 pounds, times 0.453592. 0x189C is 6300, which flags
  // 25 divide by 100 instead of 10.
  it.each([
    ['kilograms', frame('0276', '21')],
    ['jin', frame('04EC', '29')],
    ['pounds', frame('056D', '31')],
    ['hundredths', frame('189C', '25')],
  ])('comes from a weight in %s', async (_unit, hexString) => {
    const { call } = await signedIn()
    const { data } = await call<ScaleBodyData>('/scale/body-data', { ...woman, hexString })
    expect(data?.BMI).toBeCloseTo(24.61, 1)
  })

  it('is plausible', async () => {
    const { call } = await signedIn()
    const hexString = frame('0276', '21')
    const { data: her } = await call<ScaleBodyData>('/scale/body-data', { ...woman, hexString })
    const { data: him } = await call<ScaleBodyData>('/scale/body-data', {
      ...woman,
      hexString,
      age: 25,
      height: 175,
      sex: 1,
    })
    if (!her || !him) return expect.fail('No body data')
    expect(Object.values(her)).toHaveLength(24)
    expect(her.fatKg + her.notFatWeight).toBeCloseTo(63, 1)
    // Both sides come to ideal weight minus weight, here 56.32 - 63 = -6.68, because the ideal fat
    // cancels out.
    expect(her.controlFatKg + her.controlMuscleKg).toBeCloseTo(her.controlWeight, 1)
    // An index of 24.61 has reached the limits 18.5 and 24 but not 28, so the health level is 1 +
    // 2 and the obesity level 0.
    expect(her).toMatchObject({ healthLevel: 3, obesityLevel: 0 })
    // His index is 63 / 1.75² = 20.57, which gives health level 1 + 1. About 11.3% fat and 49.7%
    // muscle are both in the middle band, so the body type is 1 + 3 + 1 = 5.
    expect(him).toMatchObject({ healthLevel: 2, bodyType: 5 })
    expect(him.fatRate).toBeLessThan(her.fatRate)
  })

  // Each change replaces one field of a valid request, so nothing else can cause the refusal.
  // 0x0010 stands for 1.6 kg, below the limit of 5, and an undefined height disappears from the
  // JSON.
  it.each([
    ['no frame', { hexString: '' }],
    ['a frame of another device', { hexString: frame('0276', '21').replace('C0', 'C1') }],
    ['less than a person weighs', { hexString: frame('0010', '21') }],
    ['no height', { height: undefined }],
    ['no sex', { sex: 2 }],
  ])('is rejected for %s', async (_what, change) => {
    const { call } = await signedIn()
    const reply = await call('/scale/body-data', { ...woman, hexString: frame('0276', '21'), ...change })
    expect(reply).toMatchObject({ code: 400, message: expect.stringMatching(/./) })
  })
})

describe('weighings', () => {
  const bodyData = { BMI: 24.6, fatRate: 31 }
  // Without a `source` of "manual" this counts as measured and is stored. Of these fields the
  // server keeps weight, index, address and body data.
  const weighing = {
    weight: 63,
    bmi: 24.6,
    bodyData,
    resistance: 500,
    mac: 'AA:BB:CC:DD:EE:FF',
    height: 160,
    memberId: null,
  }

  it('are listed, also in the archive, newest first', async () => {
    const { call, history, advanceMinutes } = await signedIn()
    await call('/scale/record', { ...weighing, bodyData: null })
    // Gives the second weighing a later time, so that newest first can be told from the times.
    advanceMinutes(1)
    await call('/scale/record', { ...weighing, weight: 62.5 })
    const rows = [
      { weight: 62.5, measureTime: '2024-05-10 09:06:00', mac: 'AA:BB:CC:DD:EE:FF', bodyData },
      { weight: 63, measureTime: '2024-05-10 09:05:00', bodyData: null },
    ]
    expect(await history()).toMatchObject(rows)
    expect((await call<ScaleRow>('/scale/latest')).data).toMatchObject({ weight: 62.5 })
    const { data } = await call<ServerArchive>('/health-record/full')
    expect(data).toMatchObject({ scale: { recent: rows }, current: { bodyComposition: bodyData } })
  })

  it('exclude a typed weight, which may belong to another day', async () => {
    const { call, history } = await signedIn()
    const typed = {
      weight: 63,
      bmi: '24.6',
      bodyData: null,
      resistance: null,
      hexString: null,
      mac: null,
      source: 'manual',
    }
    // The typed weight is accepted with code 0, yet adds nothing to the history.
    expect(await call('/scale/record', typed)).toMatchObject({ code: 0 })
    expect(await history()).toEqual([])
  })

  it('are deleted with their check-in', async () => {
    const { call, history } = await signedIn()
    // Both check-ins fall on the day of the weighing, but only the second has its weight. The 62
    // must therefore survive the deletion and become the current weight again.
    await call('/checkin/weight/add', { weight: 62, measure_date: '2024-05-10' })
    await call('/checkin/weight/add', { weight: 63, measure_date: '2024-05-10' })
    await call('/scale/record', weighing)
    const path = `/scale/record/${(await history())?.[0]?.id}`
    expect(await call(path, undefined, 'DELETE')).toMatchObject({ code: 0 })
    expect(await call(path, undefined, 'DELETE')).toMatchObject({ code: 404 })
    const { data } = await call<ServerArchive>('/health-record/full')
    expect(data?.scale?.recent).toEqual([])
    expect(data?.vitals?.weight?.recent.map(({ weight }) => weight)).toEqual([62])
    expect(data?.current?.weight).toBe(62)
  })
})

it('binds a scale once, and unbinds it', async () => {
  const { call } = await signedIn()
  const scale = { mac: 'AA:BB:CC:DD:EE:FF', deviceName: '体脂秤-EE:FF' }
  const bound = async () => (await call<BoundScale[]>('/scale/list')).data
  await call('/scale/bind', scale)
  // Binding again without a name replaces the first entry, so the default name takes the place of
  // the one sent before.
  await call('/scale/bind', { mac: scale.mac })
  expect(await bound()).toEqual([{ mac: scale.mac, deviceName: '智能体脂秤', bindTime: '2024-05-10 09:05:00' }])
  expect(await call('/scale/bind', { mac: 'scale' })).toMatchObject({ code: 400 })
  await call('/scale/unbind', { mac: scale.mac })
  expect(await bound()).toEqual([])
})
