import { computed, ref, shallowRef } from 'vue'
import { useDeletion } from '@/composables/useCheckinDeletion'
import { onShow } from '@/kit/page'
import { askUndisturbed } from '@/services/changes'
import { deleteCheckin } from '@/services/checkinDeletion'
import { fetchCheckinRows } from '@/services/checkinRows'
import { forgetDeletedElsewhere } from '@/services/deletedElsewhere'
import { getCachedHealthArchive } from '@/services/healthArchiveSync'
import { readCheckinList } from '@/utils/checkinLists'
import type { ListKind } from '@/utils/healthRecord/checkinKinds'
import { sendPendingUploads } from '@/utils/healthRecord/pendingUploads'
import {
  latestMeasuredFirst,
  withOwnTimes,
  withoutDoubles,
  type Listed,
  type ListedKind,
  type Reading,
} from './readings'

const mostRows = 200

/** The readings of a record list, newest first: the server's, and until they come or where it has none, the phone's. */
export function useReadingList<List extends ListKind>(kind: ListedKind<List>) {
  const { list } = kind
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const source = shallowRef<Reading<List>[]>([])
  const records = computed(() => latestMeasuredFirst(withoutDoubles(kind, source.value)))
  let newest = 0

  async function fetchRows() {
    // A reading that was just recorded has to be there first.
    await sendPendingUploads()
    const rows = await askUndisturbed(() => fetchCheckinRows(list, mostRows))
    if (rows) await forgetDeletedElsewhere(list, rows)
    return rows?.filter(kind.isUsable)
  }

  async function load() {
    const mine = ++newest
    state.value = 'loading'
    source.value = readCheckinList(list).slice(0, mostRows)
    const rows = await fetchRows()
    if (mine !== newest) return
    const entries = readCheckinList(list)
    source.value = rows?.length ? withOwnTimes(list, rows, entries) : entries
    // A phone that has never heard from the server doesn't know that there are none.
    state.value = rows || entries.length || getCachedHealthArchive() ? 'ready' : 'failed'
  }
  onShow(load)

  const askAndDelete = useDeletion(load)
  const deleteRecord = (reading: Listed<List>) =>
    askAndDelete({
      question: kind.question(reading),
      work: async () => {
        for (const copy of [reading, ...reading.doubles]) await deleteCheckin(list, copy, kind.notDeleted)
      },
      deleted: '已删除',
      icon: 'success',
    })

  return { state, records, load, deleteRecord }
}
