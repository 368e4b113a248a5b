/*
 * Copies a text and reports success or failure in a toast; the icon goes with success only.
 */
import { copyText } from '@/kit/device'
import { toast } from '@/kit/overlay'

export const copyWithToast = (text: string, copied: string, icon?: 'success') =>
  copyText(text).then(
    () => toast(copied, { icon }),
    () => toast('复制失败，请重试'),
  )
