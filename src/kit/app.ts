import { callHooks, topPage } from './runtime'

/** Runs `onShow` at launch and on each return to the foreground, before the top page's own hooks. */
export function watchForeground(onShow: () => void): () => void {
  const onChange = () => {
    const shown = document.visibilityState === 'visible'
    if (shown) onShow()
    const page = topPage()
    if (page?.loaded) callHooks(page, shown ? 'show' : 'hide')
  }
  document.addEventListener('visibilitychange', onChange)
  onShow()
  return () => document.removeEventListener('visibilitychange', onChange)
}
