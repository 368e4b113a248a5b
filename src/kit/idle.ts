/** For what can wait until the person has what they came for: the next frame at least. A hidden window draws none. */
export function whenIdle(work: () => void) {
  const canTell = 'requestIdleCallback' in window && !document.hidden
  if (canTell) requestAnimationFrame(() => requestIdleCallback(work))
  else setTimeout(work, 200)
}

/** Resolves then. */
export const idle = () => new Promise<void>(whenIdle)
