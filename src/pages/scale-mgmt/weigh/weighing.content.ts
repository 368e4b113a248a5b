/*
 * Holds the texts of the weighing flow and turns a failed scanner start into the error fields of
 * its state.
 */
import { isObject, textOf } from '@/lib/json'

export const defaultScaleName = '智能体脂秤'

export const errorTexts = {
  bluetoothRefused: '请授权蓝牙权限',
  locationRefused: '安卓手机搜索蓝牙需要定位权限，请在设置中开启定位',
  noScale:
    '搜索到附近蓝牙设备，但未发现体脂秤。\n请确认：\n1. 已光脚站上秤面点亮屏幕\n2. 秤支持蓝牙体脂秤协议\n3. 秤在手机附近（1米内）',
  noDevice:
    '未搜索到任何蓝牙设备，请确认：\n1. 秤已开机（站上秤面点亮屏幕）\n2. 手机蓝牙已开启\n3. 安卓需开启定位权限\n4. 秤在手机附近（1米内）',
  noWeight: '未检测到体重数据，请光脚站到秤面上，保持站立直到数字稳定',
}

/** What the error screen says when the scanner doesn't start. */
export function startError(failure: unknown) {
  // A failure that isn't an object leaves all three undefined, so needOpenBluetooth becomes false.
  const { errMsg, friendlyMsg, needOpenBluetooth } = isObject(failure) ? failure : {}
  let errorMsg = textOf(friendlyMsg) || '蓝牙开启失败，请检查手机蓝牙是否打开'
  if (textOf(errMsg).includes('auth')) errorMsg = errorTexts.bluetoothRefused
  // Checked last, so it wins when errMsg contains both words.
  if (textOf(errMsg).includes('adapter')) errorMsg = '请先开启手机蓝牙'
  return { errorMsg, needOpenBluetooth: needOpenBluetooth === true }
}
