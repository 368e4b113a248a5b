/*
 * Checks that a quick second tap on another control is dropped, while one that comes later or
 * lands elsewhere still counts.
 */
import { expect, it, vi } from 'vitest'
import { dropStrayTaps } from './strayTaps'

const tap = (target: Element, timeStamp: number, clientX = 100) => {
  const down = new PointerEvent('pointerdown', { bubbles: true, clientX, clientY: 50 })
  // An event's own timestamp is read-only, so this property hides it and sets the delay that the
  // filter measures.
  Object.defineProperty(down, 'timeStamp', { value: timeStamp })
  target.dispatchEvent(down)
  target.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1 }))
}

// The limits are 400 ms and 24 px: 600 ms exceeds the first, and moving from x 100 to 200 the
// second.
it.each([
  ['what came up under the finger', 150, 100, 0],
  ['something else, a moment later', 600, 100, 1],
  ['something else, elsewhere', 150, 200, 1],
])('of two taps, the second on %s counts %i ms later at %i: %i', (_what, later, x, counted) => {
  const stop = dropStrayTaps()
  document.body.innerHTML = '<button>返回</button><button>删除</button>'
  const [first, second] = document.querySelectorAll('button')
  const clicked = vi.fn()
  second?.addEventListener('click', clicked)
  if (first && second) {
    tap(first, 1000)
    tap(second, 1000 + later, x)
  }
  expect(clicked).toHaveBeenCalledTimes(counted)
  stop()
})
