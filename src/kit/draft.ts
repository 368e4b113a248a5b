import { ref, watch, type Ref } from 'vue'
import { onUnload, usePage } from './page'

/** Where drafts lie. Some browsers refuse these to private windows, already when they are named. */
type Place = () => Storage
const ofThisWindow: Place = () => sessionStorage
const ofThisDevice: Place = () => localStorage

/** What ends a draft, by the draft. */
const ends = new WeakMap<Ref, () => void>()

interface DraftOptions {
  /**
   * It is still there when the person comes back to the page on the same day, also after closing the app. Else it goes
   * when the page is left.
   */
  forTheDay?: boolean
}

/**
 * Something that a person types. A phone short of memory ends the app behind the message that they read meanwhile; when
 * they come back, the page has their text again.
 */
export function useDraft<T>(name: string, empty: T, { forTheDay = false }: DraftOptions = {}): Ref<T> {
  const key = `draft ${usePage().route.path} ${name} ${forTheDay ? today() : ''}`
  const place = forTheDay ? ofThisDevice : ofThisWindow
  const draft = ref(readDraft(place, key) ?? empty) as Ref<T>
  const stop = watch(draft, value => change(place, drafts => drafts.setItem(key, JSON.stringify(value))), {
    deep: true,
  })
  const end = () => {
    stop()
    change(place, drafts => drafts.removeItem(key))
  }
  ends.set(draft, end)
  if (!forTheDay) onUnload(end)
  return draft
}

const today = () => new Date().toDateString()

/** What was typed is saved: the page may go on showing it, but nobody finds it there again. */
export const forgetDraft = (draft: Ref) => ends.get(draft)?.()

function readDraft(place: Place, key: string): unknown {
  try {
    return JSON.parse(place().getItem(key) ?? 'null')
  } catch {
    return null
  }
}

/** Where nothing can be kept, a draft lives as long as its page. */
function change(place: Place, work: (drafts: Storage) => void) {
  try {
    work(place())
  } catch (error) {
    console.warn('[draft]', error)
  }
}

const owner = 'drafts of'

/** Whose drafts these are. Those of anybody else go, and on the device those of another day. */
export function keepDraftsOf(person: string) {
  keepOnly(ofThisWindow, person)
  keepOnly(ofThisDevice, `${person} ${today()}`)
}

function keepOnly(place: Place, mark: string) {
  if (readDraft(place, owner) === mark) return
  change(place, drafts => {
    drafts.clear()
    drafts.setItem(owner, JSON.stringify(mark))
  })
}
