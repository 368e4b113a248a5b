/*
 * Builds the Weighing for a page and hands it what it needs from outside: timers, a scanner, the
 * location check, the bound scale, and functions that bind, record and explain. Showing the page
 * starts it, and hiding or unloading stops it. The member is settled when the page loads and goes
 * along with each recorded reading.
 */
import { vibrate } from '@/kit/device'
import { confirmed, toast } from '@/kit/overlay'
import { onHide, onLoad, onShow, onUnload, useTimers } from '@/kit/page'
import { createScaleScanner, type Bluetooth } from '@/platform/bluetooth'
import { scaleApi } from '@/services/scale'
import { memberIdOf, useFamilyStore } from '@/stores/family'
import { openPage } from '@/utils/router'
import { saveOnDevice } from '@/utils/saveOnDevice'
import { readBoundScales, writeBoundScales } from '@/utils/scaleStorage'
import { recordWeighing, type Outcome } from './recordWeighing'
import { isLocationRefused } from './systemSettings'
import { Weighing, type Scale } from './weighing'
import { defaultScaleName } from './weighing.content'

/** Connects a weighing with its page, the device and the back end. */
export function useWeighing(bluetooth: Bluetooth): Weighing {
  // The check-in is the selected member's, so the scale record is too, whichever page has opened this one.
  let memberId = memberIdOf(useFamilyStore().currentMember)
  // NaN and 0 are falsy, so a query without a usable memberId keeps the selected member.
  onLoad(query => (memberId = Number(query.memberId) || memberId))

  const { later, every } = useTimers()
  const weighing = new Weighing({
    later,
    every,
    createScanner: () => createScaleScanner(bluetooth),
    isLocationRefused: () => isLocationRefused(bluetooth),
    vibrate,
    toast,
    boundScale: readBoundScale(),
    bind,
    // The arrow function reads memberId when a reading is recorded. Passing the value here would
    // miss a change made by onLoad.
    record: reading => recordWeighing(reading, memberId),
    explain,
  })
  onShow(() => weighing.show())
  onHide(() => weighing.stop())
  onUnload(() => weighing.stop())
  return weighing
}

function readBoundScale(): Scale | undefined {
  // Only the first bound scale counts, and one without a mac is treated as no scale.
  const [scale] = readBoundScales()
  return scale?.mac ? { mac: scale.mac, name: scale.deviceName || defaultScaleName } : undefined
}

function bind({ mac, name: deviceName }: Scale) {
  // The stored list is replaced by this one scale, not extended. Neither the write nor the request
  // is awaited, so binding doesn't hold up the weighing.
  void saveOnDevice(() => writeBoundScales([{ mac, deviceName, bindTime: new Date().toISOString() }]))
  void scaleApi.scaleBind({ mac, deviceName })
}

async function explain({ missing, failure }: Outcome) {
  if (failure) toast(failure)
  if (!missing) return
  // With 年龄 and 身高 missing, the text names “年龄、身高”. The form opens only if the person agrees.
  const text = `体重已保存。补全${missing.join('、')}后，才能计算 BMI、体脂、肌肉等完整身体数据，是否现在补全？`
  if (await confirmed({ title: '完善健康档案', text, confirm: '去补全', cancel: '稍后' }))
    openPage('/pages/health-record/basic-info/basic-info')
}
