/*
 * Derives the task and the line from one summary, which is undefined until the device or the
 * server supplies it. Until then neither says that there are no medicines.
 */
import { computed } from 'vue'
import { useLoad } from '@/composables/useLoad'
import type { ChronicCategory } from '@/health/chronic/diseases'
import { getTodayMedsSummary, readTodayMedsSummary, type TodayMedsSummary } from '@/services/chronic/meds'
import type { TaskState } from './disease'

/**
 * Having no medicines counts as done, so the task doesn't stay open. One of two taken gives 已服
 * 1/2.
 */
function taskOf({ hasMeds, allTaken, taken, total }: TodayMedsSummary): TaskState {
  if (!hasMeds) return { done: true, tip: '暂无用药' }
  if (allTaken) return { done: true, tip: '✅ 已完成' }
  return { done: false, tip: taken ? `已服 ${taken}/${total}` : '待服药' }
}

const lineOf = ({ hasMeds, taken, total }: TodayMedsSummary) =>
  hasMeds ? `共 ${total} 种药品，今日已服 ${taken} 种` : '暂无用药记录，点击添加'

/** Today's medicines, as a task and as a line of text: the device's at once, then the server's. */
export function useMedsTask(category: ChronicCategory) {
  const { state, data: summary, load } = useLoad(() => getTodayMedsSummary(category), undefined)

  function loadMeds() {
    summary.value = readTodayMedsSummary(category)
    void load()
  }

  const medsTask = computed(() => summary.value && taskOf(summary.value))
  // The load's state matters only without a summary, so a failure doesn't hide known figures.
  const medsLine = computed(() => {
    if (summary.value) return lineOf(summary.value)
    return state.value === 'failed' ? '用药记录加载失败，点击查看' : '加载中...'
  })

  return { medsTask, medsLine, loadMeds }
}
