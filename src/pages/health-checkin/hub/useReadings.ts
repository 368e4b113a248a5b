import { computed, watch } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { loadCheckins, type ListEntries, type ListEntry } from '@/services/checkins'
import { formatRecord } from './formatRecord'
import type { ReadingTab } from './tabs'

/** The device's readings at once, then together with the server's. */
export function useReadings<Tab extends ReadingTab>(tab: Tab, entries: () => ListEntries[Tab][]) {
  const { data: records, load } = useLoad(async () => {
    const all = await loadCheckins(tab, { preferHistory: true })
    return all && withOnePerNewDay(entries(), all)
  }, entries)
  watch(entries, load, { immediate: true })

  const latest = computed(() => records.value[0] && formatRecord(records.value[0], tab))
  return { records, latest }
}

/** Of a day that only the server knows the hub shows the newest reading. The others come with the next sync. */
export function withOnePerNewDay<Entry extends ListEntry>(own: Entry[], all: Entry[]): Entry[] {
  const ownIds = new Set(own.map(({ id }) => id))
  const days = new Set(['', ...own.map(({ date }) => date)])
  return all.filter(({ id, date }) => ownIds.has(id) || (!days.has(date) && days.add(date)))
}
