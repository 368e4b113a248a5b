/*
 * Opens the tapped attachment: a PDF by downloading it first if it is on the app's server, a
 * picture by previewing it among the others. Failures end in a toast or a log entry.
 */
import { openDocument, openRemoteDocument } from '@/kit/document'
import { hideLoading, previewImages, showLoading, toast } from '@/kit/overlay'
import { downloadFile, isOnAppServer } from '@/services/http'
import { holdPicture } from '@/services/protectedPictures'

export interface AttachmentFile {
  /** Absolute, or empty when the server has named none. */
  url: string
  name: string
  isPdf: boolean
}

/** Opens a PDF as a document, and a picture in a preview of all the list's pictures. */
export async function openAttachment(files: readonly AttachmentFile[], index: number): Promise<void> {
  const file = files[index]
  if (!file?.url) return toast('单据图片加载中')
  await (file.isPdf ? openPdf(file) : previewImage(files, file))
}

async function previewImage(files: readonly AttachmentFile[], first: AttachmentFile) {
  const images = files.filter(({ url, isPdf }) => url && !isPdf)
  const pictures = images.map(({ url }) => holdPicture(url))
  const sources = pictures.map(({ load }) => load)
  // The position is looked up again because PDFs and rows without an address were left out: after
  // one PDF, index 2 becomes 1. The pictures are released once the preview has ended, also when it
  // fails.
  await previewImages(sources, images.indexOf(first)).finally(() => pictures.forEach(({ release }) => release()))
}

async function openPdf({ url, name }: AttachmentFile) {
  try {
    if (!isOnAppServer(url)) return openRemoteDocument(url)
    showLoading('加载中...')
    // A failed download becomes undefined here, so the loading sign is removed either way and the
    // message differs from that of a file that won't open.
    const file = await downloadFile(url).catch((error: unknown) => console.warn('[附件] 下载失败:', error))
    hideLoading()
    if (file) await openDocument(file, name)
    else toast('下载失败')
  } catch (error) {
    console.warn('[附件] 打开失败:', error)
    toast('打开失败')
  }
}
