import { computed, shallowRef, watch } from 'vue'
import { fetchCheckinRows } from '@/services/checkinRows'
import { changeCount } from '@/services/changes'
import { scaleApi, type ScaleRow } from '@/services/scale'
import type { ListEntries, WeightEntry } from '@/utils/checkinLists'
import { newestFirst } from '@/utils/checkinTimes'
import { objectsOf } from '@/lib/json'
import { formatRecord } from './formatRecord'
import { mergeRows, mergeScaleRows } from './mergeServer'
import type { ReadingTab } from './tabs'

/**
 * The readings of the phone at once, then with what the server knows of them. Only the newest answer counts; until it
 * is there the last one stands, so that nothing jumps.
 */
function useMerged<Tab extends ReadingTab, Row>(
  tab: Tab,
  entries: () => ListEntries[Tab][],
  fetchRows: () => Promise<Row[] | null>,
  merge: (own: ListEntries[Tab][], rows: Row[]) => ListEntries[Tab][],
) {
  const rows = shallowRef<Row[] | null>(null)
  let changes = 0

  async function loadRows(own: ListEntries[Tab][]) {
    if (changes !== changeCount()) rows.value = null
    changes = changeCount()
    const answer = await fetchRows()
    if (answer && own === entries()) rows.value = answer
  }
  watch(entries, loadRows, { immediate: true })

  const records = computed(() => (rows.value ? newestFirst(merge(entries(), rows.value)) : entries()))
  const latest = computed(() => records.value[0] && formatRecord(records.value[0], tab))
  return { records, latest }
}

export const useReadings = <Tab extends Exclude<ReadingTab, 'weight'>>(tab: Tab, entries: () => ListEntries[Tab][]) =>
  useMerged(
    tab,
    entries,
    () => fetchCheckinRows(tab),
    (own, rows) => mergeRows(tab, own, rows),
  )

async function fetchWeighings() {
  const reply = await scaleApi.scaleHistory(1, 50)
  return reply?.code === 0 ? objectsOf<ScaleRow>(reply.data?.list) : null
}

export const useWeighings = (entries: () => WeightEntry[]) =>
  useMerged('weight', entries, fetchWeighings, mergeScaleRows)
