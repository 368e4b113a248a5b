import { readItem, removeItem, writeItem } from '@/kit/storage'
import { isObject, objectsOf } from '@/lib/json'
import type { BoundScale } from '@/services/scale'
import { _getOpenid } from './healthRecord/context'

const scalesKey = () => `scale_devices_${_getOpenid()}`

export const readBoundScales = () => objectsOf<BoundScale>(readItem(scalesKey()))
export const writeBoundScales = (scales: BoundScale[]) => writeItem(scalesKey(), scales)

/** The last weighing with body data. The weight entry page fills its form with it, once and on the same day. */
export interface HandOver {
  weight: number
  height: number
  bmi: string
  date: string
  waist?: number | string
  hip?: number | string
}

const handOverKey = () => `last_scale_weight_${_getOpenid()}`

export function readHandOver(): Partial<HandOver> | null {
  const stored = readItem(handOverKey())
  return isObject(stored) ? stored : null
}
export const writeHandOver = (weighing: HandOver) => writeItem(handOverKey(), weighing)
export const removeHandOver = () => removeItem(handOverKey())
