import { ref, watch, type Ref } from 'vue'
import { onUnload, usePage } from './page'

/** What ends a draft, by the draft. */
const ends = new WeakMap<Ref, () => void>()

interface DraftOptions {
  /** It is still there when the person comes back to the page on the same day. Else it goes when the page is left. */
  forTheDay?: boolean
}

/**
 * Something that a person types. A phone short of memory ends the app behind the message that they read meanwhile; when
 * they come back, the page has their text again.
 */
export function useDraft<T>(name: string, empty: T, { forTheDay = false }: DraftOptions = {}): Ref<T> {
  const key = `draft ${usePage().route.path} ${name} ${forTheDay ? today() : ''}`
  const draft = ref(readDraft(key) ?? empty) as Ref<T>
  const stop = watch(draft, value => change(place => place.setItem(key, JSON.stringify(value))), { deep: true })
  const end = () => {
    stop()
    change(place => place.removeItem(key))
  }
  ends.set(draft, end)
  if (!forTheDay) onUnload(end)
  return draft
}

const today = () => new Date().toDateString()

/** What was typed is saved: the page may go on showing it, but nobody finds it there again. */
export const forgetDraft = (draft: Ref) => ends.get(draft)?.()

function readDraft(key: string): unknown {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null')
  } catch {
    return null
  }
}

/** Some browsers refuse this place to private windows; then a draft lives as long as its page. */
function change(work: (place: Storage) => void) {
  try {
    work(localStorage)
  } catch (error) {
    console.warn('[draft]', error)
  }
}

const owner = 'drafts of'

/** Whose drafts these are, and of which day. Any others go. */
export function keepDraftsOf(person: string) {
  const mark = `${person} ${today()}`
  if (readDraft(owner) === mark) return
  change(place => {
    place.clear()
    place.setItem(owner, JSON.stringify(mark))
  })
}
