import { ref, watch, type Ref } from 'vue'
import { onUnload, usePage } from './page'

/** A function, because in a private window some browsers throw as soon as the storage is accessed. */
type GetStorage = () => Storage
const windowStorage: GetStorage = () => sessionStorage
const deviceStorage: GetStorage = () => localStorage

/** The function that discards each draft. */
const discardFunctions = new WeakMap<Ref, () => void>()

interface DraftOptions {
  /** Keeps the draft until the end of the day, even if the app is closed. Otherwise it is discarded with its page. */
  forTheDay?: boolean
}

/**
 * A ref for typed input that survives a reload. A device that is low on memory may kill the app in the background, for
 * example while the user reads an SMS.
 */
export function useDraft<T>(name: string, empty: T, { forTheDay = false }: DraftOptions = {}): Ref<T> {
  const key = `draft ${usePage().route.path} ${name} ${forTheDay ? today() : ''}`
  const getStorage = forTheDay ? deviceStorage : windowStorage
  const draft = ref(readDraft(getStorage, key) ?? empty) as Ref<T>
  const stop = watch(draft, value => change(getStorage, drafts => drafts.setItem(key, JSON.stringify(value))), {
    deep: true,
  })
  const discard = () => {
    stop()
    change(getStorage, drafts => drafts.removeItem(key))
  }
  discardFunctions.set(draft, discard)
  if (!forTheDay) onUnload(discard)
  return draft
}

const today = () => new Date().toDateString()

/** Call after saving: the page keeps showing the value, but it won't be restored again. */
export const forgetDraft = (draft: Ref) => discardFunctions.get(draft)?.()

function readDraft(getStorage: GetStorage, key: string): unknown {
  try {
    return JSON.parse(getStorage().getItem(key) ?? 'null')
  } catch {
    return null
  }
}

/** If the storage is unavailable, a draft lasts only as long as its page. */
function change(getStorage: GetStorage, work: (drafts: Storage) => void) {
  try {
    work(getStorage())
  } catch (error) {
    console.warn('[draft]', error)
  }
}

const ownerKey = 'drafts of'

/**
 * Says whose drafts the pages show from now on. The previous person's drafts for the day are set aside until they
 * return, and their other drafts are deleted. `isSamePerson` is for a person whose id has changed.
 */
export function keepDraftsOf(person: string, { isSamePerson = false } = {}) {
  const [previous] = isSamePerson ? [person] : String(readDraft(deviceStorage, ownerKey)).split(' ')
  // A draft that is set aside has its owner in front of its key.
  const newKey = (key: string) => {
    const asideKey = key.startsWith('draft ') ? `${previous} ${key}` : key
    return asideKey.startsWith(`${person} `) ? asideKey.slice(person.length + 1) : asideKey
  }
  setOwner(windowStorage, person, newKey)
  setOwner(deviceStorage, `${person} ${today()}`, newKey)
}

/** When the owner or the day has changed, only the drafts for today remain, under their new keys. */
function setOwner(getStorage: GetStorage, ownerId: string, newKey: (key: string) => string) {
  if (readDraft(getStorage, ownerKey) === ownerId) return
  change(getStorage, drafts => {
    const remaining = Object.entries<string>(drafts).filter(([key]) => key.endsWith(today()))
    drafts.clear()
    for (const [key, text] of remaining) drafts.setItem(newKey(key), text)
    drafts.setItem(ownerKey, JSON.stringify(ownerId))
  })
}
