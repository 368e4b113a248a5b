import { computed, ref, shallowRef } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { nowAndOnShow, useTimers } from '@/kit/page'
import type { MedicalRow } from '@/services/medicalRecords'
import { fetchRows, listRecords, readCopies, type Copy } from './copies'
import type { RecordKind } from './kind'
import { allTime, isInWindow, type TimeWindow } from './timeWindows'

/** A server that answers within this time spares the person a list that changes under their finger. */
const waitBeforeCopies = 1000

/** The records of a kind, within the chosen time window and in the chosen order. */
export function useRecordList(kind: RecordKind) {
  const { state, data: rows, load: loadRows } = useLoad<MedicalRow[] | undefined>(() => fetchRows(kind), undefined)
  const { later } = useTimers()
  const copies = shallowRef<Copy[]>([])
  const timeWindow = shallowRef(allTime)
  const isReversed = ref(false)

  const records = computed(() => {
    const all = listRecords(kind, copies.value, rows.value)
    const inWindow = all.filter(({ form }) => isInWindow(kind.summarize(form).date, timeWindow.value))
    return isReversed.value ? inWindow.reverse() : inWindow
  })

  async function load() {
    const showCopies = () => (copies.value = readCopies(kind))
    const stopWaiting = later(waitBeforeCopies, showCopies)
    await loadRows()
    stopWaiting()
    // The rows of an earlier load may hold what has been changed or deleted since.
    if (state.value === 'failed') rows.value = undefined
    isReversed.value = false
    showCopies()
  }

  function chooseWindow(chosen: TimeWindow) {
    timeWindow.value = chosen
    isReversed.value = false
  }

  nowAndOnShow(load)

  return { state, records, timeWindow, isReversed, load, chooseWindow }
}
