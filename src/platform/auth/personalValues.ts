import { itemKeys, readItem, removeItem, writeItem } from '@/kit/storage'
import { isObject, parseJSONSafe } from '@/lib/json'
import { personalKeys } from './personalKeys'

const asideKey = (openid: string) => `personal_values_${openid}`

const isPersonal = (key: string) =>
  personalKeys.some(entry => (entry.endsWith('*') ? key.startsWith(entry.slice(0, -1)) : key === entry))

/** Moves the values of all personal keys under their owner's openid. */
export function setPersonalValuesAside(openid: string): void {
  const keys = itemKeys().filter(isPersonal)
  writeItem(asideKey(openid), Object.fromEntries(keys.map(key => [key, readItem(key)])))
  keys.forEach(removeItem)
}

/** Moves the values that were set aside for this person back to their keys. */
export function restorePersonalValues(openid: string): void {
  const values = readItem(asideKey(openid))
  if (!isObject(values)) return
  for (const [key, value] of Object.entries(values)) writeItem(key, combine(readItem(key), value))
  removeItem(asideKey(openid))
}

/** When two accounts are merged, both may have a value for a key. Where only one can stay, the current one does. */
function combine(current: unknown, restored: unknown): unknown {
  // `storage.setJSON` stores a list as text.
  const parsed = [current, restored].map(value => typeof value === 'string' && parseJSONSafe(value, null))
  if (parsed.every(Array.isArray)) return JSON.stringify(combine(parsed[0], parsed[1]))
  if (Array.isArray(current) && Array.isArray(restored)) {
    const known = new Set(current.map(item => JSON.stringify(item)))
    return current.concat(restored.filter(item => !known.has(JSON.stringify(item))))
  }
  if (isObject(current) && isObject(restored)) return { ...restored, ...current }
  return current ?? restored
}
