import { computed, ref, watch } from 'vue'
import { idle } from '@/kit/idle'
import { onShow, useTimers } from '@/kit/page'
import type { ServerArchive } from '@/services/healthArchive'
import { useLoad } from './useLoad'

interface Options {
  /** The archive that the device's data already includes. */
  known?: ServerArchive | null
  /** After so many milliseconds `state` is failed, although a late archive is still shown. */
  timeout?: number
}

/**
 * Calls `read` at each show of the page, and once more when the server has sent a newer archive.
 * `state` is for pages that have nothing to show until an archive has loaded.
 */
export function useArchive(read: () => void, { known = null, timeout }: Options = {}) {
  const { state: loadState, data: archive, load } = useLoad(fetchArchive, known)
  const isOverdue = ref(false)
  const { later } = useTimers()
  const state = computed(() => (archive.value ? 'ready' : isOverdue.value ? 'failed' : loadState.value))
  watch(archive, () => read())

  async function refresh() {
    read()
    isOverdue.value = false
    const stopTimer = timeout ? later(timeout, () => (isOverdue.value = true)) : undefined
    await load().finally(stopTimer)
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
