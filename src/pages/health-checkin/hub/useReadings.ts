import { computed, watch } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { fetchCheckins, withServerRows, type ListEntries, type ListEntry } from '@/services/checkins'
import { formatRecord } from './formatRecord'
import type { ReadingTab } from './tabs'

/** The device's readings at once, then together with the server's. */
export function useReadings<Tab extends ReadingTab>(tab: Tab, entries: () => ListEntries[Tab][]) {
  const { data: server, load } = useLoad(() => fetchCheckins(tab), null)
  watch(entries, load, { immediate: true })

  const records = computed(() => withOnePerNewDay(entries(), withServerRows(tab, entries(), server.value)))
  const latest = computed(() => records.value[0] && formatRecord(records.value[0], tab))
  return { records, latest }
}

/** Of the server's other rows the hub shows the very latest, and one for each new day. The next sync adds the rest. */
export function withOnePerNewDay<Entry extends ListEntry>(own: Entry[], all: Entry[]): Entry[] {
  const ownIds = new Set(own.flatMap(({ id, _serverId }) => [id, _serverId ?? id]))
  const days = new Set(['', ...own.map(({ date }) => date)])
  const isNewDay = (date: string) => !days.has(date) && days.add(date)
  return all.filter(({ id, date }, index) => ownIds.has(id) || isNewDay(date) || index === 0)
}
