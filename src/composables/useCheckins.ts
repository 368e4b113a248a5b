import { computed, shallowRef } from 'vue'
import { idle } from '@/kit/idle'
import { onShow } from '@/kit/page'
import { readCheckins, syncCheckins, withServerRows, type ListEntries, type ListKind } from '@/services/checkins'
import { getCachedHealthArchive } from '@/services/healthArchiveSync'
import { useLoad } from './useLoad'

/** The check-ins of a kind, newest first: at each show the device's at once, then together with the server's. */
export function useCheckins<List extends ListKind>(list: List) {
  const entries = shallowRef<ListEntries[List][]>([])
  const { state: serverState, data: server, load: sync } = useLoad(syncAfterPaint, null)

  /** What the device has is painted first: merging the server's rows takes a moment. */
  async function syncAfterPaint() {
    if (entries.value.length) await idle()
    return syncCheckins(list)
  }

  function read() {
    const stored = readCheckins(list)
    const isSame = stored.length === entries.value.length && stored.every((entry, at) => entry === entries.value[at])
    if (!isSame) entries.value = stored
  }

  async function load() {
    read()
    await sync()
    read()
  }
  onShow(load)

  // Offline, the local check-ins are shown. It counts as failed only on a device that has none and has never synced.
  const isKnown = () => entries.value.length > 0 || getCachedHealthArchive() !== null
  const state = computed(() => (serverState.value === 'failed' && isKnown() ? 'ready' : serverState.value))
  const checkins = computed(() => withServerRows(list, entries.value, server.value))

  return { state, checkins, load }
}
