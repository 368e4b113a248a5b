/*
 * Keeps one photo for each side of the body, as a saved file plus an entry in storage that holds
 * its address. `takePhoto` gets a picture from the camera and hands it to `keep`, which saves the
 * file, writes the entry, updates `photos` and then removes what is no longer needed. The storage
 * key holds the openid, so each user has an own entry.
 */
import { ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { DeviceError } from '@/kit/error'
import { removeFile, saveFile } from '@/kit/files'
import { toast } from '@/kit/overlay'
import { pickImages } from '@/kit/pick'
import { readItem, writeItem } from '@/kit/storage'
import { isObject, textOf } from '@/lib/json'
import { _getOpenid } from '@/utils/healthRecord/context'
import { handleMediaPickFail } from '@/utils/mediaPick'
import { saveOnDevice } from '@/utils/saveOnDevice'

export type Side = 'front' | 'side'

/** The latest photo of each side, as the address of a saved file; empty where there is none. */
export function useBodyPhotos() {
  const key = `body_photos_${_getOpenid()}`
  const photos = ref(readPhotos(key))
  const { run } = useAction('[body-photo]')

  async function keep(side: Side, picked: string): Promise<boolean> {
    const replaced = photos.value[side]
    const changed = { ...photos.value, [side]: await saveFile(picked) }
    // The old photo must stay until the new address is stored; after a failed write, `photos` and
    // the old file are still as before.
    if (!(await saveOnDevice(() => writeItem(key, changed)))) return false
    photos.value = changed
    // Removal isn't awaited, and its failure is only logged, because the new photo is already
    // kept.
    for (const unused of [picked, replaced])
      removeFile(unused).catch((error: unknown) => console.warn('[body-photo]', error))
    return true
  }

  async function takePhoto(side: Side) {
    const picked = await photograph()
    if (picked) await run({ send: () => keep(side, picked), failed: '保存失败，请重试', success: '拍照成功' })
  }

  return { photos, takePhoto }
}

function readPhotos(key: string): Record<Side, string> {
  const stored = readItem(key)
  // Anything but an object in storage counts as no photos.
  const { front, side } = isObject(stored) ? stored : {}
  return { front: textOf(front), side: textOf(side) }
}

async function photograph(): Promise<string | undefined> {
  try {
    return (await pickImages({ count: 1, sources: ['camera'] }))[0]
  } catch (error) {
    toast('未获得相机权限')
    await handleMediaPickFail(error instanceof DeviceError ? error : {}, ['camera'])
    return undefined
  }
}
