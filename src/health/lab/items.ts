import { groupBy } from '@/lib/groupBy'
import { isFilled, isObject, textOf, type Fields } from '@/lib/json'
import type { LevelType } from '../levels'
import { groupKeys, otherGroup } from './groups.content'

/** One line of a lab report. What the report doesn't say is an empty text. */
export interface LabItem {
  /** Such as "alt" or "wbc". */
  key: string
  /** Its Chinese name. */
  cn: string
  abbr: string
  value: string
  unit: string
  /** The report's own mark, such as "偏高". */
  flag: string
  /** The reference range. */
  refText: string
  /** The check-ins can take it over. */
  importable: boolean
}

export interface LabItemGroup {
  name: string
  items: LabItem[]
  abnormalCount: number
  open: boolean
}

export const isAbnormalFlag = (flag: string) => flag !== '' && flag !== '正常'

/** A flag doesn't say how far off the value is, so every abnormal one is a warning. */
export const flagLevel = (flag: string): LevelType => (isAbnormalFlag(flag) ? 'warning' : 'normal')

export const abnormalItemsOf = (items: readonly LabItem[]) => items.filter(({ flag }) => isAbnormalFlag(flag))

export function labValueText(value: unknown): string {
  if (!isObject(value)) return textOf(value)
  const pressures = [value.systolic, value.diastolic].map(textOf)
  return pressures.every(isFilled) ? pressures.join('/') : ''
}

export const readLabItem = (item: Fields): LabItem => ({
  key: textOf(item.key),
  cn: textOf(item.cn) || textOf(item.key),
  abbr: textOf(item.abbr),
  value: labValueText(item.value),
  unit: textOf(item.unit),
  flag: textOf(item.flag),
  refText: textOf(item.refText),
  importable: Boolean(item.importable),
})

const groupNameOf = ({ key }: LabItem) => groupKeys.find(([, keys]) => keys.includes(key))?.[0] ?? otherGroup

/** The items that can't be imported, by panel. Abnormal ones come first, and their groups start open. */
export function groupLabItems(allItems: readonly LabItem[]): LabItemGroup[] {
  const others = allItems.filter(({ importable }) => !importable)
  const byName = groupBy(others, groupNameOf)
  return groupKeys.flatMap(([name]) => {
    const items = byName.get(name)
    if (!items) return []
    const abnormal = abnormalItemsOf(items)
    const rest = items.filter(item => !abnormal.includes(item))
    return { name, items: [...abnormal, ...rest], abnormalCount: abnormal.length, open: abnormal.length > 0 }
  })
}
