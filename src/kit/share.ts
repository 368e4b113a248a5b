import { copyText } from './device'
import { toast } from './overlay'
import { callHooks, type OpenPage } from './runtime'

export const canShare = ({ hooks }: OpenPage) => Boolean(hooks.shareAppMessage ?? hooks.shareTimeline)

/** Offers the page through the device's share menu; where there is none, its address is copied. */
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
  // The person closing the menu is no failure.
  await navigator.share({ title, url }).catch(() => undefined)
}
