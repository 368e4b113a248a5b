import { computed, ref, watch } from 'vue'
import { idle } from '@/kit/idle'
import { onShow, useTimers } from '@/kit/page'
import type { ServerArchive } from '@/services/healthArchive'
import { useLoad } from './useLoad'

const longestWait = 5000

/**
 * Calls `read` at each show of the page, and once more when the server has sent a newer archive than the `known` one.
 * `state` is for pages that know nothing without an archive.
 */
export function useArchive(read: () => void, known: ServerArchive | null = null) {
  const { state: loadState, data: archive, load } = useLoad(fetchArchive, known)
  const isOverdue = ref(false)
  const { later } = useTimers()
  const state = computed(() => (archive.value ? 'ready' : isOverdue.value ? 'failed' : loadState.value))
  watch(archive, () => read())

  async function refresh() {
    read()
    isOverdue.value = false
    await load().finally(later(longestWait, () => (isOverdue.value = true)))
  }
  onShow(refresh)

  return { state, refresh }
}

/** The sync's code is loaded after the page's first paint. */
async function fetchArchive() {
  await idle()
  const { syncHealthArchive } = await import('@/services/healthArchiveSync')
  return syncHealthArchive()
}
