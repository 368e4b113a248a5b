import { ref, watch, type Ref } from 'vue'
import { onUnload, usePage } from './page'

/**
 * Something that a person types. A phone short of memory ends the app behind the message that they read meanwhile; when
 * they come back, the page has their text again. It goes when the page is left.
 */
export function useDraft<T>(name: string, empty: T): Ref<T> {
  const key = `draft ${usePage().route.path} ${name}`
  const draft = ref(readDraft(key) ?? empty) as Ref<T>
  watch(draft, value => change(place => place.setItem(key, JSON.stringify(value))), { deep: true })
  onUnload(() => change(place => place.removeItem(key)))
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
function change(work: (place: Storage) => void) {
  try {
    work(sessionStorage)
  } catch (error) {
    console.warn('[draft]', error)
  }
}

const owner = 'drafts of'

/** Whose drafts these are. Those of anybody else go. */
export function keepDraftsOf(person: string) {
  if (readDraft(owner) === person) return
  change(place => {
    place.clear()
    place.setItem(owner, JSON.stringify(person))
  })
}
