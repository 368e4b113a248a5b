import { ref } from 'vue'
import { idle } from '@/kit/idle'
import { onShow, useTimers } from '@/kit/page'
import type { ServerArchive } from '@/services/healthArchive'

const longestWait = 5000

/**
 * At each show of the page: what the phone has at once, and once more when the server has sent an archive since.
 * `state` is for pages that know nothing without it.
 */
export function useArchive(read: () => void) {
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const { later } = useTimers()
  let known: ServerArchive | null = null

  async function refresh() {
    read()
    if (!known) state.value = 'loading'
    const settle = () => (state.value = known ? 'ready' : 'failed')
    const stopWaiting = later(longestWait, settle)
    const archive = await fetchArchive()
    stopWaiting()
    if (archive && archive !== known) {
      known = archive
      read()
    }
    settle()
  }
  onShow(refresh)

  return { state, refresh }
}

/** Its code is fetched behind the first picture of the page. */
async function fetchArchive(): Promise<ServerArchive | null> {
  try {
    await idle()
    const { syncHealthArchive } = await import('@/services/healthArchiveSync')
    return await syncHealthArchive()
  } catch (error) {
    console.warn('[archive] not available', error)
    return null
  }
}
