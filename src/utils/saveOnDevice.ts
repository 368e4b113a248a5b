import { toast } from '@/kit/overlay'
import { settled } from '@/kit/storage'

/** Runs the writes and waits until the device has stored them. Show "保存成功" only when this returns true. */
export async function saveOnDevice(work: () => void): Promise<boolean> {
  work()
  try {
    await settled()
    return true
  } catch {
    toast('存储空间不足，保存失败')
    return false
  }
}
