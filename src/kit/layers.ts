import { topPage } from './phone'

/** Sheets, dialogs and previews that lie over a page, topmost last: the back key closes them one by one. */
const layers: { page: number | undefined; close: () => void }[] = []

/** Registers an open layer by how it closes; call the result once it is closed. */
export function openLayer(close: () => void): () => void {
  const layer = { page: topPage()?.key, close }
  layers.push(layer)
  return () => {
    const index = layers.indexOf(layer)
    if (index >= 0) layers.splice(index, 1)
  }
}

/** Asks the topmost layer of the page on top to close. One that must be answered stays, and still was the one asked. */
export function closeTopLayer(): boolean {
  const layer = layers.findLast(({ page }) => page === topPage()?.key)
  layer?.close()
  return layer !== undefined
}
