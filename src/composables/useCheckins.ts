import { computed, shallowRef } from 'vue'
import { onShow } from '@/kit/page'
import { readCheckins, syncCheckins, withServerRows, type ListEntries, type ListKind } from '@/services/checkins'
import { getCachedHealthArchive } from '@/services/healthArchiveSync'
import { useLoad } from './useLoad'

/** The check-ins of a kind, newest first: at each show the device's at once, then together with the server's. */
export function useCheckins<List extends ListKind>(list: List) {
  const entries = shallowRef<ListEntries[List][]>([])
  const { state: serverState, data: server, load: sync } = useLoad(() => syncCheckins(list), null)

  async function load() {
    entries.value = readCheckins(list)
    await sync()
    entries.value = readCheckins(list)
  }
  onShow(load)

  // Offline, the local check-ins are shown. It counts as failed only on a device that has none and has never synced.
  const isKnown = () => entries.value.length > 0 || getCachedHealthArchive() !== null
  const state = computed(() => (serverState.value === 'failed' && isKnown() ? 'ready' : serverState.value))
  const checkins = computed(() => withServerRows(list, entries.value, server.value))

  return { state, checkins, load }
}
