/*
 * Signs in as the first sample person at a fixed time and checks the archive built from the sample
 * data: that it reaches today, goes back a year and holds nothing later than now.
 */
import { expect, it } from 'vitest'
import type { ServerArchive } from '@/services/healthArchive'
import { addSamplePeople } from './people'
import { startBackEnd } from './testClient'

/**
 * The clock is set before the samples are added, because their dates count back from it. The
 * number must be the one zhouMin has in people.ts.
 */
async function zhouMinAt(clock: string) {
  const { store, signIn, send } = startBackEnd({ now: () => new Date(clock) })
  addSamplePeople(store)
  const { token } = await signIn('13800000001')
  const { data } = await send<ServerArchive>('/health-record/full', { token })
  if (!data?.vitals) throw new Error('No archive')
  return { ...data, vitals: data.vitals }
}

it('gives the sample people a record that reaches up to today', async () => {
  const { current, vitals, scale, dataCompleteness } = await zhouMinAt('2024-05-10T09:05:00')
  expect(current).toMatchObject({
    weight: 62.5,
    weightMeasureTime: '2024-05-10 00:00:00',
    bloodPressure: { systolic: 132, diastolic: 84, measureTime: '2024-05-10 07:10:00' },
  })
  expect(scale?.recent[0]).toMatchObject({ weight: 62.5, measureTime: '2024-05-10 07:00:00' })
  expect(dataCompleteness).toEqual({ percentage: 100 })
  // Rows come newest first, so the last is the oldest: 364 days before 10 May 2024, as that year
  // has a 29 February.
  expect(vitals.sleep?.recent.at(-1)?.sleep_date).toBe('2023-05-12')
  const yesterday = vitals.diet?.recent.filter(({ record_date }) => record_date === '2024-05-09')
  expect(yesterday?.map(row => row.meal_type)).toEqual(['dinner', 'lunch', 'breakfast'])
})

it('has no sample row in the future, and none that the archive cuts off', async () => {
  const { vitals } = await zhouMinAt('2024-05-10T00:10:00')
  const rows = Object.values(vitals).flatMap(({ recent }) => {
    expect(recent.length).toBeLessThan(500)
    return recent
  })
  // Keeps the next check from passing on an empty list.
  expect(rows.length).toBeGreaterThan(2000)
  expect(rows.filter(({ created_at }) => String(created_at) > '2024-05-10 00:10:00')).toEqual([])
})
