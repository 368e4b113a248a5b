import { computed, shallowRef, watch } from 'vue'
import { fetchCheckinRows } from '@/services/checkinRows'
import { scaleApi } from '@/services/scale'
import type { ListEntries, WeightEntry } from '@/utils/checkinLists'
import { objectsOf } from '@/utils/json'
import { formatRecord, type Reading } from './formatRecord'
import { mergeRows, mergeScaleRows } from './mergeServer'
import { newestFirst, type ReadingTab } from './tabs'

/** The readings of the phone at once, then with what the server knows of them. Only the newest answer counts. */
function useMerged<Tab extends ReadingTab>(
  tab: Tab,
  entries: () => ListEntries[Tab][],
  merge: (own: ListEntries[Tab][]) => Promise<ListEntries[Tab][] | null>,
) {
  const records = shallowRef<Reading<Tab>[]>([])
  const show = (list: ListEntries[Tab][]) => (records.value = list.map(entry => formatRecord(entry, tab)))
  watch(
    entries,
    async own => {
      show(own)
      const merged = await merge(own)
      if (merged && own === entries()) show(newestFirst(merged))
    },
    { immediate: true },
  )
  return { records, latest: computed(() => records.value[0]) }
}

export const useReadings = <Tab extends Exclude<ReadingTab, 'weight'>>(tab: Tab, entries: () => ListEntries[Tab][]) =>
  useMerged(tab, entries, async own => {
    const rows = await fetchCheckinRows(tab)
    return rows && mergeRows(tab, own, rows)
  })

export const useWeighings = (entries: () => WeightEntry[]) =>
  useMerged('weight', entries, async own => {
    const reply = await scaleApi.scaleHistory(1, 50)
    return reply?.code === 0 ? mergeScaleRows(own, objectsOf(reply.data?.list)) : null
  })
