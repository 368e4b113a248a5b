import { computed, shallowRef } from 'vue'
import { useDeletion } from '@/composables/useDeletion'
import { useLoad } from '@/composables/useLoad'
import { onShow } from '@/kit/page'
import { readCheckins, removeCheckin, syncCheckins, withServerRows, type ListKind } from '@/services/checkins'
import { getCachedHealthArchive } from '@/services/healthArchiveSync'
import { withoutDoubles, type Listed, type ListedKind, type Reading } from './readings'

const mostRows = 200

/** The readings of a record list, newest first: the newest 200, and all that the server doesn't have yet. */
export function useReadingList<List extends ListKind>(kind: ListedKind<List>) {
  const { list } = kind
  const entries = shallowRef<Reading<List>[]>([])
  const { state: serverState, data: server, load: sync } = useLoad(() => syncCheckins(list), null)

  async function load() {
    entries.value = readCheckins(list)
    await sync()
    entries.value = readCheckins(list)
  }
  onShow(load)

  // Offline, the local readings are shown. It counts as failed only on a device that has none and has never synced.
  const isKnown = () => entries.value.length > 0 || getCachedHealthArchive() !== null
  const state = computed(() => (serverState.value === 'failed' && isKnown() ? 'ready' : serverState.value))

  const records = computed(() => {
    const usable = withServerRows(list, entries.value, server.value).filter(kind.isUsable)
    const shown = usable.filter(({ _serverId }, index) => index < mostRows || !_serverId)
    return withoutDoubles(kind, shown)
  })

  const askAndDelete = useDeletion(load)
  const deleteRecord = (reading: Listed<List>) =>
    askAndDelete({
      question: kind.question(reading),
      remove: async () => {
        for (const copy of [reading, ...reading.doubles]) await removeCheckin(list, copy, kind.notDeleted)
      },
      deleted: '已删除',
      icon: 'success',
    })

  return { state, records, load, deleteRecord }
}
