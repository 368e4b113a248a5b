/**
 * Runs low-priority work after the next frame, once the browser is idle. A hidden window has no frames, so it uses a
 * timer.
 */
export function whenIdle(work: () => void) {
  const canDetectIdle = 'requestIdleCallback' in window && !document.hidden
  if (canDetectIdle) requestAnimationFrame(() => requestIdleCallback(work))
  else setTimeout(work, 200)
}

export const idle = () => new Promise<void>(whenIdle)
