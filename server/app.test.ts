import { describe, expect, it } from 'vitest'
import type { ServerArchive } from '@/services/healthArchive'
import { startBackEnd } from './testClient'

const phone = '13912345678'
const task = { id: 'walk', points: 3, steps: 8000 }

describe('what is refused', () => {
  it.each([
    ['no token', '/health-record/full', {}, 401],
    ['a wrong token', '/health-record/full', { token: 'x' }, 401],
    ["another person's profile without a token", '/user/OTHER', {}, 401],
    ["another person's profile", '/user/OTHER', { token: 'ME' }, 403],
    ["a change of another person's profile", '/user/OTHER', { method: 'PUT', body: { name: 'x' }, token: 'ME' }, 403],
    ['another openid in the body', '/user/update-profile', { body: { openid: 'OTHER', name: 'x' }, token: 'ME' }, 403],
    ["another person's results", '/assessment/history/OTHER', { token: 'ME' }, 403],
    ['a check-in for a stranger', '/checkin/sleep/add', { body: { duration: 7, memberId: 999 }, token: 'ME' }, 403],
    ["another person's task", '/checkin/complete', { body: { openid: 'OTHER', task }, token: 'ME' }, 403],
    [
      'a task for a stranger',
      '/checkin/complete',
      { body: { openid: 'MYSELF', memberId: 999, task }, token: 'ME' },
      403,
    ],
    [
      'a task that is none',
      '/checkin/complete',
      { body: { openid: 'MYSELF', task: { id: 'walk' } }, token: 'ME' },
      400,
    ],
    ['a body that is not JSON', '/checkin/sleep/add', { body: '<html>', token: 'ME' }, 400],
    ['a list as body', '/auth/sms-code', { body: [] }, 400],
    ['a value of a wrong type', '/checkin/sleep/add', { body: { duration: { a: 1 } }, token: 'ME' }, 400],
    [
      'a body too deep to be saved',
      '/assessment/save',
      { body: `{"data":${'{"a":'.repeat(5000)}1${'}'.repeat(5001)}`, token: 'ME' },
      400,
    ],
    ['a date that is none', '/checkin/sleep/add', { body: { duration: 7, sleep_date: 'today' }, token: 'ME' }, 400],
    [
      'a day that no calendar has',
      '/checkin/sleep/add',
      { body: { duration: 7, sleep_date: '2024-02-31' }, token: 'ME' },
      400,
    ],
    ['a check-in without values', '/checkin/sleep/add', { body: { sleep_date: '2024-05-01' }, token: 'ME' }, 400],
    ['an unknown kind', '/checkin/constructor/add', { body: { value: 1 }, token: 'ME' }, 404],
    ['an unknown path', '/no/such/thing', { token: 'ME' }, 404],
    ['a body that is too large', '/assessment/save', { body: 'x'.repeat(3_000_000), token: 'ME' }, 413],
  ])('%s', async (_what, path, call, code) => {
    const { send, signIn } = startBackEnd()
    const me = await signIn(phone)
    const other = await signIn('13912345679')
    const filled = JSON.parse(
      JSON.stringify(call).replace('"ME"', `"${me.token}"`).replace('OTHER', other.openid).replace('MYSELF', me.openid),
    )
    const reply = await send(path.replace('OTHER', other.openid), filled)
    expect(reply).toMatchObject({ status: code, code, message: expect.stringMatching(/./) })
    expect(await send(`/user/${other.openid}`, { token: other.token })).toMatchObject({ code: 0, data: { name: '' } })
  })

  it('signs nobody in with a number that is only to be called', async () => {
    const { send, signIn } = startBackEnd()
    const { openid, token } = await signIn(phone)
    await send('/user/update-profile', { body: { openid, name: '陈浩', phone: '13900000000' }, token })
    const called = { name: '陈浩', nickName: '陈浩', phone: '13900000000' }
    expect(await send(`/user/${openid}`, { token })).toMatchObject({ data: called })
    expect((await signIn('13900000000')).openid).not.toBe(openid)
    expect((await signIn(phone)).openid).toBe(openid)
  })
})

describe('the record on a second device', () => {
  it('holds what the first one sent, newest first', async () => {
    const { send, signIn } = startBackEnd()
    const { openid, token } = await signIn(phone)
    const add = (path: string, body: object) => send(`/checkin/${path}/add`, { body, token })
    await send('/user/update-profile', {
      body: { openid, name: '周敏', gender: '女', height: '160', weight: 64 },
      token,
    })
    await add('blood-pressure', { systolic: 130, diastolic: 84, heart_rate: 71, measure_time: '2024-05-09 00:00:00' })
    await add('blood-pressure', { systolic: 142, diastolic: 90, measure_time: '2024-05-02 00:00:00' })
    await add('weight', { weight: 62.5, bmi: 24.4, measure_date: '2024-05-09' })
    await add('weight', { weight: 66, measure_date: '2024-04-01' })
    await add('water', { total_ml: 500, record_date: '2024-05-10' })
    await add('water', { total_ml: 250, record_date: '2024-05-10' })
    await add('exercise', { steps: 3000, exercise_date: '2024-05-10' })
    await add('exercise', { exercise_type: '快走', duration: 40, exercise_date: '2024-05-10' })
    await add('exercise', { steps: 5200, exercise_date: '2024-05-10' })
    await add('diet', { meal_type: 'lunch', foods: [{ name: '米饭', totalCalorie: 230, html: '<b>' }], secret: 1 })

    const second = await signIn(phone)
    expect(second.openid).toBe(openid)
    const { data } = await send<ServerArchive>('/health-record/full', { token: second.token })
    expect(data?.profile).toMatchObject({ nickname: '周敏', gender: '女', phone })
    expect(data?.current).toMatchObject({
      height: '160',
      weight: 62.5,
      weightMeasureTime: '2024-05-09 00:00:00',
      bloodPressure: { systolic: 130, heartRate: 71 },
    })
    expect(data?.vitals?.bloodPressure?.recent.map(({ systolic }) => systolic)).toEqual([130, 142])
    expect(data?.vitals?.water?.recent.map(row => row.total_ml)).toEqual([250])
    expect(data?.vitals?.exercise?.recent.map(row => row.steps ?? row.exercise_type)).toEqual(['快走', 5200])
    expect(data?.vitals?.diet?.recent).toEqual([
      {
        id: expect.any(Number),
        created_at: '2024-05-10 09:05:00',
        record_date: '2024-05-10',
        meal_type: 'lunch',
        foods: [{ name: '米饭', totalCalorie: 230 }],
      },
    ])
  })

  it('takes a weight that was typed into the profile after the last weighing', async () => {
    const { send, signIn } = startBackEnd()
    const { openid, token } = await signIn(phone)
    await send('/checkin/weight/add', { body: { weight: 62.5, measure_date: '2024-05-09' }, token })
    await send('/user/update-profile', { body: { openid, weight: '61' }, token })
    const { data } = await send<ServerArchive>('/health-record/full', { token })
    expect(data?.current).toMatchObject({ weight: '61' })
    expect(data?.current?.weightMeasureTime).toBeUndefined()
  })
})

describe('a request that comes twice with one key', () => {
  const sleepRows = async (send: ReturnType<typeof startBackEnd>['send'], token: string) =>
    (await send<ServerArchive>('/health-record/full', { token })).data?.vitals?.sleep?.recent.length ?? 0

  it('is carried out once, also when both come together', async () => {
    const { send, signIn } = startBackEnd()
    const { token } = await signIn(phone)
    const call = { body: { duration: 7 }, token, key: 'a' }
    const replies = await Promise.all([send('/checkin/sleep/add', call), send('/checkin/sleep/add', call)])
    expect(replies.map(({ code }) => code)).toEqual([0, 0])
    expect(await sleepRows(send, token)).toBe(1)
    await send('/checkin/sleep/add', { ...call, key: 'b' })
    expect(await sleepRows(send, token)).toBe(2)
  })

  it('is carried out when the first one was refused, and for each person', async () => {
    const { send, signIn } = startBackEnd()
    const me = await signIn(phone)
    const other = await signIn('13912345679')
    const call = { body: { duration: 7 }, key: 'a' }
    expect(await send('/checkin/sleep/add', call)).toMatchObject({ code: 401 })
    await send('/checkin/sleep/add', { ...call, token: me.token })
    await send('/checkin/sleep/add', { ...call, token: other.token })
    expect([await sleepRows(send, me.token), await sleepRows(send, other.token)]).toEqual([1, 1])
  })
})

describe('uploaded pictures', () => {
  const png = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 1, 2, 3, 0xff])
  const form = (bytes: Uint8Array<ArrayBuffer>, name: string) => {
    const data = new FormData()
    data.append('file', new Blob([bytes], { type: 'image/png' }), name)
    return data
  }

  it('are served back unchanged', async () => {
    const { app, send, signIn } = startBackEnd()
    const { token } = await signIn(phone)
    const { data } = await send<{ url: string }>('/upload/image', { body: form(png, 'photo'), token })
    const response = await app.request(data?.url ?? '')
    expect(response.headers.get('Content-Type')).toBe('image/png')
    expect(new Uint8Array(await response.arrayBuffer())).toEqual(png)
  })

  it('are refused when they are something else, whatever they call themselves', async () => {
    const { send, signIn } = startBackEnd()
    const { token } = await signIn(phone)
    const page = new TextEncoder().encode('<html><script>')
    expect(await send('/upload/image', { body: form(page, 'photo.png'), token })).toMatchObject({ code: 415 })
    expect(await send('/upload/image', { body: { file: 'x' }, token })).toMatchObject({ code: 400 })
  })
})
