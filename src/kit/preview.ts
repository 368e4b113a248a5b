/*
 * Shows pictures full screen and ties the preview to the back key's layers and to the current
 * page. One module variable holds the function that removes the latest preview's layer.
 */
import { showImagePreview } from 'vant/es/image-preview'
import 'vant/es/overlay/index.css'
import 'vant/es/popup/index.css'
import 'vant/es/swipe/index.css'
import 'vant/es/swipe-item/index.css'
import 'vant/es/image/index.css'
import 'vant/es/loading/index.css'
import 'vant/es/image-preview/index.css'
import { watch } from 'vue'
import './preview.css'
import { showable } from './files'
import { openLayer } from './layers'
import { topPage } from './phone'

let removeLayer = () => {}

export async function showPreview(addresses: string[], startPosition: number): Promise<void> {
  // A picture that is gone leaves an empty place among the others.
  const images = await Promise.all(addresses.map(address => showable(address).catch(() => address)))
  removeLayer()
  // Looks up removeLayer when called, so it finds the function assigned below, after the preview
  // exists.
  const onClose = () => removeLayer()
  const preview: { close(): void } = showImagePreview({ images, startPosition, closeOnPopstate: false, onClose })
  removeLayer = openLayer(() => preview.close())
  watch(topPage, () => preview.close(), { once: true })
}
