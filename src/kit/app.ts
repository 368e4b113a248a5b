import { callHooks, topPage } from './runtime'

/** Does the work at launch and at each return to the foreground, before the page on top is told. */
export function watchForeground(onShow: () => void): () => void {
  const tell = () => {
    const shown = document.visibilityState === 'visible'
    if (shown) onShow()
    const page = topPage()
    if (page?.loaded) callHooks(page, shown ? 'show' : 'hide')
  }
  document.addEventListener('visibilitychange', tell)
  onShow()
  return () => document.removeEventListener('visibilitychange', tell)
}
