/*
 * Builds the rows of a record list and deletes them. The check-ins of the chosen list pass from
 * `useCheckins` through the kind's filter, the row limit and the merging of doubles, and `load` is
 * handed to the deletion.
 */
import { computed } from 'vue'
import { useCheckins } from '@/composables/useCheckins'
import { useDeletion } from '@/composables/useDeletion'
import { removeCheckin, type ListKind } from '@/services/checkins'
import { withoutDoubles, type Listed, type ListedKind } from './readings'

const mostRows = 200

/** The readings of a record list, newest first: the newest 200, and all that the server doesn't have yet. */
export function useReadingList<List extends ListKind>(kind: ListedKind<List>) {
  const { list } = kind
  const { state, checkins, load } = useCheckins(list)

  const records = computed(() => {
    const usable = checkins.value.filter(kind.isUsable)
    // The index counts usable records, so unusable ones take no place.
    const shown = usable.filter(({ _serverId }, index) => index < mostRows || !_serverId)
    return withoutDoubles(kind, shown)
  })

  const askAndDelete = useDeletion(load)
  const deleteRecord = (reading: Listed<List>) =>
    askAndDelete({
      question: kind.question(reading),
      remove: async () => {
        // The doubles go too, one after another, or they would remain in the list.
        for (const copy of [reading, ...reading.doubles]) await removeCheckin(list, copy, kind.notDeleted)
      },
      deleted: '已删除',
      icon: 'success',
    })

  return { state, records, load, deleteRecord }
}
