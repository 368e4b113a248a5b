import { callHooks, topPage } from './phone'

interface AppHooks {
  onShow: () => void
  onHide?: () => void
}

/** The app's own moments: shown at launch and at each return to the foreground, before the page on top is told. */
export function watchForeground({ onShow, onHide }: AppHooks): () => void {
  const tell = () => {
    const shown = document.visibilityState === 'visible'
    if (shown) onShow()
    else onHide?.()
    const page = topPage()
    if (page?.loaded) callHooks(page, shown ? 'show' : 'hide')
  }
  document.addEventListener('visibilitychange', tell)
  onShow()
  return () => document.removeEventListener('visibilitychange', tell)
}
