import { actionSheet, confirmed } from '@/kit/overlay'
import { isCancelError, pickFiles, pickImages } from '@/kit/pick'

/** Asks where the documents come from. Returns their temporary addresses; none when the user cancels. */
export async function chooseFiles(): Promise<string[]> {
  const choice = await actionSheet(sources.map(({ label }) => label))
  const source = sources[choice ?? -1]
  if (!source) return []
  return source.choose().catch((error: unknown) => {
    if (!isCancelError(error)) console.error(`[附件] ${source.failure}:`, error)
    return []
  })
}

const sources = [
  { label: '拍照', choose: chooseCamera, failure: '选择图片失败' },
  { label: '从相册选择（可多选）', choose: chooseAlbum, failure: '选择图片失败' },
  { label: '选择PDF文件', choose: choosePdf, failure: '选择文件失败' },
]

async function chooseCamera() {
  const isReady = await confirmed({
    title: '拍照提示',
    text: '请将单据放平、对准取景框，光线充足、避免反光，拍清楚后再确认。',
    confirm: '开始拍照',
  })
  return isReady ? pickImages({ count: 1, sources: ['camera'] }) : []
}

/** A browser's picker has no limit. The upload applies one, and tells the user when it leaves pictures out. */
function chooseAlbum() {
  return pickImages({ count: Infinity, sources: ['album'] })
}

async function choosePdf() {
  const files = await pickFiles({ count: 1, accept: '.pdf,application/pdf' })
  return files.map(({ address }) => address)
}
