import { computed } from 'vue'
import { useLoad, type LoadState } from '@/composables/useLoad'
import { todayText } from '@/lib/dates'
import type { Disease } from './disease'

/** Runs a disease's requests side by side. What one has brought is shown even when another fails. */
export function useOverview(disease: Disease, memberId: string) {
  const requests = disease.requests.map(request => useLoad(() => request(memberId), undefined))
  const overview = computed(() => disease.overviewOf(requests.map(({ data }) => data.value)))

  const isAny = (wanted: LoadState) => requests.some(({ state }) => state.value === wanted)
  const state = computed(() => (['failed', 'loading'] as const).find(isAny) ?? 'ready')

  /** What is known to be out of date must not stay on the screen if the next load fails. */
  function forget() {
    for (const { data } of requests) data.value = undefined
  }

  let day = todayText()
  function loadReadings() {
    if (day !== todayText()) forget()
    day = todayText()
    for (const request of requests) void request.load()
  }

  return { state, overview, loadReadings, forget }
}
