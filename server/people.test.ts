import { expect, it } from 'vitest'
import type { ServerArchive } from '@/services/healthArchive'
import { addSamplePeople } from './people'
import { startBackEnd } from './testClient'

it('gives the sample people a record that reaches up to today', async () => {
  const { store, signIn, send } = startBackEnd()
  addSamplePeople(store)
  const { token } = await signIn('13800000001')
  const { data } = await send<ServerArchive>('/health-record/full', { token })
  expect(data?.current).toMatchObject({ weight: 62.5, weightMeasureTime: '2024-05-10 00:00:00' })
  expect(data?.vitals?.bloodPressure?.recent.at(-1)?.measure_time).toBe('2024-04-27 00:00:00')
  expect(data?.dataCompleteness).toEqual({ percentage: 100 })
})
