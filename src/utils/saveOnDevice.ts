import { toast } from '@/kit/overlay'
import { settled } from '@/kit/storage'

/** Runs the writes and waits until the device holds them. Only after a yes may anyone read "保存成功". */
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
