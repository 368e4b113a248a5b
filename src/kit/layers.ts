import { shallowReactive } from 'vue'
import { topPage, type OpenPage } from './runtime'

/** Sheets, dialogs and previews that lie over a page, topmost last: the back key closes them one by one. */
const layers = shallowReactive<{ page: OpenPage | undefined; close: () => void }[]>([])

const topLayer = () => layers.findLast(({ page }) => page === topPage())

export const hasLayer = () => topLayer() !== undefined

/** Registers an open layer of a page by how it closes; call the result once it is closed. */
export function openLayer(close: () => void, page = topPage()): () => void {
  const layer = { page, close }
  layers.push(layer)
  return () => {
    const index = layers.indexOf(layer)
    if (index >= 0) layers.splice(index, 1)
  }
}

/** Asks the topmost layer of the page on top to close. One that must be answered stays, and still was the one asked. */
export function closeTopLayer(): boolean {
  const layer = topLayer()
  layer?.close()
  return layer !== undefined
}
