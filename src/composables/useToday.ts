import { ref } from 'vue'
import { onShow } from '@/kit/page'
import { todayText } from '@/utils/dates'

/** The phone's date, also on a page that was left open the evening before. */
export function useToday() {
  const today = ref(todayText())
  onShow(() => (today.value = todayText()))
  return today
}
