/** The longest time (ms) and distance (px) between the two taps of a double tap. */
const maxDelay = 400
const maxDistance = 24

/** A picker wheel counts as one control: it turns between taps, and each tap is intended. */
const controlOf = ({ target }: Event) =>
  target instanceof Element ? (target.closest('button, a, label, input, textarea, [data-wheel]') ?? target) : null

/**
 * Many users tap everything twice. Ignores the second tap if it hits another control than the first, such as a button
 * of the page or dialog that has just opened.
 */
export function dropStrayTaps(): () => void {
  let last = { time: -Infinity, x: 0, y: 0, control: null as Element | null }
  let stray = false

  function onDown(event: PointerEvent) {
    const { timeStamp: time, clientX: x, clientY: y } = event
    const control = controlOf(event)
    const again = time - last.time < maxDelay && Math.hypot(x - last.x, y - last.y) < maxDistance
    stray = again && control !== last.control
    if (!stray) last = { time, x, y, control }
  }

  function onClick(event: MouseEvent) {
    // `detail` is 0 for a click from the keyboard or a screen reader.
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
