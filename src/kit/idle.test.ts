/*
 * The stubbed `requestAnimationFrame` never calls back, as in a hidden window, so the work can
 * only be started by the timer.
 */
import { expect, it, vi } from 'vitest'
import { whenIdle } from './idle'

it('does the work in a hidden window too, which draws no frames', async () => {
  vi.stubGlobal('requestIdleCallback', (work: () => void) => work())
  vi.stubGlobal('requestAnimationFrame', () => 0)
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  const work = vi.fn()
  whenIdle(work)
  await vi.waitFor(() => expect(work).toHaveBeenCalledOnce())
})
