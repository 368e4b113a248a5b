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

/** Opens the app's permissions where that can help, or else tells the way. */
export async function openSystemBluetooth(bluetooth: Bluetooth, isPermissionRefused: boolean): Promise<void> {
  const { platform } = systemInfo()
  const tell = (way: keyof typeof directions) => dialog({ ...directions[way], cancel: false })
  // iOS lets no app open its Bluetooth switch.
  if (platform === 'ios' && !isPermissionRefused) await tell('iosControlCenter')
  else await (bluetooth.openAppSettings?.().catch(() => tell(platform)) ?? tell(platform))
}
