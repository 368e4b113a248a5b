import { copyText } from './device'
import { toast } from './overlay'
import { callHooks, type OpenPage } from './runtime'

export const canShare = ({ hooks }: OpenPage) => Boolean(hooks.shareAppMessage ?? hooks.shareTimeline)

/** Opens the device's share menu for the page. Without such a menu, copies the page's URL. */
export async function sharePage(page: OpenPage) {
  const [message] = [...callHooks(page, 'shareAppMessage'), ...callHooks(page, 'shareTimeline')]
  const title = message?.title || page.title
  const url = new URL(`#${message?.path ?? `/${page.route.path}`}`, location.href).href
  if (!navigator.share) {
    return copyText(url).then(
      () => toast('链接已复制'),
      () => toast('复制失败，请重试'),
    )
  }
  // It rejects when the user closes the menu, which isn't an error.
  await navigator.share({ title, url }).catch(() => undefined)
}
