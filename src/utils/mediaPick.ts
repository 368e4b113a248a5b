/*
 * Turns a failed photo pick into an offer to open the app settings. A cancelled pick ends before
 * the permission is queried, and the source found for the rest selects both the permission to
 * check and the label in the dialog.
 */
import { openAppSettings, permission } from '@/kit/device'
import { dialog } from '@/kit/overlay'

type Source = 'camera' | 'album'

const labels = { camera: '相机', album: '相册' }

function refusedSource(errMsg: string, sources?: Source[]): Source {
  // Given sources win over the error text: `['album']` with "fail camera" is the album, and
  // `['album', 'camera']` is the camera.
  const isCamera = sources ? sources.includes('camera') : /camera/i.test(errMsg)
  return isCamera ? 'camera' : 'album'
}

/** After a failed photo pick: offers to open the settings if the camera or album permission was denied. */
export async function handleMediaPickFail({ errMsg = '' }: { errMsg?: string }, sources?: Source[]): Promise<void> {
  if (/cancel/i.test(errMsg)) return
  const source = refusedSource(errMsg, sources)
  if ((await permission(source)) !== 'refused') return
  const label = labels[source]
  const { answer } = await dialog({
    title: `需要${label}权限`,
    text: `您已关闭${label}权限，暂时无法完成该操作。是否前往设置开启？`,
    confirm: '去设置',
    cancel: '暂不',
  })
  if (answer !== 'confirm') return
  // A failure here is only logged, so callers don't get a rejection from it.
  await openAppSettings().catch((error: unknown) => console.warn('[mediaPick]', error))
}
