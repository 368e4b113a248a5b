import { ref, watch, type Ref } from 'vue'
import { onUnload, usePage } from './page'

/**
 * Something that a person types. A phone short of memory ends the app behind the message that they read meanwhile; when
 * they come back, the page has their text again. It goes when the page is left.
 */
export function useDraft<T>(name: string, empty: T): Ref<T> {
  const key = `draft ${usePage().route.path} ${name}`
  const draft = ref(readDraft(key) ?? empty) as Ref<T>
  watch(draft, value => keepDraft(key, value), { deep: true })
  onUnload(() => keepDraft(key, undefined))
  return draft
}

function readDraft(key: string): unknown {
  try {
    return JSON.parse(sessionStorage.getItem(key) ?? 'null')
  } catch {
    return null
  }
}

/** Some browsers refuse this place to private windows; then a draft lives as long as its page. */
function keepDraft(key: string, value: unknown) {
  try {
    if (value === undefined) sessionStorage.removeItem(key)
    else sessionStorage.setItem(key, JSON.stringify(value))
  } catch (error) {
    console.warn('[draft]', error)
  }
}
