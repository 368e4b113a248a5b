import { shallowReactive } from 'vue'
import { topPage, type OpenPage } from './runtime'

/** The open sheets, dialogs and previews, topmost last. The back key closes them one by one. */
const layers = shallowReactive<{ page: OpenPage | undefined; close: () => void }[]>([])

const topLayer = () => layers.findLast(({ page }) => page === topPage())

export const hasLayer = () => topLayer() !== undefined

/** Registers an open layer with the function that closes it. Call the result once it is closed. */
export function openLayer(close: () => void, page = topPage()): () => void {
  const layer = { page, close }
  layers.push(layer)
  return () => {
    const index = layers.indexOf(layer)
    if (index >= 0) layers.splice(index, 1)
  }
}

/** Asks the top page's topmost layer to close. Returns whether there was one, even if it stays open. */
export function closeTopLayer(): boolean {
  const layer = topLayer()
  layer?.close()
  return layer !== undefined
}
