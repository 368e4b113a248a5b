/*
 * Completes tasks through the API and reads the person's points back after each one. The steps
 * build on each other: the same walk twice, a second task, then the walk again a day later. At the
 * end the stored tasks show which amounts were kept.
 */
import { describe, expect, it } from 'vitest'
import type { UserProfile } from '@/services/account'
import { startBackEnd } from '../testClient'

describe('a daily task', () => {
  const walk = (steps: number) => ({ id: 'walk', name: '🚶 走步任务', points: 3, steps })

  it('gives its points once a day, and keeps the latest amount', async () => {
    const { send, signIn, store, advanceMinutes } = startBackEnd()
    const { openid } = await signIn('13912345678')
    async function complete(task: object, memberId = '') {
      const { token } = await signIn('13912345678')
      expect(await send('/checkin/complete', { body: { openid, memberId, task }, token })).toMatchObject({ code: 0 })
      return (await send<UserProfile>(`/user/${openid}`, { token })).data?.points
    }
    expect(await complete(walk(3000))).toBe(3)
    // Still 3: the second walk of the day replaces the first, steps included.
    expect(await complete(walk(8000))).toBe(3)
    // Passing the openid as the member id is what the app does without a family.
    expect(await complete({ id: 'water', amount: 1500, points: 3 }, openid)).toBe(6)
    advanceMinutes(24 * 60)
    // On the next day the walk counts again: 6 + 3 = 9.
    expect(await complete(walk(100))).toBe(9)
    const walks = store.records.people[0]?.doneTasks.filter(({ id }) => id === 'walk')
    expect(walks?.map(({ date, steps }) => [date, steps])).toEqual([
      ['2024-05-11', 100],
      ['2024-05-10', 8000],
    ])
  })
})
