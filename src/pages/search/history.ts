import { readItem, removeItem, writeItem } from '@/kit/storage'
import { lastOpenid } from '@/utils/identity'
import { isSignedIn } from '@/utils/router'

const key = 'search_history'
const maxLength = 10

/** The page is public. After a sign-out the history is still the last person's, so a visitor can't see or change it. */
const isLocked = () => !isSignedIn() && lastOpenid() !== ''

/** Newest first. */
export function readHistory(): string[] {
  const stored = isLocked() ? [] : readItem(key)
  return Array.isArray(stored) ? stored.filter(text => typeof text === 'string').slice(0, maxLength) : []
}

export function historyWithout(text: string): string[] {
  return readHistory().filter(other => other !== text)
}

export function saveHistory(history: string[]): string[] {
  if (!isLocked()) writeItem(key, history.slice(0, maxLength))
  return readHistory()
}

export function clearHistory(): string[] {
  removeItem(key)
  return []
}
