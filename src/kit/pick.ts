import { isObject } from '@/lib/json'
import { DeviceError } from './error'
import { blobAddress } from './files'

export interface PickedFile {
  address: string
  name: string
  size: number
  type: string
}

interface ImageOptions {
  count?: number
  sources?: ('camera' | 'album')[]
}

/** Returns temporary addresses, valid until the app is closed. Use `saveFile` to keep a picture. */
export async function pickImages({ count = 9, sources = ['album', 'camera'] }: ImageOptions = {}): Promise<string[]> {
  const cameraOnly = !sources.includes('album')
  const files = await pick('chooseImage', count, 'image/*', cameraOnly)
  return files.map(blobAddress)
}

export async function pickFiles({ count = 9, accept = '' }: { count?: number; accept?: string } = {}): Promise<
  PickedFile[]
> {
  const files = await pick('chooseFile', count, accept)
  return files.map(file => ({ address: blobAddress(file), name: file.name, size: file.size, type: file.type }))
}

/** Whether a picker failed only because the user closed it. */
export const isCancelError = (error: unknown) =>
  isObject(error) && /cancel|abort|取消/i.test(String(error.errMsg || error.message))

function pick(call: string, count: number, accept: string, cameraOnly = false): Promise<File[]> {
  const input = document.createElement('input')
  input.type = 'file'
  input.hidden = true
  input.accept = accept
  input.multiple = count > 1
  if (cameraOnly) input.setAttribute('capture', 'environment')
  // A detached input could be garbage-collected while the user is still choosing.
  document.body.append(input)
  return new Promise<File[]>((resolve, reject) => {
    input.onchange = () => resolve([...(input.files ?? [])].slice(0, count))
    input.oncancel = () => reject(new DeviceError(`${call}:fail cancel`))
    input.click()
  }).finally(() => input.remove())
}
