/*
 * Tests the check-in routes for adding, listing and deleting, and what the archive then shows as
 * current values. `signedIn` starts a fresh back end for each test, so the rows found are those
 * the test has added.
 */
import { describe, expect, it } from 'vitest'
import type { ServerArchive } from '@/services/healthArchive'
import type { ListData } from '@/services/http'
import { startBackEnd } from '../../testClient'

async function signedIn() {
  const backEnd = startBackEnd()
  const { token } = await backEnd.signIn('13912345678')
  const call = <T = unknown>(path: string, body?: unknown) => backEnd.send<T>(path, { body, token })
  const list = async (path: string, page = 1, pageSize = 100) =>
    (await call<ListData<{ id: number }>>(`/checkin/${path}/list?page=${page}&pageSize=${pageSize}`)).data?.list ?? []
  const archive = async () => (await call<ServerArchive>('/health-record/full')).data
  return { ...backEnd, call, list, archive }
}

describe('the list of check-ins', () => {
  it('comes newest first, page by page, whatever the order of arrival', async () => {
    const { call, list } = await signedIn()
    // The durations equal the days, so the expected pages can be read as dates.
    for (const day of ['03', '01', '04', '02', '05']) {
      await call('/checkin/sleep/add', { duration: Number(day), sleep_date: `2024-05-${day}` })
    }
    const nights = async (page: number) => (await list('sleep', page, 2)).map(row => 'duration' in row && row.duration)
    // Five rows in pages of two give 2, 2 and 1. A page past the end is empty and not an error.
    expect([await nights(1), await nights(2), await nights(3), await nights(4)]).toEqual([[5, 4], [3, 2], [1], []])
  })

  // Without a `limit` the page and its size are required. They must be whole numbers from 1, with
  // at most 500 rows a page.
  it.each(['', '?page=0&pageSize=10', '?page=1&pageSize=0', '?page=1&pageSize=501', '?page=1.5&pageSize=10'])(
    'rejects an invalid page: "%s"',
    async query => {
      const { call } = await signedIn()
      expect(await call(`/checkin/sleep/list${query}`)).toMatchObject({ code: 400 })
    },
  )
})

describe('deleting a check-in', () => {
  it('removes it from the archive and updates the current values', async () => {
    const { call, list, archive } = await signedIn()
    await call('/checkin/weight/add', { weight: 62.5, measure_date: '2024-05-08' })
    await call('/checkin/weight/add', { weight: 99, measure_date: '2024-05-09' })
    await call('/checkin/blood-pressure/add', { systolic: 130, diastolic: 80, measure_time: '2024-05-09 00:00:00' })
    // Deletes the newest row, as the list starts with it.
    const remove = async (path: string) => call(`/checkin/${path}/delete/${(await list(path))[0]?.id}`, {})

    expect(await remove('weight')).toMatchObject({ code: 0 })
    await remove('blood-pressure')
    const left = await archive()
    // The weight falls back from 99 to the weighing of the day before. A weighing sent with a day
    // only is given the time 00:00:00.
    expect(left?.current).toMatchObject({ weight: 62.5, weightMeasureTime: '2024-05-08 00:00:00' })
    expect(left?.current?.bloodPressure).toBeUndefined()
    expect(left?.vitals?.bloodPressure?.recent).toEqual([])

    await remove('weight')
    expect((await archive())?.current?.weight).toBeUndefined()
  })

  it("rejects an unknown id, and another person's", async () => {
    const { call, list, signIn, send } = await signedIn()
    await call('/checkin/sleep/add', { duration: 7 })
    const [night] = await list('sleep')
    const other = await signIn('13912345679')
    const path = `/checkin/sleep/delete/${night?.id}`
    expect(await send(path, { body: {}, token: other.token })).toMatchObject({ code: 404, message: /不存在/ })
    // The id exists, but under sleep: an id is looked up among the rows of the path in the URL.
    expect(await call(`/checkin/weight/delete/${night?.id}`, {})).toMatchObject({ code: 404 })
    expect(await list('sleep')).toHaveLength(1)
    expect(await call(path, {})).toMatchObject({ code: 0 })
    // Unlike attachments, a check-in that is already gone answers 404.
    expect(await call(path, {})).toMatchObject({ code: 404 })
  })
})
