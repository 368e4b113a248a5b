/* Runs in the page before the app's own scripts and tells when something was painted. */
{
  let lastTap = 0
  addEventListener('pointerup', event => (lastTap = event.timeStamp), true)

  /** A finger on its middle would meet it. */
  const isOnTop = selector => {
    const element = [...document.querySelectorAll(selector)].at(-1)
    const { x, y, width, height } = element?.getBoundingClientRect() ?? {}
    return Boolean(width && height) && element.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  }

  // The frame that first finds it so is the one that paints it; the next one begins when that is done.
  const painted = (selector, isAwaited = () => true) =>
    new Promise(resolve => {
      const look = () =>
        requestAnimationFrame(isAwaited() && isOnTop(selector) ? () => resolve(performance.now()) : look)
      requestAnimationFrame(look)
    })

  let shift = 0
  new PerformanceObserver(list => {
    for (const { value } of list.getEntries()) shift += value
  }).observe({ type: 'layout-shift', buffered: true })

  globalThis.probe = {
    painted,
    /** How much has jumped on the screen so far, as a share of it. */
    shift: () => shift,
    /** Milliseconds from the finger's leaving to the painted state; call it before the tap. */
    async afterTap(selector) {
      lastTap = 0
      return (await painted(selector, () => lastTap > 0)) - lastTap
    },
  }
}
