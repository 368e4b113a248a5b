import { expect, it, vi } from 'vitest'
import { routes } from '@/routes'
import { zhouMin } from '../server/people'
import { startApp } from './app'
import { readScreen } from './screen'

it('opens every page of the table without a complaint', async () => {
  const app = await startApp('/pages/index/index', { person: zhouMin })
  const complaint = vi.spyOn(console, 'error')
  const { reLaunch } = await import('@/kit/navigator')
  for (const { path } of routes) {
    await reLaunch(`/${path}`)
    await app.pass(10)
    expect(readScreen(), path).not.toBe('')
    expect(complaint.mock.calls, path).toEqual([])
  }
})
