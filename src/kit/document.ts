import { DeviceError } from './error'

/** The viewer reads the address again when the user saves or reloads the document. */
const addressLifetime = 10 * 60_000

/**
 * Opens a PDF in the browser's viewer. Where there is none, or its window is blocked as a pop-up, the file is saved as a
 * download, which the phone offers to open. Rejects when the file is no PDF.
 */
export async function openDocument(file: Blob, name: string): Promise<void> {
  const head = await file.slice(0, 1024).text()
  if (!head.includes('%PDF-')) throw new DeviceError('openDocument:fail not a PDF')
  // The address has the app's origin, so the type must not be left to the file's sender.
  const address = URL.createObjectURL(new Blob([file], { type: 'application/pdf' }))
  setTimeout(() => URL.revokeObjectURL(address), addressLifetime)
  if (navigator.pdfViewerEnabled && window.open(address)) return
  const link = document.createElement('a')
  link.href = address
  link.download = `${name.replace(/\.pdf$/i, '') || 'document'}.pdf`
  link.click()
}

/** Leaves a document on another site to the browser, because the app may download only from its own server. */
export function openRemoteDocument(url: string): void {
  if (!/^https?:\/\//i.test(url)) throw new DeviceError('openDocument:fail not a web address')
  window.open(url, '_blank', 'noopener,noreferrer')
}
