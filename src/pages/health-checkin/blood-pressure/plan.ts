import { readItem, writeItem } from '@/kit/storage'
import { isObject, textOf } from '@/lib/json'
import { useUserStore } from '@/stores/user'
import { saveOnDevice } from '@/utils/saveOnDevice'

export interface BpMeasurePlan {
  /** 周一 to 周日, in the order in which they were chosen. */
  selectedDays: string[]
  /** Such as 07:30, earliest first. */
  timeList: string[]
  /** Only stored: the app can't send reminders yet. */
  remindEnabled: boolean
}

const planKey = () => `bp_measure_plan_${useUserStore().openid || 'guest'}`

const textsOf = (list: unknown) => (Array.isArray(list) ? list.map(textOf).filter(Boolean) : [])

export function readPlan(): BpMeasurePlan {
  const stored = readItem(planKey())
  const { selectedDays, timeList, remindEnabled } = isObject(stored) ? stored : {}
  return { selectedDays: textsOf(selectedDays), timeList: textsOf(timeList), remindEnabled: Boolean(remindEnabled) }
}

export const storePlan = (plan: BpMeasurePlan) =>
  saveOnDevice(() => writeItem(planKey(), { ...plan, updateTime: new Date().toISOString() }))
