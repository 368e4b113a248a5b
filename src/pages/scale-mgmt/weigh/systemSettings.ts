import { permission, systemInfo } from '@/kit/device'
import { dialog } from '@/kit/overlay'
import type { Bluetooth } from '@/platform/bluetooth'

/** Android can't search without the location permission. After a first refusal the search is tried all the same. */
export async function isLocationRefused(bluetooth: Bluetooth): Promise<boolean> {
  if (systemInfo().platform !== 'android') return false
  const state = await permission('location')
  if (state === 'unasked') await bluetooth.askLocationPermission?.().catch(() => {})
  return state === 'refused'
}

const directions = {
  ios: { title: '开启蓝牙', text: '请在手机“设置-蓝牙”中开启蓝牙，开启后返回本页面' },
  iosControlCenter: { title: '开启蓝牙', text: '请从屏幕右上角下拉控制中心，点击蓝牙图标开启' },
  android: { title: '开启蓝牙和定位', text: '请在手机“设置”中开启蓝牙和定位权限，安卓搜索蓝牙设备需要定位权限' },
  other: { title: '开启蓝牙', text: '请在手机设置中开启蓝牙' },
}

/** Opens the settings where Bluetooth is switched on, or else tells the way there. */
export async function openSystemBluetooth(bluetooth: Bluetooth): Promise<void> {
  const { platform } = systemInfo()
  const ability = platform === 'ios' ? 'openBluetoothSettings' : 'openAppSettings'
  try {
    await (bluetooth[ability]?.() ?? Promise.reject(new Error('unsupported')))
  } catch (error) {
    const isOffered = !String(error).includes('unsupported')
    await dialog({ ...directions[platform === 'ios' && !isOffered ? 'iosControlCenter' : platform], cancel: false })
  }
}
