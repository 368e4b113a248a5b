/* Runs in the page before the app's own scripts and reports when something was painted. */
{
  let lastTap = 0
  addEventListener('pointerup', event => (lastTap = event.timeStamp), true)

  /** Whether a tap on its centre would hit it. */
  const isOnTop = selector => {
    const element = [...document.querySelectorAll(selector)].at(-1)
    const { x, y, width, height } = element?.getBoundingClientRect() ?? {}
    return Boolean(width && height) && element.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  }

  // The first frame that finds the element paints it, so the start of the next frame marks the end of the paint.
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
    /** The layout shift so far, as a share of the screen. */
    shift: () => shift,
    /** The longest time between two frames during the next `ms` milliseconds. */
    async longestFrame(ms) {
      const nextFrame = () => new Promise(resolve => requestAnimationFrame(resolve))
      const times = [await nextFrame()]
      while (times.at(-1) < times[0] + ms) times.push(await nextFrame())
      return Math.max(...times.slice(1).map((time, index) => time - times[index]))
    },
    /** Milliseconds from the end of the next tap until the element is painted; call it before the tap. */
    async afterTap(selector) {
      lastTap = 0
      return (await painted(selector, () => lastTap > 0)) - lastTap
    },
  }
}
