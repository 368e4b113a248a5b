import { readItem, removeItem, writeItem } from '@/kit/storage'

const key = 'search_history'
const most = 10

/** Newest first. */
export function readHistory(): string[] {
  const stored = readItem(key)
  return Array.isArray(stored) ? stored.filter(text => typeof text === 'string') : []
}

export function withoutSearch(text: string): string[] {
  return readHistory().filter(other => other !== text)
}

export function keepHistory(history: string[]): string[] {
  const kept = history.slice(0, most)
  writeItem(key, kept)
  return kept
}

export function forgetHistory(): string[] {
  removeItem(key)
  return []
}
