import { ref, shallowRef, watch } from 'vue'
import { useDeletion } from '@/composables/useDeletion'
import { useLoad } from '@/composables/useLoad'
import type { ChronicCategory } from '@/health/chronic/diseases'
import { toast } from '@/kit/overlay'
import { nowAndOnShow, useTimers } from '@/kit/page'
import { todayText } from '@/lib/dates'
import { loadChronicMeds, readTodayMeds, removeChronicMed, setTakenToday, type TodayMed } from '@/services/chronic/meds'
import { saveOnDevice } from '@/utils/saveOnDevice'

/** Always shows what the device has; a load only brings the device up to date. */
export function useMeds(category: ChronicCategory) {
  const meds = shallowRef<TodayMed[]>()
  const readDevice = () => (meds.value = readTodayMeds(category))
  const sync = () => loadChronicMeds(category).finally(readDevice)
  const { state, load } = useLoad(sync, [])

  function loadMeds() {
    readDevice()
    void load()
  }
  nowAndOnShow(loadMeds)

  // A page that is left open over midnight must not show yesterday's ticks.
  const today = ref(todayText())
  useTimers().every(5000, () => (today.value = todayText()))
  watch(today, readDevice)

  async function toggleMed(med: TodayMed) {
    const saving = saveOnDevice(() => setTakenToday(med, !med.taken))
    readDevice()
    if (await saving) toast(med.taken ? '已取消' : '已记录服药', { icon: 'success' })
    else readDevice()
    // Not `load`: without a network, the failure card would blink with every tick.
    if (await sync()) state.value = 'ready'
  }

  const confirmDeletion = useDeletion(loadMeds)
  const deleteMed = (id: string) =>
    confirmDeletion({
      question: '确定要删除这个药品吗？',
      remove: () => removeChronicMed(category, id),
      deleted: '已删除',
    })

  return { state, meds, loadMeds, toggleMed, deleteMed }
}
