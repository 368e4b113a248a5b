import { computed } from 'vue'
import { useDeletion } from '@/composables/useDeletion'
import { useLoad } from '@/composables/useLoad'
import { onShow } from '@/kit/page'
import { loadCheckins, readCheckins, removeCheckin, type ListKind } from '@/services/checkins'
import { getCachedHealthArchive } from '@/services/healthArchiveSync'
import { latestMeasuredFirst, withoutDoubles, type Listed, type ListedKind } from './readings'

const mostRows = 200

/** The readings of a record list, newest first: the newest 200, and all that the server doesn't have yet. */
export function useReadingList<List extends ListKind>(kind: ListedKind<List>) {
  const { list } = kind
  const { state, data, load } = useLoad(
    async () => (await loadCheckins(list)) ?? readOffline(),
    () => readCheckins(list),
  )
  onShow(load)

  /** A device that has never reached the server doesn't know that there are no readings. */
  function readOffline() {
    const readings = readCheckins(list)
    return readings.length || getCachedHealthArchive() ? readings : null
  }

  const records = computed(() => {
    const shown = data.value.filter(kind.isUsable).filter(({ _serverId }, index) => index < mostRows || !_serverId)
    return latestMeasuredFirst(withoutDoubles(kind, shown))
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
