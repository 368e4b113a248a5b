/** For what can wait until the person has what they came for: the next frame at least. */
export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in window) requestAnimationFrame(() => requestIdleCallback(work))
  else setTimeout(work, 200)
}

/** Resolves then. */
export const idle = () => new Promise<void>(whenIdle)
