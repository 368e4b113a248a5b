/*
 * Sends data as one device would, signs in again with the same phone number and checks what the
 * full health record brings back. The requests are chosen so that sorting, replacing and dropping
 * of fields show in the result.
 */
import { describe, expect, it } from 'vitest'
import type { ServerArchive } from '@/services/healthArchive'
import { startBackEnd } from '../testClient'

const phone = '13912345678'

describe('the archive on a second device', () => {
  it('contains what the first one sent, newest first', async () => {
    const { send, signIn } = startBackEnd()
    const { openid, token } = await signIn(phone)
    const add = (path: string, body: object) => send(`/checkin/${path}/add`, { body, token })
    // The typed weight of 64 has to give way to the check-in of 62.5, which in turn mustn't be
    // replaced by the later request with 66, as that one is dated in April.
    await send('/user/update-profile', {
      body: { openid, name: '周敏', gender: '女', height: '160', weight: 64 },
      token,
    })
    // The newer reading is sent first, so putting each arrival in front would give 142 before 130.
    await add('blood-pressure', { systolic: 130, diastolic: 84, heart_rate: 71, measure_time: '2024-05-09 00:00:00' })
    await add('blood-pressure', { systolic: 142, diastolic: 90, measure_time: '2024-05-02 00:00:00' })
    await add('weight', { weight: 62.5, bmi: 24.4, measure_date: '2024-05-09' })
    await add('weight', { weight: 66, measure_date: '2024-04-01' })
    // Water is a total for the day, so the second value replaces the first: 250 is expected, not
    // 750.
    await add('water', { total_ml: 500, record_date: '2024-05-10' })
    await add('water', { total_ml: 250, record_date: '2024-05-10' })
    // The two step counts share a day and leave one row of 5200; the walk between them stays a row
    // of its own.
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
    // `toEqual` also fails on extra fields, so `html` and `secret` have to be gone. The request
    // named no date; the row gets one from the server.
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

  it('uses a weight that was typed into the profile after the last weighing', async () => {
    const { send, signIn } = startBackEnd()
    const { openid, token } = await signIn(phone)
    await send('/checkin/weight/add', { body: { weight: 62.5, measure_date: '2024-05-09' }, token })
    // The newest check-in says 62.5, so its time mustn't appear beside a typed 61.
    await send('/user/update-profile', { body: { openid, weight: '61' }, token })
    const { data } = await send<ServerArchive>('/health-record/full', { token })
    expect(data?.current).toMatchObject({ weight: '61' })
    expect(data?.current?.weightMeasureTime).toBeUndefined()
  })
})
