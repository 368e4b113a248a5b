/** Fingers that tap twice rarely take longer. */
const doubleTap = 400
const finger = 24

/** A wheel turns under the finger: each of its taps is meant. */
const controlOf = ({ target }: Event) =>
  target instanceof Element ? (target.closest('button, a, label, input, textarea, [data-wheel]') ?? target) : null

/**
 * Many people tap everything twice. The second tap belongs to what the first one hit: whatever has come up in its place
 * since, another page or a dialog, must not take it as an answer.
 */
export function dropStrayTaps(): () => void {
  let last = { time: -Infinity, x: 0, y: 0, control: null as Element | null }
  let stray = false

  function onDown(event: PointerEvent) {
    const { timeStamp: time, clientX: x, clientY: y } = event
    const control = controlOf(event)
    const again = time - last.time < doubleTap && Math.hypot(x - last.x, y - last.y) < finger
    stray = again && control !== last.control
    if (!stray) last = { time, x, y, control }
  }

  function onClick(event: MouseEvent) {
    // A key or a screen reader clicks without a finger.
    if (!stray || event.detail === 0) return
    event.preventDefault()
    event.stopPropagation()
  }

  addEventListener('pointerdown', onDown, true)
  addEventListener('click', onClick, true)
  return () => {
    removeEventListener('pointerdown', onDown, true)
    removeEventListener('click', onClick, true)
  }
}
